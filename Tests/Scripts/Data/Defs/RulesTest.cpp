// Tests the small rules of the content tables: prices, odds, levels, versions.
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/ActorDef.h"
#include "Data/Defs/AttackDef.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/GameXPData.h"
#include "Data/Defs/PickupDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Data/GameData.h"
#include "Data/LayerIDs.h"
#include "Game/GameInst.h"
#include "Render/Layers.h"
#include "Save/Records/SavedData.h"
#include "Save/Records/SavedProgressXP.h"
#include "Save/Records/SavedSpecialEvent.h"

namespace {

// The tables are built once for the suite and shared through GameCode::Datas, so a test that
// changed a record would change it for the tests after it.
class RulesTest : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        GameCode::Datas = New<GameData>();
        GameCode::Datas->Initialize();
    }
    static GameData& Data() { return *GameCode::Datas; }
};

TEST_F(RulesTest, MasteryUpgradesGetDearer)
{
    // Costs is indexed by how many upgrades are already bought, so entry 0 is the price of the
    // first one. ATK goes from 65 to 245, 515 and 875: the steps themselves grow, by 180, 270 and
    // 360.
    struct Case {
        eAttrib Attrib;
        std::vector<uint64_t> Costs;
    };
    for (const Case& c : {
             Case{eAttrib::ATK, {65, 245, 515, 875}},
             Case{eAttrib::INT, {40, 240, 540, 940}},
             Case{eAttrib::MaxHP, {35, 248, 568, 995}},
             Case{eAttrib::GoldRateOnline, {150, 377, 717, 1170}},
             Case{eAttrib::GoldRateOffline, {350, 2017, 4517}},
             Case{eAttrib::MPRate, {200, 1200, 2700, 4700, 7200}},
         })
        for (int bought = 0; bought < int(c.Costs.size()); ++bought)
            EXPECT_EQ(Data().Mastery->GetMasteryUpgrade(c.Attrib)->GetCost(bought), c.Costs[bought]) << EnumName(c.Attrib);

    const MasteryUpgradeDef& attack = *Data().Mastery->GetMasteryUpgrade(eAttrib::ATK);
    EXPECT_FLOAT_EQ(attack.GetValueTotal(3), 0.9f);
    // A negative count is worth nothing, rather than lowering the attribute.
    EXPECT_EQ(attack.GetValueTotal(-2), 0);
    EXPECT_TRUE(attack.CanUpgrade(1000));
    EXPECT_EQ(attack.GetCost(2'000'000'000), UINT64_MAX); // the price must not wrap around to a low one
    // Three is the limit here, which is why this attribute has three prices above, while ATK may
    // still be upgraded after 1000. An attribute without a mastery, such as DEF, gives null.
    EXPECT_FALSE(Data().Mastery->GetMasteryUpgrade(eAttrib::GoldRateOffline)->CanUpgrade(3));
    EXPECT_FALSE(Data().Mastery->GetMasteryUpgrade(eAttrib::DEF));
}

TEST_F(RulesTest, RarePiecesComeWithTheWaves)
{
    struct Case {
        int Waves;
        List<int> Weights;
        List<int> Odds;
    };
    // The odds are rounded percentages, so they need not add up to 100: 99, 1 and 1 make 101, and
    // three times 33 makes 99. With no waves behind the player all of it goes to the first rarity.
    // The others grow with the waves until the weights hold as they are given, as 60, 30 and 10 do
    // at 200.
    for (const Case& c : {
             Case{0, {1, 1, 1}, {100, 0, 0}}, Case{1, {1, 1, 1}, {99, 1, 1}}, Case{10, {1, 1, 1}, {88, 6, 5}},
             Case{50, {1, 1, 1}, {61, 21, 18}}, Case{100, {1, 1, 1}, {43, 30, 26}}, Case{143, {1, 1, 1}, {35, 35, 30}},
             Case{167, {1, 1, 1}, {33, 33, 33}}, Case{100, {60, 30, 10}, {69, 24, 7}}, Case{200, {60, 30, 10}, {60, 30, 10}},
             Case{200, {0, 0, 0}, {100, 0, 0}}, // nothing to choose from
         }) {
        List<int> odds;
        Data().Gears->GetRarityOddsNumbers(c.Waves, c.Weights, odds);
        EXPECT_EQ(odds, c.Odds) << c.Waves;
    }
}

TEST_F(RulesTest, ExperienceClimbsTheLadder)
{
    const GameXPData& levels = *Data().PlayerLevels;
    // The total is read from the table, so the cases around the highest level hold even if its
    // number changes.
    const int top = levels.GetDef(30)->ReqXPTotal;
    // A level begins exactly at its total: 27 is still level 1 and 28 is level 2. Experience below
    // zero counts as level 1, and any beyond the top stays at 30.
    const std::pair<int, int> cases[]
        = {{-5, 1}, {0, 1}, {27, 1}, {28, 2}, {807, 2}, {808, 3}, {top - 1, 29}, {top, 30}, {top + 9, 30}};
    for (const auto& [xp, level] : cases)
        EXPECT_EQ(levels.GetLevelFromXP(xp), level) << xp;
    EXPECT_EQ(Data().BeltLevels->GetLevelFromXP(450), 2);
    // Numbers outside the table are moved to its nearest end, so the caller gets a record and not
    // null.
    EXPECT_EQ(levels.GetDef(-5)->Level, 1);
    EXPECT_EQ(levels.GetDef(31)->Level, 30);
    // Level 3 begins at 808, and the 600 points from there to 1408 are half of the way to level 4.
    EXPECT_FLOAT_EQ(levels.GetProgress(1408, 3, 4), 0.5f);
    EXPECT_EQ(levels.GetProgress(top, 30, 31), 1); // the highest level shows a full bar
}

TEST_F(RulesTest, AbilitiesStandInTheMenusOrder)
{
    GameAbilityData& abilities = *Data().Abilities;
    using enum eAbility;
    const std::pair<eAbilityTier, List<eAbility>> menus[]
        = {{eAbilityTier::Fist, {Shurikens, PowerSlide, PoisonBomb, PumpkinBomb, PresentBomb}},
            {eAbilityTier::Super, {PathOfTheSnake, PathOfTheTiger, PathOfTheDragon, PathOfTheBat, PathOfChristmas}}};
    for (const auto& [tier, expected] : menus) {
        List<eAbility> shown; // newer abilities may stand between these
        for (const Ref<AbilityDef>& ability : abilities.GetAllOfTier(tier)) {
            // A menu must not list what can never be unlocked. This is asked of the newer
            // abilities too, before they are filtered out.
            EXPECT_NE(ability->UnlockMethod, eAbilityUnlock::NeverUnlock) << ability->ToString();
            if (expected.Has(ability->Type))
                shown.push_back(ability->Type);
        }
        EXPECT_EQ(shown, expected);
    }
    // An ability that no tier returned would make this sum smaller than the table.
    int counted = 0;
    for (int tier = 0; tier < int(eAbilityTier::Count); ++tier)
        counted += abilities.GetCountOfTier(eAbilityTier(tier));
    EXPECT_EQ(counted, abilities.Items.Count());
    EXPECT_EQ(abilities.GetAtPlayerLevel(22)->Type, eAbility::Lightning);
    // Levels and waves that unlock nothing give null, so callers have to test the result.
    EXPECT_FALSE(abilities.GetAtPlayerLevel(3));
    EXPECT_EQ(abilities.GetAtBeltLevel(3)->Type, eAbility::PathOfTheSnake);
    EXPECT_FALSE(abilities.GetAtEventWave(0));
    EXPECT_EQ(abilities.GetAtEventWave(90)->Type, eAbility::PathOfTheDragon);
    EXPECT_EQ(abilities.GetByType(eAbility::PathOfTheBat)->Cooldown(), 240);
}

// These versions are stored with every collected reward, so they may never change.
TEST_F(RulesTest, WaveRewardsKeepTheirVersions)
{
    const std::pair<int, int> versions[] = {{3, 0}, {9, 2}, {6, 1090535594}, {8, 1091584170}, {10, 1092632746}};
    for (const auto& [id, version] : versions)
        EXPECT_EQ(Data().WRData->GetById(id)->GetVersion(), version) << id;

    List<Ref<WaveRewardDef>> ahead;
    Data().WRData->GetListAtWave(300, ahead);
    EXPECT_EQ(ahead.size(), 7u);
}

TEST_F(RulesTest, WavesWithoutGroupsSpawnInOne)
{
    const GameBattleData& battle = *Data().Battle;
    // Wave 2 is at the full ratio from index 0 on. Wave 1 has two steps: a half at index 1 and the
    // whole at index 2.
    EXPECT_EQ(battle.GetWaveById(2)->GetSpawnRatio(0), 1);
    EXPECT_EQ(battle.GetWaveById(2)->GetSpawnLeftChance(0), 0.5f);
    EXPECT_EQ(battle.GetWaveById(1)->GetSpawnRatio(1), 0.5f);
    EXPECT_EQ(battle.GetWaveById(1)->GetSpawnRatio(2), 1);
    EXPECT_EQ(battle.GetWaveByType(eWaveType::Boss)->Id, GameBattleData::BossWaveId); // not the boss wave of the tutorial
    EXPECT_TRUE(battle.GetWaveById(10)->IsBOMBWave());
    EXPECT_FALSE(battle.WaveExists(18));
}

TEST_F(RulesTest, ClipsOfVariantsHaveTheirBit)
{
    EXPECT_EQ(ActorDef::GetAnimVariant(eAnimTag::Attack, 3), eAnimTag::Attack_3);
    // Given 1, the random choice has Idle_1 as its answer, so the test needs no scripted numbers.
    EXPECT_EQ(ActorDef::GetRandomIdleVariant(1), eAnimTag::Idle_1);
    EXPECT_EQ(ActorDef::GetAnimVariant(eAnimTag::Idle, 22), eAnimTag::Idle); // after bit 31 comes bit 0, which is Idle
}

TEST_F(RulesTest, CapsHoldOnlyWhenTheyAreSet)
{
    // Zero and negative caps mean that there is none, so 70 stays 70. A cap of 50 lowers it, and
    // one of 80 leaves it alone.
    const std::pair<float, float> cases[] = {{0, 70}, {-1, 70}, {50, 50}, {80, 70}};
    for (const auto& [cap, expected] : cases) {
        // CapValue changes its argument in place, so each case starts from a fresh 70.
        float value = 70;
        AttribDef{eAttrib::DEF, 0, cap}.CapValue(value);
        EXPECT_EQ(value, expected) << cap;
    }
}

TEST_F(RulesTest, ASecondAttackTakesTurnsAtRandom)
{
    // The scripted numbers replace chance: 0.5 picks the second kick and 0.4 the first, so the
    // middle belongs to the second.
    Random::Shared().Script({0.5f, 0.4f});
    EXPECT_EQ(PickupDef::Get(ePickup::Electrix)->GetAttack(), eAttackType::ElectrixKick_2);
    EXPECT_EQ(PickupDef::Get(ePickup::Electrix)->GetAttack(), eAttackType::ElectrixKick_1);
    EXPECT_EQ(PickupDef::Get(ePickup::BaseballBat)->GetAttack(), eAttackType::BaseballBat);
}

TEST_F(RulesTest, SpecialAttacksWaitForTheLevelOfTheStreetThatIsPlayed)
{
    // IsLocked takes no argument and answers from the current game and its save, so both must be
    // in place before the first question.
    GameCode::Game = New<GameInst>();
    SavedData& save = *(GameCode::Game->SaveData = New<SavedData>());
    const Ref<AttackDef> palms = AttackDef::Get(eAttackType::PalmStrikes);
    save.ProgressXP->PlayerLevel = 10;
    EXPECT_TRUE(palms->IsLocked());
    save.ProgressXP->PlayerLevel = 11;
    EXPECT_FALSE(palms->IsLocked());
    // PlayerLevel is still 11, but inside an event it no longer decides, and the attack is locked
    // again.
    save.IsInsideEvent = true;
    EXPECT_TRUE(palms->IsLocked());
    // The game is global and would otherwise be seen by later tests. A failed EXPECT does not
    // leave the test, so this line is reached even then.
    GameCode::Game = nullptr;
}

TEST_F(RulesTest, LayersAreWhatTheEngineCallsThem)
{
    // The names must be registered before ByName can find them. The constants in the code and the
    // registered numbers have to agree, or objects would be drawn or sorted in the wrong layer.
    RegisterLayers();
    EXPECT_EQ(Layers::ByName("UI"), LayerIDs::UI);
    EXPECT_EQ(Layers::ByName("IgnoreTransition"), LayerIDs::IgnoreTransition);
    EXPECT_EQ(SortingLayers::ByName("Background_4"), SortLayerIDs::Background_4);
    EXPECT_EQ(SortingLayers::ByName("Midground"), SortLayerIDs::Midground);
    EXPECT_EQ(SortingLayers::ByName("Foreground"), SortLayerIDs::Foreground);
}

}
