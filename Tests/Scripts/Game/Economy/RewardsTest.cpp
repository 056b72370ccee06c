#include "Data/Defs/GearDef.h"
#include "Data/Defs/QuestDef.h"
#include "Data/GameParams.h"
#include "Data/StoreReward.h"
#include "Data/eRewardSource.h"
#include "Game/Economy/ChestInst.h"
#include "Game/Economy/Gold.h"
#include "Online/Server/GameSessionStats.h"
#include "Scripts/Save/SaveSession.h"

class RewardsTest : public SaveSession {
protected:
    RewardsTest()
    {
        Game->SessionStats = New<GameSessionStats>();
        for (const int gear : GameParams::StartingGears)
            Game->SaveData->Gears.push_back(New<SavedGear>(gear));
    }

    uint64_t Gold() const { return Game->GetCurrency(eCurrency::Gold); }
};

TEST_F(RewardsTest, GoldOfAKill)
{
    const struct {
        int Level;
        bool IsEvent;
        uint64_t Gold; // halves are rounded to the even number
    } cases[] = {{1, false, 36}, {10, false, 180}, {1, true, 22}, {3, true, 28}, {10, true, 45}};
    for (const auto& [level, isEvent, gold] : cases)
        EXPECT_EQ(GameCode::GetEnemyGoldDrop(level, isEvent), gold) << level << (isEvent ? " in an event" : "");
}

TEST_F(RewardsTest, KillsFillThePurseUpToItsCap)
{
    const uint64_t cap = Game->GetCurrencyMax(eCurrency::Gold);
    ASSERT_EQ(cap, Game->GetAverageGearCost(15));
    Game->SetCurrency(eCurrency::Gold, cap - 10);
    Game->IncreaseCurrency(eCurrency::Gold, 36, eRewardSource::GoldDrop, {.UseCap = true});
    EXPECT_EQ(Gold(), cap);
    EXPECT_EQ(Game->SessionStats->GoldEarned, 10u);

    Game->IncreaseCurrency(eCurrency::Gold, 36, eRewardSource::GoldDrop, {.UseCap = true});
    EXPECT_EQ(Game->SessionStats->GoldEarned, 10u) << "nothing was earned";
    Game->IncreaseCurrency(eCurrency::Gold, 36, eRewardSource::Quest);
    EXPECT_EQ(Gold(), cap + 36) << "rewards may pass the cap";
}

TEST_F(RewardsTest, BalancesNeverWrap)
{
    Game->SetCurrency(eCurrency::Gems, std::numeric_limits<uint64_t>::max() - 1);
    Game->IncreaseCurrency(eCurrency::Gems, 50, eRewardSource::IAP);
    EXPECT_EQ(Game->GetCurrency(eCurrency::Gems), std::numeric_limits<uint64_t>::max());

    Game->SetCurrency(eCurrency::Gems, 9);
    EXPECT_FALSE(Game->TryDecreaseCurrency(eCurrency::Gems, 10, false));
    EXPECT_EQ(Game->GetCurrency(eCurrency::Gems), 9u);
    EXPECT_TRUE(Game->TryDecreaseCurrency(eCurrency::Gems, 9, false));
    Game->DecreaseCurrency(eCurrency::Gems, 5, false);
    EXPECT_EQ(Game->GetCurrency(eCurrency::Gems), 0u);
    EXPECT_EQ(Game->SessionStats->GemsSpent, 9u);
}

TEST_F(RewardsTest, AnEventHasAPurseOfItsOwn)
{
    Game->SetCurrency(eCurrency::Gold, 500);
    Game->SaveData->IsInsideEvent = true;
    EXPECT_EQ(Gold(), 0u);
    Game->SetCurrency(eCurrency::Gold, 7);
    Game->SaveData->IsInsideEvent = false;
    EXPECT_EQ(Gold(), 500u);
}

TEST_F(RewardsTest, ScrollsOfEachKind)
{
    Game->GiveReward(eReward::Scrolls, 2, -1, eRewardSource::IAP);
    Game->GiveReward(eReward::Scrolls, 1, int(eScroll::Gold), eRewardSource::IAP);
    Game->GiveReward(eReward::Scrolls, 1, int(eScroll::Count), eRewardSource::IAP);
    for (int scroll = 0; scroll < int(eScroll::Count); ++scroll)
        EXPECT_EQ(Game->SaveData->GetScroll(eScroll(scroll))->Count, eScroll(scroll) == eScroll::Gold ? 3 : 2) << scroll;

    const Ref<ChestInst> chest = Game->BuildRewardsChest(
        {New<StoreReward>(eReward::Scrolls, 2, -1), New<StoreReward>(eReward::Gears, 1), New<StoreReward>(eReward::Gold, 3)});
    EXPECT_EQ(chest->RewardTypes.Count(), 15) << "fourteen scrolls and the gold; gear is no part of a reveal";
}

TEST_F(RewardsTest, WavesOpenLevelsAndLetTheRestBeCollected)
{
    constexpr int arcade = 6, gems = 3; // ids of wave rewards: a level from 90 waves on, gems from 35 on
    for (const int id : {gems, arcade}) {
        Game->SaveData->WaveRewards.push_back(New<SavedWR>());
        Game->SaveData->WaveRewards.back()->Id = id;
    }
    const SavedWR& ofGems = *Game->SaveData->GetWR(gems);
    const SavedWR& ofLevel = *Game->SaveData->GetWR(arcade);
    Game->CheckWR(89);
    EXPECT_TRUE(ofGems.IsReadyToCollect());
    EXPECT_EQ(ofLevel.State, eWRState::NotCollected);
    Game->CheckWR(90);
    EXPECT_TRUE(ofLevel.IsCollected());
    EXPECT_FALSE(Game->SaveData->GetLevel().IsLocked(eLevel::Arcade));

    Game->SaveData->ModStat(eStat::HighestWave, 100);
    Game->PostProcessSaveData(*Game->SaveData);
    EXPECT_TRUE(ofLevel.IsCollected()) << "loading must not open it again";
}

TEST_F(RewardsTest, WhatIsLeftOfAnEventIsWorthMasteryPoints)
{
    EXPECT_EQ(Game->TokenToJadePointsConversion(0), 0u);
    EXPECT_EQ(Game->TokenToJadePointsConversion(1), 100u);
    EXPECT_EQ(Game->TokenToJadePointsConversion(5000), Game->GetAverageMasteryCost(5));
}

TEST_F(RewardsTest, AQuestForGearDrawsItsPiece)
{
    SavedQuest quest;
    for (const auto& [id, rarity] :
        {std::pair(52, eRarity::Common), std::pair(70, eRarity::Rare), std::pair(76, eRarity::Epic)}) {
        Game->Quests->AssignRewardValue(quest, GameCode::Datas->Quests->GetById(id));
        EXPECT_EQ(GearDef::Get(quest.RewardFinalValue)->Rarity, rarity);
    }
    Game->Quests->AssignRewardValue(quest, GameCode::Datas->Quests->GetById(3));
    EXPECT_EQ(quest.RewardFinalValue, 5);
}
