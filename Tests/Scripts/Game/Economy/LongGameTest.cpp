#include "Data/Defs/DailyRewardDef.h"
#include "Data/GameData.h"
#include "Game/Economy/ChestInst.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Economy/GameSecrets.h"
#include "GameTest.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/TimedItemDef.h"
#include "UI/Run/UIHud.h"

struct LongGameTest : GameTest { };

TEST_F(LongGameTest, AnEventsBossesLeaveFewerTokensAndItsAdsWhatTheServerSays)
{
    Start();
    Play(0.5f);
    Save().SpecialEvent->Type = eSpecialEvent::Halloween;
    Save().SpecialEvent->Gears = Save().Gears;
    Save().IsInsideEvent = true;
    for (const auto& [won, tokens] : {std::pair{0, 120u}, {399, 120u}, {400, 90u}, {550, 60u}, {650, 30u}, {700, 10u}}) {
        Save().SpecialEvent->FreeTokens = won;
        EXPECT_EQ(Game().GetPopulatedChest(eChestType::Boss)->GetRewardValue(eReward::Tokens), tokens) << won;
    }
    const auto adTokens = [] {
        uint64_t most = 0;
        for (int i = 0; i < 50; ++i)
            most = std::max(most, Game().GetPopulatedChest(eChestType::AdNormal)->GetRewardValue(eReward::Tokens));
        return most;
    };
    GameCode::Server->CurrentEvent->NormalAdTokenReward = 111;
    EXPECT_EQ(adTokens(), 111u);
    GameCode::Server->IsConnected = false;
    EXPECT_EQ(adTokens(), 75u);
    Save().IsInsideEvent = false;
}

TEST_F(LongGameTest, ADailyRewardIsNeverOfATypeWithoutItems)
{
    Start();
    GameCode::Datas->DR->RewardTypeWeights.assign(size_t(eReward::Count), 0);
    GameCode::Datas->DR->RewardTypeWeights[size_t(eReward::Chests)] = 1000;
    GameCode::Datas->DR->RewardTypeWeights[size_t(eReward::Gears)] = 1;
    for (const Ref<SavedDR>& daily : Save().DailyRewards)
        daily->SetId(12345);
    Game().CheckDailyRewardIds();
    for (const Ref<SavedDR>& daily : Save().DailyRewards) {
        EXPECT_EQ(daily->Data()->Type, eReward::Gears);
        EXPECT_GT(daily->RewardValue, int(eRarity::Epic)) << "a piece, not its rarity";
    }
}

TEST_F(LongGameTest, AnHourOfFramesIsAnHourOffTheDaysTimers)
{
    Start();
    SavedDR& daily = *Save().DailyRewards[0];
    daily.State = eDRState::Ticking;
    daily.Timer = Save().QuestRefreshTimer = 80'000;
    for (int frame = 0; frame < 60 * 3600; ++frame) {
        Game().Quests->TickDt(1 / 60.f);
        Game().TickDR(1 / 60.f);
    }
    EXPECT_NEAR(daily.Timer, 76'400, 0.1);
    EXPECT_NEAR(Save().QuestRefreshTimer, 76'400, 0.1);
}

TEST_F(LongGameTest, TheSixthTapChangesTheFace)
{
    Start();
    for (int tap = 0; tap < 6; ++tap) {
        EXPECT_FALSE(Game().Secrets->IsSeen(eSecret::HeroFace));
        EXPECT_TRUE(Game().Secrets->Tick(eSecret::HeroFace));
    }
    EXPECT_TRUE(Game().Secrets->IsSeen(eSecret::HeroFace));
    EXPECT_EQ(UI().Hud->PlayerIconPrefix, "SecretFace_");
    EXPECT_FALSE(Game().Secrets->Tick(eSecret::GuestA, true));
    Play(1);
}
