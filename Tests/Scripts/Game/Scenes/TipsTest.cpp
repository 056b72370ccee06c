#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Scripts/Game/Scenes/SceneTest.h"
#include "UI/Parts/Shown.h"

struct TipsTest : SceneTest {
    static GameTips& Tips() { return *Game().Tips; }

    // Follows the lesson by its dialogs and its pointer. Closes a screen that the lesson leaves to the player.
    static void Follow(eTip tip, Ref<Object> context = nullptr)
    {
        Tips().SetNotSeen(tip);
        Tips().Check(tip, false, context);
        for (int round = 0; round < 6 && !TapOnUntil([] { return !Tips().IsActive(); }, 10); ++round)
            if (const Ref<UIElement> top = UI().GetActiveElement();
                top != UI().Hud && top->IsInteractable() && !UI().IsPointerActive)
                if (top->Type() == eUIElement::PlayerBag1 || top->Type() == eUIElement::PlayerBag2)
                    top->Close();
        EXPECT_TRUE(Tips().IsSeen(tip)) << UI().GetElementsLog();
        if (!UI().IsHudActive())
            PressBack();
        ExpectPlaying();
    }
};

TEST_F(TipsTest, ATipRunsOnceUnlessForcedAndNeverBesideAnother)
{
    Start({.AreTipsSeen = false});
    Tips().Check(eTip::SpecialAttacks);
    Tips().Check(eTip::Costumes);
    Tips().Check(eTip::Count, true);
    ASSERT_TRUE(TapOnUntil([] { return !Tips().IsActive(); }));
    EXPECT_TRUE(Tips().IsSeen(eTip::SpecialAttacks));
    EXPECT_FALSE(Tips().IsSeen(eTip::Costumes));
    Tips().Check(eTip::SpecialAttacks);
    EXPECT_FALSE(Tips().IsActive());

    Save().IsInsideEvent = true;
    Tips().Check(eTip::Costumes);
    EXPECT_FALSE(Tips().IsActive());
    Tips().Check(eTip::SpecialAttacks, true);
    EXPECT_TRUE(Tips().IsActive(eTip::SpecialAttacks));
    Save().IsInsideEvent = false;
}

TEST_F(TipsTest, EveryTipEndsSeenWithoutItsContext)
{
    Start({.GearLevel = 100});
    for (int tip = 0; tip < int(eTip::Count); ++tip) {
        SCOPED_TRACE(EnumName(eTip(tip)));
        Follow(eTip(tip));
    }
}

// The player closes the game in the middle of each lesson.
TEST_F(TipsTest, ALessonThatWasLeftBeginsAgainUntilItWasSeenToItsEnd)
{
    const auto gear = [] { return Ref<Object>(Save().GetGearWithPerk()); };
    const auto ability = [] { return Ref<Object>(Game().Datas->Abilities->GetByType(eAbility::Shurikens)); };
    const std::pair<eTip, std::function<Ref<Object>()>> lessons[]
        = {{eTip::Abilities, ability}, {eTip::GearPerks, gear}, {eTip::GearUpgradesReminder, {}}, {eTip::SpecialAttacks, {}},
            {eTip::Mastery_1, {}}, {eTip::Mastery_2, {}}, {eTip::Pickups, {}}, {eTip::WaveRewards, {}}, {eTip::DrZIntro, {}}};
    for (const auto& [tip, context] : lessons) {
        SCOPED_TRACE(EnumName(tip));
        Start({.WavesCleared = 12, .GearLevel = 40});
        Game().CheckWR(12);
        Tips().SetNotSeen(tip);
        Tips().Check(tip, false, context ? context() : nullptr);
        Play(0.5f);
        EXPECT_TRUE(Tips().IsActive(tip));
        StartAgain(Situation::QuietDay());
        EXPECT_TRUE(TapOnUntil([tip = tip] { return Tips().IsActive(tip); }, 10));
        Follow(tip);
        StartAgain(Situation::QuietDay());
        EXPECT_FALSE(PlayUntil([] { return Tips().IsActive(); }, 3));
    }
}

TEST_F(TipsTest, AFrenzyThatWasLeftIsExplainedAgainButItsGemsAreGivenOnce)
{
    Start({.Wave = 6, .GearLevel = 40, .AreTipsSeen = false});
    for (const int visit : {1, 2}) {
        EXPECT_TRUE(TapOnUntil([] { return Tips().IsActive(eTip::DrZFrenzy); })) << visit;
        StartAgain(Situation::QuietDay());
    }
    ASSERT_TRUE(TapOnUntil([] { return Tips().IsActive(eTip::Scrolls) && UI().IsPointerActive; }));
    const uint64_t gems = Game().GetCurrency(eCurrency::Gems);
    EXPECT_GT(gems, 0u);
    StartAgain(Situation::QuietDay());
    ASSERT_TRUE(TapOnUntil([] { return Tips().IsActive(eTip::Scrolls) && UI().IsPointerActive; }));
    EXPECT_EQ(Game().GetCurrency(eCurrency::Gems), gems);

    const auto scrolls = [] { return Save().GetScroll(GameParams::TUT_SCROLL)->Count; };
    ASSERT_TRUE(TapOnUntil([&] { return scrolls() == 1; }));
    Game().SetCurrency(eCurrency::Gems, 0);
    StartAgain(Situation::QuietDay());
    ASSERT_TRUE(TapOnUntil([] { return Tips().IsSeen(eTip::Scrolls); }));
    EXPECT_EQ(std::tuple(scrolls(), Game().GetCurrency(eCurrency::Gems)), std::tuple(0, 0u));
}

TEST_F(TipsTest, NoTitleStandsOverTheVillainWhoExplainsTheFrenzy)
{
    Start();
    Tips().SetNotSeen(eTip::DrZFrenzy);
    GameBattle& battle = *Game().Battle;
    ASSERT_TRUE(battle.GetFrenzyWave());
    battle.SetWave(battle.GetFrenzyWave()->Index - 1);
    battle.OnWaveCleared();
    const Ref<UIZintText> title = UI().Hud->Refs->TextWave;
    EXPECT_TRUE(PlayUntil([&] { return IsShown(title); }, 1));
    ASSERT_TRUE(PlayUntil([] { return UI().IsLastElementActive(eUIElement::Dialog); }, 10));
    EXPECT_FALSE(IsShown(title));
}

TEST_F(TipsTest, WhoLeavesDuringTheLessonAfterAMasteryKeepsIt)
{
    Start({.WavesCleared = 60, .GearLevel = 200});
    Tips().SetNotSeen(eTip::Mastery_2);
    Game().DoMastery();
    ASSERT_TRUE(TapOnUntil([] { return Tips().IsActive(eTip::Mastery_2); }, 120));
    StartAgain(Situation::QuietDay());
    EXPECT_EQ(Save().MasteryCount, 1);
    EXPECT_TRUE(TapOnUntil([] { return Tips().IsActive(eTip::Mastery_2); }, 10));
}

TEST_F(TipsTest, WhoLeavesAfterTheUpgradeOfTheMasteryLessonHearsOnlyTheRest)
{
    Start({.WavesCleared = 12, .GearLevel = 100});
    const auto bought = [] { return Save().GetMasteryUpgradeCount(eAttrib::ATK); };
    Tips().SetNotSeen(eTip::Mastery_2);
    Tips().Check(eTip::Mastery_2);
    ASSERT_TRUE(TapOnUntil([&] { return bought() == 1; }));
    const uint64_t points = Save().MP();
    StartAgain(Situation::QuietDay());
    ASSERT_TRUE(TapOnUntil([] { return Tips().IsActive(eTip::Mastery_2); }, 10));
    EXPECT_TRUE(TapOnUntil([] { return Tips().IsSeen(eTip::Mastery_2); }));
    EXPECT_EQ(bought(), 1);
    EXPECT_EQ(Save().MP(), points);
}

TEST_F(TipsTest, AnUpgradeThatALessonPaysForIsPaidOnce)
{
    for (const auto& [tip, type] :
        {std::pair{eTip::GearUpgrades, eGearType::Pants}, {eTip::GearUpgradesReminder, eGearType::Shirt}}) {
        SCOPED_TRACE(EnumName(tip));
        Start({.GearLevel = 40});
        const auto level = [type = type] { return Save().GetGears()[size_t(type)]->Level; };
        Tips().SetNotSeen(tip);
        Tips().Check(tip);
        ASSERT_TRUE(TapOnUntil([&] { return level() == 41; }));
        StartAgain(Situation::QuietDay());
        EXPECT_FALSE(TapOnUntil([&] { return level() > 41; }, 10));
    }
}

TEST_F(TipsTest, TheTutorialTeachesAllThatIsDueByItsPlace)
{
    struct Case {
        int Waves, Level;
        List<eTip> Lessons;
    };
    const Case cases[] = {
        {1, 1, {}},
        {1, 2, {eTip::Abilities}},
        {2, 1, {eTip::GearUpgrades}},
        {3, 2, {eTip::GearUpgrades, eTip::Abilities, eTip::BossBegin}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(fmt::format("{} waves, level {}", each.Waves, each.Level));
        StartNewPlayer();
        ASSERT_TRUE(TapOnUntil([] { return Game().IsPlaying() && UI().IsHudActive(); }, 120));
        Game().Battle->SetWavesCleared(each.Waves);
        if (each.Level > 1)
            Game().ForceLevelUp();
        Save().SetStat(eStat::EnemiesKilled, 1);
        StartAgain(Situation::QuietDay());
        for (const eTip lesson : each.Lessons) {
            EXPECT_TRUE(TapOnUntil([=] { return Tips().IsActive(lesson); }, 10)) << EnumName(lesson);
            EXPECT_TRUE(TapOnUntil([=] { return Tips().IsSeen(lesson) && !Tips().IsActive(lesson); })) << EnumName(lesson);
        }
        EXPECT_FALSE(PlayUntil([] { return Tips().IsActive(); }, 2));
    }
}

TEST_F(TipsTest, WhoLeavesBeforeTheFirstBlowMeetsTheSenseiAgain)
{
    StartNewPlayer();
    Play(3);
    StartAgain(Situation::QuietDay());
    EXPECT_TRUE(TapOnUntil([] { return UI().IsLastElementActive(eUIElement::Dialog); }));
}

TEST_F(TipsTest, TheVillainWaitsUntilThePlayerIsHome)
{
    Start({.AreTipsSeen = false, .Date = Situation::HalloweenDay()});
    const auto clearWave = [] {
        ASSERT_TRUE(PlayUntil([] { return Game().IsPlaying() && UI().IsHudActive() && !Game().IsTimePaused(); }));
        Game().Battle->SetWavesCleared(5);
        Game().Battle->OnWaveCleared();
    };
    Game().EventTeleportFlag = eEventTeleport::TeleportIn;
    ASSERT_TRUE(TapOnUntil([] { return Game().IsInsideEvent() && UI().IsHudActive(); }));
    clearWave();
    EXPECT_FALSE(Tips().IsActive());
    EXPECT_TRUE(Game().ActivePickups.empty()) << "no starter bundle either";

    Game().EventTeleportFlag = eEventTeleport::TeleportOut;
    ASSERT_TRUE(TapOnUntil([] { return !Game().IsInsideEvent() && UI().IsHudActive(); }));
    Save().SeenStarterBundle = true;
    clearWave();
    EXPECT_TRUE(Tips().IsActive(eTip::DrZIntro));

    // No title is shown during the villain's scene. The wave is announced when he has gone.
    const Ref<UIZintText> title = UI().Hud->Refs->TextWave;
    const std::string wave = fmt::format(" {}", Game().Battle->WavesCleared() + 1);
    EXPECT_TRUE(TapOnUntil([&] { return IsShown(title) && title->text().ends_with(wave); }));
    EXPECT_FALSE(Tips().IsActive());
}

TEST_F(TipsTest, WhoIsACoinShortGetsTheWholePriceOfTheUpgrade)
{
    Start();
    const Ref<SavedGear> pants = Save().PantsGear();
    const int level = pants->Level;
    const uint64_t price = pants->GetUpgradePrice();
    Game().SetCurrency(eCurrency::Gold, price - 1);
    Follow(eTip::GearUpgrades);
    EXPECT_EQ(pants->Level, level + 1);
    EXPECT_EQ(Game().GetCurrency(eCurrency::Gold), price - 1);
}

TEST_F(TipsTest, TheLessonsDoWhatTheyTeach)
{
    Start();
    const Ref<SavedGear> gear = Save().GetGearWithPerk();
    Follow(eTip::GearPerks, gear);
    EXPECT_TRUE(gear->IsEquipped);

    const Ref<AbilityDef> ability = Game().Datas->Abilities->GetByType(eAbility::Shurikens);
    Follow(eTip::Abilities, ability);
    EXPECT_TRUE(Save().GetAbilityByTier(ability->Tier)->Timer->IsTicking());

    const uint64_t gems = Game().GetCurrency(eCurrency::Gems);
    const Ref<SavedScroll> scroll = Save().GetScroll(GameParams::TUT_SCROLL);
    const int owned = scroll->Count;
    Follow(eTip::Scrolls);
    EXPECT_EQ(Game().GetCurrency(eCurrency::Gems), gems + uint64_t(scroll->Data()->BuyPrice));
    EXPECT_EQ(scroll->Count, owned) << "bought, and read";
}

TEST_F(TipsTest, APieceThatIsNotInTheBagEndsItsLessonWithTheBagUnlocked)
{
    Start();
    Follow(eTip::GearPerks, Game().GenerateGear(1023, 1));
}

TEST_F(TipsTest, TheShopsLessonsBuyAnUpgradeAndCollectTheFirstReward)
{
    Start({.WavesCleared = 12, .GearLevel = 100});
    Follow(eTip::Mastery_2);
    EXPECT_EQ(Save().GetMasteryUpgradeCount(eAttrib::ATK), 1);
    Game().CheckWR(12);
    Follow(eTip::WaveRewards);
    EXPECT_TRUE(Save().HasCollectedWR());
}

TEST_F(TipsTest, TheFirstKnockOutByABossLeadsToMasteryAndTheNextToAnUpgrade)
{
    Start({.Wave = 14});
    for (const eTip tip : {eTip::Mastery_1, eTip::GearUpgradesReminder})
        Tips().SetNotSeen(tip);
    for (const eTip tip : {eTip::Mastery_1, eTip::GearUpgradesReminder}) {
        Game().Battle->TriggerBOMB();
        ASSERT_TRUE(PlayUntil([] { return Game().IsPlaying(); }));
        Kill(*Game().Player);
        ASSERT_TRUE(PlayUntil([] { return Tips().IsActive(); }));
        EXPECT_EQ(Tips().ActiveTipType, tip);
        if (tip != eTip::Mastery_1)
            break;
        ASSERT_TRUE(TapOnUntil([] { return !Tips().IsActive(); }));
        EXPECT_TRUE(UI().IsLastElementActive(eUIElement::Shop));
        PressBack();
        ExpectPlaying();
    }
}

TEST_F(TipsTest, TheFightRestsWhileTheTutorialPointsAtTheBossButton)
{
    Start();
    Game().SetTutorial(true);
    Save().SetStat(eStat::BossesKilled, 0);
    GameBattle& battle = *Game().Battle;
    battle.SetWave(4);
    battle.SetSpawnKills(battle.SpawnTotal());
    UIHud::SetDirty(eHudPortion::Wave);
    ASSERT_TRUE(PlayUntil([] { return UI().IsPointerActive; }, 15));
    Game().Player->SetMove();
    Play(0.1f);
    EXPECT_EQ(Game().BattleTimeScale, 0);
    EXPECT_TRUE(Game().Player->IsIdle());
    Tap(UI().RootRefs->PointerButton);
    EXPECT_TRUE(PlayUntil([&] { return battle.IsFightingBOMB() && Game().IsPlaying(); }, 15));
    ExpectPlaying();
}
