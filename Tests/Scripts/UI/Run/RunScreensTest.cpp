#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UIDialogRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIIntroRefs.h"
#include "Scripts/Game/Scenes/SceneTest.h"
#include "UI/Dialogs/UIDialog.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/UIIntro.h"
#include "UI/Run/UIMap.h"
#include "UI/Run/UIUnlockPopup.h"
#include "UI/Run/UIWelcomeBack.h"

struct RunScreensTest : SceneTest { };

TEST_F(RunScreensTest, TheMapSavesTheSameFlagsWhetherItIsWatchedOrLeftEarly)
{
    for (const bool isCityFreed : {false, true})
        for (const bool leavesEarly : {false, true}) {
            SCOPED_TRACE(fmt::format("freed {}, early {}", isCityFreed, leavesEarly));
            Start();
            Game().PushCutscene();
            SavedLevel& level = Save().GetLevel();
            level.SetNodeState(eLevel::Midtown, eNodeState::Unlocked, false);
            level.GetNode(eLevel::Mall).State = isCityFreed ? eNodeState::Locked : eNodeState::Unlocked;
            level.GetNode(eLevel::Mall).NewUnlockFlag = !isCityFreed;
            const Ref<UIMapContent> content = New<UIMapContent>();
            content->CurrentLevel = eLevel::Midtown;
            content->NextLevel = isCityFreed ? eLevel::Midtown : eLevel::Mall;
            const Ref<UIElement> map = UI().ShowElement(eUIElement::Map, content);
            Play(0.3f);
            EXPECT_FALSE(map->IsInteractable());
            if (leavesEarly)
                PressBack();
            Play(9);
            EXPECT_EQ(level.GetNode(eLevel::Midtown).ThumbsUpFlag, !isCityFreed);
            EXPECT_FALSE(level.GetNode(eLevel::Mall).NewUnlockFlag);
            EXPECT_EQ(map->IsInteractable(), !leavesEarly);
        }
}

TEST_F(RunScreensTest, TheGoldOfTheTimeAwayIsPaidOnceOrGivenUpForTheSecret)
{
    for (const bool findsSecret : {false, true}) {
        Start();
        StartAgain(Situation::QuietDay() + TimeSpan::FromSeconds(600));
        UIWelcomeBack& popup = Screen<UIWelcomeBack>(eUIElement::WelcomeBack);
        ASSERT_TRUE(PlayUntil([&] { return popup.IsOpened(); }));
        const uint64_t before = Game().GetCurrency(eCurrency::Gold), earned = Game().LastSuccessfulSim->GoldEarned;
        ASSERT_GT(earned, 0u);
        for (int tap = 0; tap < 9 && findsSecret; ++tap)
            popup.ClickedSecret();
        popup.Close();
        popup.Close();
        Game().SaveGame(false);
        EXPECT_EQ(Game().GetCurrency(eCurrency::Gold), before + (findsSecret ? 0 : earned));
    }
}

TEST_F(RunScreensTest, TheGoldOfTheTimeAwayIsRevealedBeforeAnyOffer)
{
    Start();
    StartAgain(Situation::QuietDay() + TimeSpan::FromSeconds(600));
    const auto isTop = [](eUIElement type) { return UI().IsLastElementActive(type) && Screen(type).IsOpened(); };
    ASSERT_TRUE(PlayUntil([&] { return isTop(eUIElement::WelcomeBack); }));
    PressBack();
    ASSERT_TRUE(PlayUntil([&] { return isTop(eUIElement::Rewards); }, 1));
    PressBack();
    EXPECT_TRUE(PlayUntil([&] { return isTop(eUIElement::AdOffer); }, 2));
}

TEST_F(RunScreensTest, MessagesForAnOpenBoxAreShownInTheirOrder)
{
    Start();
    std::string answers;
    UI().ShowConfirm("", "", [&] {
        answers += "a";
        UI().ShowConfirm("", "", [&] { answers += "d"; });
    });
    UI().ShowConfirm("", "", [&] { answers += "b"; });
    UI().ShowConfirm("", "", [&] { answers += "c"; });
    for (int i = 0; i < 4; ++i) {
        Play(0.5f);
        PressBack();
    }
    EXPECT_EQ(answers, "abcd");
    ExpectPlaying();
}

TEST_F(RunScreensTest, AnUnlockIsReadForASecondAndItsAnswerNeverClosesTheNext)
{
    Start();
    for (const eAbility ability : {eAbility::TornadoKick, eAbility::PowerSlide})
        Game().OnAbilityUnlocked(Game().Datas->Abilities->GetByType(ability));
    UIUnlockPopup& popup = Screen<UIUnlockPopup>(eUIElement::AbilityUnlock);
    ASSERT_TRUE(PlayUntil([&] { return popup.IsOpened(); }));
    PressBack();
    Play(1.1f);
    ASSERT_TRUE(popup.IsOpened());

    const Ref<Object> first = popup.RawContent;
    popup.ClickedContinue();
    popup.Close(); // before it would close by itself
    PressBack();
    ASSERT_TRUE(PlayUntil([&] { return popup.IsOpened() && popup.RawContent != first; }, 3));
    Play(3.5f);
    EXPECT_TRUE(popup.IsOpened());
    EXPECT_TRUE(PlayUntil([&] { return popup.IsClosed(); }, 1.5f)) << "by itself";
}

TEST_F(RunScreensTest, ThePlayerIsAskedOnceToRateTheGame)
{
    Start();
    Save().SetStat(eStat::BossesKilled, 2);
    for (const auto& [visits, isAsked] : {std::pair{3, false}, {4, true}, {5, false}}) {
        Save().WelcomeBackCount = visits;
        Save().Bundle->IsPopped = true;
        GameCode::Run(Game().HandleInterruptCR());
        Play(0.3f);
        ASSERT_EQ(UI().IsLastElementActive(eUIElement::RateUs), isAsked) << visits;
        if (isAsked)
            PressBack();
        Play(0.3f);
    }
    EXPECT_EQ(Save().RateUs, eRateUsState::RatedNo);
}

TEST_F(RunScreensTest, SpeechIsTypedByLettersAndCutShortAfterItsDelay)
{
    Start();
    UI().ShowDialog({"aü<br>語" + std::string(200, '.'), "second"}, 1, eCharacter::Sensei);
    UIDialog& dialog = Screen<UIDialog>(eUIElement::Dialog);
    for (const int typed : {1, 7, 10}) {
        Loop::Step();
        EXPECT_EQ(dialog.LetterIndex, typed);
    }
    // The text's size must not change, or words would jump to another line while they are typed.
    const Vec2 size = dialog.Refs()->BodyText->GetLabel().TextSize();
    PressBack();
    EXPECT_TRUE(dialog.IsWriting);
    Play(1);
    PressBack();
    EXPECT_EQ(dialog.Refs()->BodyText->GetLabel().TextSize(), size);
    PressBack();
    EXPECT_EQ(dialog.MessageIndex, 1);
    EXPECT_FALSE(dialog.IsWriting);
}

TEST_F(RunScreensTest, TheComboLessonWantsItsThreeTapsInOrder)
{
    Start();
    const RoutineHandle lesson = Game().RunCutscene(Game().Tips->ComboTutCR());
    Play(0.5f);
    UIIntro& intro = Screen<UIIntro>(eUIElement::IntroScreen);
    for (const auto& [region, done] : {std::pair{1u, 0}, {2u, 1}, {2u, 2}, {2u, 2}, {1u, 3}}) {
        Tap(intro.Refs()->RegionButtons[region]);
        EXPECT_EQ(intro.IntroIndex, done);
    }
    EXPECT_TRUE(PlayUntil([=] { return !Routines::IsRunning(lesson); }, 2));
}

TEST_F(RunScreensTest, ASlotShowsItsItemsByPriorityAndAnAdChestLeavesWithATap)
{
    using enum eActionItem;
    Start();
    const UIActionSlotRefs& offers = *UI().GetSlotUI(0);
    for (const eActionItem item : {SpecialOffer, EventBundle, TieredBundle})
        UI().PushSlotItem(item);
    EXPECT_EQ(offers.Items, (List<int>{int(EventBundle), int(TieredBundle), int(SpecialOffer)}));
    EXPECT_FALSE(UI().RequestActionItem(TieredBundle));
    UI().ClickedActionSlot(0); // does nothing, because no event is on
    EXPECT_TRUE(UI().IsHudActive());
    UI().RemoveActionItem(TieredBundle);
    UI().RemoveActionItem(EventBundle);
    EXPECT_TRUE(UI().PeekActionItem(SpecialOffer, 0));
    EXPECT_FALSE(IsShown(offers.Quantity));
    UI().RemoveActionItem(SpecialOffer);
    EXPECT_FALSE(IsShown(&offers));

    EXPECT_TRUE(UI().RequestActionItem(ChestAdNormal));
    StartAgain(Situation::QuietDay());
    Play(0.5f);
    EXPECT_EQ(Save().ActionItems, List<eActionItem>{ChestAdNormal});
    UI().ClickedActionSlot(2);
    UI().ClickedActionSlot(2);
    EXPECT_EQ(Save().ChestsOpened, 1);
    EXPECT_TRUE(Save().ActionItems.empty());
}

TEST_F(RunScreensTest, TheWaveAreaShowsWhatTheBattleIsAt)
{
    Start();
    const UIHudRefs& hud = *UI().Hud->Refs;
    GameBattle& battle = *Game().Battle;
    const auto shown = [&] {
        UI().Hud->UpdateValues(eHudPortion::Wave);
        return std::string(IsShown(hud.WaveBar) ? "bar " : "") + (IsShown(hud.BossButton) ? "button " : "")
            + (IsShown(hud.BossText) ? "text " : "") + (IsShown(hud.FrenzyX_BG) ? "tries " : "")
            + (IsShown(hud.DepartCG) ? "train " : "");
    };
    EXPECT_EQ(shown(), "bar ");
    Game().SetLevel(eLevel::Midtown, eLevel::Park, 7, 7);
    EXPECT_EQ(shown(), "bar tries ");
    battle.SetWave(4);
    EXPECT_EQ(shown(), "bar ");
    battle.SetSpawnKills(battle.SpawnTotal());
    EXPECT_EQ(shown(), "button text ");
    battle.TriggerBOMB();
    EXPECT_EQ(shown(), "text ");
    ASSERT_TRUE(PlayUntil([] { return Game().IsPlaying(); }));
    Game().SetLevel(eLevel::Subway, eLevel::Park, 0, 15); // as when the boss falls
    EXPECT_EQ(shown(), "text ");
    Game().GotoLevel(eLevel::Subway);
    EXPECT_EQ(shown(), "");
    Game().DepartCountdown();
    EXPECT_EQ(shown(), "train ");
}

TEST_F(RunScreensTest, TheFrenzysFlaskStandsClearOfABossBesideIt)
{
    Start();
    const UIHudRefs& hud = *UI().Hud->Refs;
    const float step = UI().ScaleUI(hud.WaveBarBG->Width()) / float(LevelDef::Get(eLevel::Midtown)->WaveCount);
    for (const int frenzy : {3, 5, 8, 10, 13}) {
        Game().SetLevel(eLevel::Midtown, eLevel::Park, 0, frenzy);
        UI().Hud->UpdateValues(eHudPortion::Wave);
        for (const Ref<UIZintImage>& head : {hud.MinibossWaveIcons[0], hud.MinibossWaveIcons[1], hud.BossWaveIcon})
            EXPECT_GT(std::abs(head->position().x - hud.FrenzyWaveIcon->position().x), step * 1.1f) << frenzy;
    }
}
