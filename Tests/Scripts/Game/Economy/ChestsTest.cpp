#include "Data/Defs/GameGearData.h"
#include "Data/Defs/RarityDef.h"
#include "Game/Economy/ChestInst.h"
#include "Scripts/Combat/FightTest.h"
#include "UI/Player/UIPlayerBag1.h"

class ChestsTest : public FightTest { };

TEST_F(ChestsTest, BeginnersGetNoScrollsAndNoTokens)
{
    for (int i = 0; i < 200; ++i) {
        const Ref<ChestInst> chest = Game().GetPopulatedChest(eChestType::AdSuper);
        ASSERT_FALSE(chest->RewardTypes.empty());
        EXPECT_FALSE(chest->RewardTypes.Has(eReward::Scrolls));
        EXPECT_FALSE(chest->RewardTypes.Has(eReward::Tokens)) << "they belong to events";
    }
    Game().SaveData->ChestsOpened = 5;
    bool hasScrolls = false;
    for (int i = 0; i < 500 && !hasScrolls; ++i)
        hasScrolls = Game().GetPopulatedChest(eChestType::AdSuper)->RewardTypes.Has(eReward::Scrolls);
    EXPECT_TRUE(hasScrolls);
}

TEST_F(ChestsTest, TheFirstBossAlwaysLeavesTheSame)
{
    Game().SetTutorial(true);
    const Ref<ChestInst> chest = Game().GetPopulatedChest(eChestType::Boss);
    EXPECT_EQ(chest->RewardTypes, List<eReward>{eReward::Gears});
    EXPECT_EQ(chest->RewardValues, List<uint64_t>{GameParams::TutorialBossGearId});

    Game().AwardChest(*chest, eRewardSource{});
    const Ref<SavedGear> gear = Game().SaveData->GetGear(GameParams::TutorialBossGearId);
    ASSERT_TRUE(gear);
    EXPECT_EQ(gear->Perks.Count(), 1);
    EXPECT_TRUE(gear->HasPerk(GameParams::TutorialBossGearPerkId));
}

TEST_F(ChestsTest, GearComesAsGoodAsWhatIsWorn)
{
    Game().SaveData->ShirtGear()->Level = 7;
    EXPECT_EQ(Game().GetRewardedGear(1014)->Level, 7);
    EXPECT_EQ(Game().GetRewardedGear(2002)->Level, 1);
}

TEST_F(ChestsTest, NoPerkComesTwice)
{
    for (int i = 0; i < 100; ++i)
        for (const int id : {1002, 1014, 1023}) {
            const Ref<SavedGear> gear = Game().GenerateGear(id, 1);
            std::set<int> perks;
            for (const Ref<SavedPerk>& perk : gear->Perks)
                EXPECT_TRUE(perks.insert(perk->Id).second);
            const GearDef& data = *gear->Data();
            const int full = std::min(data.PossiblePerks.Count(), data.RarityData()->MaxPerkCount);
            EXPECT_LE(gear->Perks.Count(), full);
            EXPECT_GE(gear->Perks.Count(), data.Rarity == eRarity::Common ? full - 1 : full);
        }
}

TEST_F(ChestsTest, TheBagShowsWhatIsWornThenNewThenRarePieces)
{
    const auto make = [](int id, int level, bool isNew, bool isWorn) {
        const Ref<SavedGear> gear = New<SavedGear>(id);
        gear->Level = level;
        gear->Flags = isNew ? eGearFlags::IsNew : eGearFlags::None;
        gear->IsEquipped = isWorn;
        return gear;
    };
    const List<Ref<SavedGear>> sorted{make(1001, 1, false, true), make(1002, 1, true, false), make(1023, 1, false, false),
        make(1014, 9, false, false), make(1014, 2, false, false)};
    List<Ref<SavedGear>> gears{sorted[3], sorted[1], sorted[4], sorted[0], sorted[2]};
    std::ranges::sort(gears, UIPlayerBag1::UIGearComparer());
    EXPECT_EQ(gears, sorted);
}
