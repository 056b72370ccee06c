#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/Defs/DailyRewardDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/SlotItemDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Online/OnlineTest.h"
#include "Phone/Store.h"
#include "Phone/TrustedClock.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UIDRItemRefs.h"
#include "Presentation/Views/UIEventBundlePanelRefs.h"
#include "Presentation/Views/UIEventBundleRefs.h"
#include "Presentation/Views/UIEventRewardRefs.h"
#include "Presentation/Views/UIEventSummaryRefs.h"
#include "Presentation/Views/UIEventWelcomeRefs.h"
#include "Presentation/Views/UIEventWindowRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Presentation/Views/UITokenRefs.h"
#include "UI/Events/UIEventBundle.h"
#include "UI/Events/UIEventSummary.h"
#include "UI/Events/UIEventWelcome.h"
#include "UI/Events/UIEventWindow.h"
#include "UI/Parts/Shown.h"
#include "UI/Shop/UIShop.h"

namespace {

class SpecialEventTest : public OnlineTest {
protected:
    ~SpecialEventTest() { Store::AnswerWith({}); }

    static SavedSpecialEvent& Event() { return *Save().SpecialEvent; }
    static const UIHudRefs& Hud() { return *Cast<UIHudRefs>(UI().Hud->RefsValue); }
    static bool IsOpen(eUIElement type) { return UI().IsLastElementActive(type) && Screen(type).IsOpened(); }

    // Plays until isThere() is true, and presses the back key to close any screen. Returns whether isThere() is true.
    [[nodiscard]] static bool BackUntil(const std::function<bool()>& isThere, float mostSeconds = 40)
    {
        for (float passed = 0; passed < mostSeconds && !isThere(); passed += 0.25f) {
            if (const Ref<UIElement> top = UI().GetActiveElement(); top && top->IsOpened() && !UI().IsHudActive())
                Input::PressBack();
            (void)PlayUntil(isThere, 0.25f);
        }
        return isThere();
    }
    [[nodiscard]] static bool BackToTheFight()
    {
        return BackUntil([] { return IsOpen(eUIElement::Hud) && UI().ShowRequests.empty() && Game().IsPlaying(); });
    }

    void StartOutside(Situation situation = {.Level = eLevel::Mall, .Wave = 2, .GearLevel = 30, .Gold = 700},
        DateTime day = Situation::HalloweenDay())
    {
        situation.Date = day;
        Start(situation);
        ASSERT_TRUE(PlayUntil([] { return Game().IsEventActive(); }, 1));
        Event().BundleTimer1 = 0;
        ASSERT_TRUE(PlayUntil([] { return IsOpen(eUIElement::EventWelcome); }, 5));
    }
    static void Enter()
    {
        ASSERT_TRUE(BackUntil([] { return Game().IsInsideEvent(); }));
        ASSERT_TRUE(BackToTheFight());
    }
    static UIEventWindow& OpenWindow()
    {
        Tap(Hud().EventButton_1);
        EXPECT_TRUE(PlayUntil([] { return IsOpen(eUIElement::EventWindow); }, 1));
        return Screen<UIEventWindow>(eUIElement::EventWindow);
    }

    static void ShowBundle()
    {
        Event().BundleTimer1 = 0;
        ASSERT_TRUE(PlayUntil([] { return Event().FlowState == SavedSpecialEvent::BundleLive; }, 2));
        Event().BundleTimer1 = 0;
        ASSERT_TRUE(PlayUntil([] { return IsOpen(eUIElement::EventBundle); }, 2));
    }
    static bool FightsOn()
    {
        const float kills = Save().GetStat(eStat::EnemiesKilled);
        return BackUntil([kills] { return Save().GetStat(eStat::EnemiesKilled) > kills; });
    }

    // Describes the main game's progress that an event must not change: all but the gold.
    static std::string MainRecord()
    {
        const SavedData& data = Save();
        std::string text = fmt::format("{} wave {} of {} cleared, level {} with {}, highest {}", EnumName(data.Level->Current),
            data.Level->WaveIndex, data.Level->WavesCleared, data.ProgressXP->PlayerLevel, data.ProgressXP->PlayerXP,
            data.GetHighestWave());
        for (const Ref<SavedGear>& gear : data.Gears)
            text += fmt::format(", gear {} at {}", gear->Id, gear->Level);
        for (const Ref<SavedAbilitySlot>& slot : data.Abilities)
            text += fmt::format(", ability {}", slot->Id);
        for (const Ref<SavedWave>& wave : data.Level->Waves)
            text += fmt::format(" {}", wave->Id);
        return text;
    }
};

}

TEST_F(SpecialEventTest, TheWelcomeLeadsInAndItsTokensComeOnce)
{
    for (const DateTime day : {Situation::HalloweenDay(), Situation::ChristmasDay()}) {
        StartOutside({.GearLevel = 30}, day);
        Enter();
        EXPECT_EQ(Game().CurrentLevelData()->EventType, Event().Type);
        EXPECT_EQ(Save().Tokens(), 1000u);
        EXPECT_EQ(Save().ShirtGear()->Level, 1);
        for (const bool isInside : {false, true}) {
            Tap(OpenWindow().Refs()->EventButton);
            ASSERT_TRUE(PlayUntil([&] { return Game().IsInsideEvent() == isInside; }, 3));
            ASSERT_TRUE(BackToTheFight());
        }
        EXPECT_EQ(Event().EnterCount, 2);
        EXPECT_EQ(Save().Tokens(), 1000u);
    }
}

TEST_F(SpecialEventTest, HitsAreCountedWhereTheyLanded)
{
    StartOutside();
    Enter();
    Game().Player->HitStreak = 900;
    UI().HitText->Begin("hits", {}, true, Colors::White, Colors::White);
    Game().EventTeleportFlag = eEventTeleport::TeleportOut;
    ASSERT_TRUE(PlayUntil([] { return !Game().IsInsideEvent(); }, 1));
    EXPECT_FALSE(IsShown(UI().Hud->Refs->TextHits));
    EXPECT_EQ(Save().SpecialEvent->Level->SessionHitStreak, 900);
    Play(3);
    EXPECT_LT(Save().GetLevel().SessionHitStreak, 900);
}

TEST_F(SpecialEventTest, ItsWelcomeComesAgainUntilItWasSeenToItsEnd)
{
    StartOutside();
    StartAgain(Situation::HalloweenDay());
    ASSERT_TRUE(PlayUntil([] { return IsOpen(eUIElement::EventWelcome); }, 5));
    Enter();
    Game().EventTeleportFlag = eEventTeleport::TeleportOut;
    ASSERT_TRUE(BackUntil([] { return !Game().IsInsideEvent(); }));
    NextStart(Situation::HalloweenDay());
    EXPECT_EQ(Requests(eUIElement::EventWelcome), 0);
}

TEST_F(SpecialEventTest, ADoubleTapTurnsOnePageOfItsWelcome)
{
    StartOutside();
    const UIEventWelcome& welcome = Screen<UIEventWelcome>(eUIElement::EventWelcome);
    for (const int page : {1, 2, 3}) {
        Play(0.8f);
        DoubleTap(welcome.Refs()->NextButton);
        EXPECT_EQ(welcome.ScreenCounter, page);
    }
    EXPECT_TRUE(IsOpen(eUIElement::EventWelcome));
}

TEST_F(SpecialEventTest, TheMainGameIsAsItWasWhereverTheEventEnds)
{
    const std::map<std::string, std::function<void()>> ends = {
        {"in the street", [] { Event().KillTime(); }},
        {"in a boss's entrance",
            [] {
                Game().Battle->SetWave(Save().GetLevel().Waves.Count() - 1);
                ASSERT_TRUE(PlayUntil([] { return Game().Battle->TriggerBOMB(), Game().IsCutscene(); }));
                Event().KillTime();
            }},
        {"in the subway",
            [] {
                Game().GotoLevel(eLevel::Subway);
                Game().TrainZipBy(true);
                Play(0.5f);
                Event().KillTime();
            }},
        {"while the game is closed", [this] { NextStart(Situation::HalloweenDay().AddDays(15)); }},
    };
    for (const auto& [where, end] : ends) {
        SCOPED_TRACE(where);
        StartOutside();
        const std::string before = MainRecord();
        const uint64_t gold = Save().Gold();
        Enter();
        Save().ShirtGear()->Level = Save().HeadGear()->Level = 20;
        ASSERT_TRUE(PlayUntil([] { return Event().Gold > 0; }));
        end();
        ASSERT_TRUE(BackUntil([] { return IsOpen(eUIElement::EventSummary); }));
        EXPECT_GT(Save().Gold(), gold);
        const uint64_t points = Game().TokenToJadePointsConversion(Save().Tokens());
        PressBack();
        ASSERT_TRUE(BackUntil([] { return !Game().IsInsideEvent(); }));

        EXPECT_EQ(MainRecord(), before);
        EXPECT_EQ(Save().MP(), points);
        EXPECT_EQ(Save().Tokens(), 0u);
        EXPECT_FALSE(Game().IsEventActive());
        EXPECT_FALSE(Game().IsSubway);
        ASSERT_TRUE(BackToTheFight());
        EXPECT_TRUE(FightsOn());
    }
}

TEST_F(SpecialEventTest, TheGoldOfATimeAwayIsPaidWhereThePlayerWasAndBeforeHeLeaves)
{
    StartOutside();
    double hours = 0;
    for (const bool wasInside : {false, true}) {
        SCOPED_TRACE(wasInside);
        if (wasInside) // otherwise the event's welcome is open
            OpenWindow();
        TrustedClock::Simulate(Situation::HalloweenDay().AddDays((hours += 8) / 24).UnixSeconds());
        Play(0.1f);
        const uint64_t earned = Game().LastSuccessfulSim->GoldEarned, before = Game().GetCurrency(eCurrency::Gold);
        ASSERT_GT(earned, 0u);
        if (wasInside)
            Tap(Screen<UIEventWindow>(eUIElement::EventWindow).Refs()->EventButton);
        ASSERT_TRUE(BackUntil([] { return IsOpen(eUIElement::WelcomeBack); }));
        EXPECT_EQ(Game().IsInsideEvent(), wasInside);
        ASSERT_TRUE(BackUntil([&] { return Game().IsInsideEvent() != wasInside; }));
        EXPECT_GE(wasInside ? Event().Gold : Save().Gold(), before + earned);
        ASSERT_TRUE(BackToTheFight());
    }
}

TEST_F(SpecialEventTest, OneThatEndsUnderItsWelcomeLeavesNoTrace)
{
    StartOutside();
    Event().KillTime();
    ASSERT_TRUE(BackToTheFight());
    Game().EventTeleportFlag = eEventTeleport::TeleportIn;
    Play(1);
    EXPECT_FALSE(Game().IsEventActive());
    EXPECT_FALSE(Game().IsInsideEvent());
    EXPECT_FALSE(IsShown(Hud().EventButton_1));
    EXPECT_FALSE(Screen(eUIElement::EventSummary).IsLoaded());
}

TEST_F(SpecialEventTest, ATeleportWaitsForTheEndOfAScene)
{
    StartOutside();
    Enter();
    Game().EventTeleportFlag = eEventTeleport::TeleportOut;
    Loop::Step(); // the flash of the teleport has begun
    Game().PushCutscene();
    Play(2);
    EXPECT_TRUE(Game().IsInsideEvent());
    Game().PopCutscene();
    EXPECT_TRUE(PlayUntil([] { return !Game().IsInsideEvent(); }, 2));
}

TEST_F(SpecialEventTest, TokensBuyAThingOnceAndAPetByTheLevel)
{
    StartOutside();
    Enter();
    Event().Rewards = {New<StoreReward>(eReward::Costume, 1, 6000), New<StoreReward>(eReward::Pet, 99, 1),
        New<StoreReward>(eReward::Pet, 5, 30'000)};
    Save().Currencies[size_t(eCurrency::Tokens)] = 50'000;
    UIEventWindow& window = OpenWindow();
    EXPECT_FALSE(window.RewardsList.back().CanPurchase); // there is no such pet
    for (const int row : {0, 0, 1, 1, 2})
        window.ClickedBuyReward(row);
    EXPECT_TRUE(Save().HasCostume(eCostume(1)));
    EXPECT_EQ(Save().GetPetLevel(ePet(5)), 2);
    EXPECT_EQ(Save().Tokens(), 50'000u - 6000 - 30'000 - 6000);

    Event().Rewards = {New<StoreReward>(eReward::Costume, 2, 1)}; // as when new settings arrive while the window is open
    window.ClickedBuyReward(1);
    Play(0.5f);
    EXPECT_EQ(Save().Tokens(), 8000u);
    EXPECT_EQ(window.RewardsList.Count(), 1);
}

TEST_F(SpecialEventTest, TheTokenThatReachesAPriceLightsTheBadge)
{
    StartOutside();
    Enter();
    Event().Rewards = {New<StoreReward>(eReward::Costume, 1, 100)};
    Game().SetCurrency(eCurrency::Tokens, 98);
    for (const bool isEnough : {false, true}) {
        UI().Hud->SetNotif(eHudNotif::Event_EX, false);
        Game().IncreaseCurrency(eCurrency::Tokens, 1, eRewardSource{});
        EXPECT_EQ(UI().Hud->IsNotifActive(eHudNotif::Event_EX), isEnough);
    }
}

TEST_F(SpecialEventTest, ItsBundleSellsOutAndRests)
{
    StartOutside();
    Enter();
    const auto showBundle = [] {
        Event().BundleTimer1 = 0;
        return PlayUntil([] { return IsOpen(eUIElement::EventBundle); }, 2);
    };
    Save().UnlockPet(ePet::Skeleton);
    Save().GetPet(ePet::Skeleton)->Level = 95;
    ASSERT_TRUE(showBundle());
    UIEventBundle& bundle = Screen<UIEventBundle>(eUIElement::EventBundle);
    const auto buy = [&](size_t column) {
        Play(1.5f); // or the tap would only go on with the one before
        Tap(bundle.Refs()->PanelRefs[column]->BuyButton);
        Play(0.5f);
    };
    Store::AnswerWith(false);
    buy(2);
    EXPECT_EQ(Save().Gems(), 0u);

    Store::AnswerWith(true);
    buy(2);
    EXPECT_EQ(Save().Gems(), 250u * (95 + 24 - 100) + 500);
    EXPECT_EQ(Save().GetPetLevel(ePet::Skeleton), 100);
    ASSERT_TRUE(BackUntil([] { return IsOpen(eUIElement::EventBundle); }));
    EXPECT_FALSE(bundle.Refs()->PanelRefs[2]->BuyButton->Interactable);

    for (int bought = 0; bought < 8 && Event().FlowState == SavedSpecialEvent::BundleLive; ++bought) {
        buy(Game().IsEventBundleColumnDead(0, bundle.Items[0]) ? 1 : 0);
        ASSERT_TRUE(BackUntil([] { return !UI().GetActiveElement(eUIElement::Rewards); }));
    }
    EXPECT_EQ(Event().FlowState, SavedSpecialEvent::BundleCooldown);
    EXPECT_TRUE(PlayUntil([&] { return bundle.IsClosed(); }, 1));
}

TEST_F(SpecialEventTest, OneThatRunsOutBehindAMinimisedWindowEndsOnTheReturn)
{
    StartOutside();
    Enter();
    Game().HandledFirstUnpause = true;
    Loop::SetPaused(true);
    TrustedClock::Simulate(Situation::HalloweenDay().AddDays(11).UnixSeconds());
    Loop::SetPaused(false);
    EXPECT_TRUE(BackUntil([] { return !Game().IsInsideEvent(); }, 15));
    EXPECT_FALSE(Game().IsEventActive());
}

TEST_F(SpecialEventTest, OneThatRunsOutWhileTheMachineSleepsIsFollowedByOneWelcome)
{
    for (const bool isInScene : {false, true}) {
        SCOPED_TRACE(isInScene);
        StartOutside();
        Enter();
        if (isInScene)
            Game().PushCutscene();
        TrustedClock::Simulate(Situation::HalloweenDay().AddDays(15).UnixSeconds());
        if (isInScene) {
            Play(1);
            Game().PopCutscene();
        }
        int welcomes = 0;
        bool wasOpen = false;
        const auto isHome = [&] {
            const bool isWelcomed = IsOpen(eUIElement::WelcomeBack);
            welcomes += isWelcomed && !std::exchange(wasOpen, isWelcomed);
            wasOpen = isWelcomed;
            return !Game().IsInsideEvent() && welcomes > 0 && IsOpen(eUIElement::Hud) && UI().ShowRequests.empty();
        };
        ASSERT_TRUE(BackUntil(isHome));
        EXPECT_EQ(welcomes, 1);
    }
}

TEST_F(SpecialEventTest, TheGoldOfTheTimeAwayComesHomeFromAnEventThatIsOver)
{
    StartOutside();
    Enter();
    NextStart(Situation::HalloweenDay().AddDays(15));
    const uint64_t earned = Game().LastSuccessfulSim->GoldEarned, before = Save().Gold() + Event().Gold;
    ASSERT_GT(earned, 0u);
    ASSERT_TRUE(BackUntil([] { return !Game().IsInsideEvent(); }));
    EXPECT_GE(Save().Gold(), before + earned);
}

TEST_F(SpecialEventTest, WhatLiesBehindItsEndCountsAtHomeAndWaitsUntilHeIsThere)
{
    constexpr int days = 15;
    const auto paid = [] { return Game().LastSuccessfulSim ? Game().LastSuccessfulSim->DeltaTime : 0; };
    StartOutside();
    Enter();
    const float left = float(Event().TimeLeft);
    const int waves = Save().Level->WavesCleared;
    NextStart(Situation::HalloweenDay().AddDays(days));
    EXPECT_NEAR(paid(), left, 60);
    ASSERT_TRUE(BackUntil([] { return IsOpen(eUIElement::EventSummary); }));
    NextStart(Situation::HalloweenDay().AddDays(days));
    EXPECT_EQ(paid(), 0);
    ASSERT_TRUE(BackUntil([] { return !Game().IsInsideEvent(); }));

    ASSERT_TRUE(PlayUntil([&] { return paid() > 0; }, 1));
    EXPECT_NEAR(paid(), days * 86400 - left, 60);
    const OfflineSimResult& result = *Game().LastSuccessfulSim;
    EXPECT_GT(result.WaveAdvance, 0);
    EXPECT_EQ(Save().Level->WavesCleared, waves + result.WaveAdvance);
    EXPECT_EQ(result.GoldEarned + Save().Gold(), Game().GetCurrencyMax(eCurrency::Gold));
}

TEST_F(SpecialEventTest, TimeAwayInASceneIsTakenOffItOnce)
{
    constexpr int away = 3600;
    for (const double left : {5. * away, away / 2.}) {
        SCOPED_TRACE(left);
        StartOutside();
        Enter();
        ShowBundle();
        Event().TimeLeft = left;
        const float bundle = Event().BundleTimer2 = 3 * away;
        Game().PushCutscene();
        TrustedClock::Simulate(TrustedClock::UnixSeconds() + away);
        Play(1);
        StartAgain(DateTime::FromUnixSeconds(TrustedClock::UnixSeconds()));
        EXPECT_NEAR(Event().TimeLeft, left - away, 10);
        EXPECT_NEAR(Game().LastSuccessfulSim->DeltaTime, std::min(left, double(away)), 10);
        if (left > bundle)
            EXPECT_NEAR(Event().BundleTimer2, bundle - away, 10);
    }
}

TEST_F(SpecialEventTest, ItsTimeRunsOnInTheTutorialAndItsBundleEndsWithIt)
{
    StartNewPlayer(Situation::HalloweenDay());
    ASSERT_TRUE(PlayUntil([] { return Game().IsEventActive(); }, 2));
    Play(30);
    ASSERT_TRUE(Game().IsTutorial());
    EXPECT_NEAR(Event().TimeLeft, Server().CurrentEvent->RealTicks(), 0.1);
    Event().KillTime();
    Play(0.1f);
    Game().SetTutorial(false);
    Play(0.1f);
    EXPECT_FALSE(Game().IsEventActive());

    StartOutside();
    Enter();
    ShowBundle();
    Event().TimeLeft = 3600;
    Play(0.1f);
    EXPECT_NEAR(Event().BundleTimer2, 3600, 1);
}

TEST_F(SpecialEventTest, WavesWonWhileAwayDoNotMakeItBroken)
{
    for (const DateTime day : {Situation::HalloweenDay(), Situation::ChristmasDay()}) {
        StartOutside({}, day);
        Enter();
        NextStart(day.AddDays(1));
        EXPECT_GT(Event().Level->WavesCleared, 0);
        NextStart(day.AddDays(2));
        EXPECT_TRUE(Game().IsInsideEvent());
        EXPECT_EQ(Save().Tokens(), 1000u);

        Event().Level->WavesCleared = 40; // the player cannot have won so many without any experience
        NextStart(day.AddDays(2));
        EXPECT_FALSE(Game().IsInsideEvent());
    }
}

TEST_F(SpecialEventTest, TheWayInIsOpenFromABossAndFromTheSubway)
{
    for (const bool isSubway : {false, true}) {
        SCOPED_TRACE(isSubway);
        StartOutside();
        Enter();
        Game().EventTeleportFlag = eEventTeleport::TeleportOut;
        ASSERT_TRUE(PlayUntil([] { return !Game().IsInsideEvent(); }, 2));
        if (isSubway) {
            Game().GotoLevel(eLevel::Subway);
            Game().TrainZipBy(true);
            Play(0.5f);
        } else {
            Game().Battle->SetWave(Save().GetLevel().Waves.Count() - 1);
            ASSERT_TRUE(PlayUntil([] { return Game().Battle->TriggerBOMB(), Game().IsCutscene(); }));
            ASSERT_TRUE(BackToTheFight());
        }
        for (const eEventTeleport way : {eEventTeleport::TeleportIn, eEventTeleport::TeleportOut}) {
            Game().EventTeleportFlag = way;
            ASSERT_TRUE(BackUntil([way] { return Game().IsInsideEvent() == (way == eEventTeleport::TeleportIn); }));
            EXPECT_EQ(Game().IsSubway, isSubway && way == eEventTeleport::TeleportOut);
            EXPECT_TRUE(FightsOn());
        }
    }
}

TEST_F(SpecialEventTest, ItsSummaryComesOnceThoughTheSettingsEndItAgain)
{
    StartOutside();
    Enter();
    Event().KillTime();
    ASSERT_TRUE(PlayUntil([] { return IsOpen(eUIElement::EventSummary); }, 2));
    Event().KillTime();
    Play(0.1f);
    PressBack();
    Play(3);
    EXPECT_FALSE(Game().IsInsideEvent());
    EXPECT_TRUE(IsOpen(eUIElement::Hud));
}

TEST_F(SpecialEventTest, WhatIsLeftIsPaidOnceWhateverTheNextStartFinds)
{
    for (const bool isInside : {true, false})
        for (const bool isOnSummary : {false, true})
            for (const int days : {15, 31}) { // when no event is on, and when the other one is
                SCOPED_TRACE(fmt::format("inside {}, on the summary {}, {} days", isInside, isOnSummary, days));
                StartOutside();
                const std::string before = MainRecord();
                Enter();
                ShowBundle();
                ASSERT_TRUE(BackToTheFight());
                if (!isInside) {
                    Game().EventTeleportFlag = eEventTeleport::TeleportOut;
                    ASSERT_TRUE(PlayUntil([] { return !Game().IsInsideEvent(); }, 2));
                }
                Event().Gold = 1'000'000;
                if (isOnSummary) {
                    Event().KillTime();
                    ASSERT_TRUE(BackUntil([] { return IsOpen(eUIElement::EventSummary); }));
                }
                NextStart(Situation::HalloweenDay().AddDays(days));
                ASSERT_TRUE(BackUntil(
                    [] { return Event().Type != eSpecialEvent::Halloween && Game().Battle->CurrentLevel == Save().Level; }));
                if (isInside)
                    EXPECT_EQ(MainRecord(), before);
                ASSERT_TRUE(BackToTheFight());
                EXPECT_EQ(Save().Gold() / 1'000'000, 1u);
                EXPECT_EQ(Save().MP(), Game().TokenToJadePointsConversion(1000));
                EXPECT_EQ(Save().Tokens(), 0u);
                EXPECT_EQ(Event().Type, days == 15 ? eSpecialEvent::None : eSpecialEvent::Christmas);
                EXPECT_FALSE(Save().ActionItems.Has(eActionItem::EventBundle));
                EXPECT_EQ(IsShown(Hud().EventButton_1), days == 31);
                EXPECT_TRUE(FightsOn());
            }
}

TEST_F(SpecialEventTest, AQuitOnTheWayLeavesThePlayerOnOneSide)
{
    for (const bool isGoingIn : {true, false})
        for (const float seconds : {0.f, 0.3f, 0.45f, 0.8f}) {
            SCOPED_TRACE(fmt::format("in {}, after {} s", isGoingIn, seconds));
            StartOutside();
            if (isGoingIn) {
                Screen<UIEventWelcome>(eUIElement::EventWelcome).ClickedToEvent();
            } else {
                Enter();
                OpenWindow().ClickedEvent();
            }
            Play(seconds);
            NextStart(Situation::HalloweenDay());
            ASSERT_TRUE(BackToTheFight());
            EXPECT_EQ(Game().CurrentLevelData()->EventType, Game().GetEventOrNone());
            EXPECT_EQ(Save().Tokens(), Event().EnterCount > 0 ? 1000u : 0u);
            EXPECT_EQ(Save().Level->Current, eLevel::Mall);
            EXPECT_TRUE(IsShown(Hud().EventButton_1)); // the way into the event stays open
        }
}

TEST_F(SpecialEventTest, EachStartShowsItsBundleAndNoneIsSoldAfterItsEnd)
{
    StartOutside();
    Enter();
    ShowBundle();
    NextStart(Situation::HalloweenDay());
    EXPECT_EQ(Requests(eUIElement::EventBundle), 1);
    EXPECT_EQ(Event().BundleRow0, 0);

    Game().SetEventBundleWait(Event());
    NextStart(Situation::HalloweenDay());
    EXPECT_EQ(Requests(eUIElement::EventBundle), 1);
    EXPECT_EQ(Event().BundleRow0, 1);
    EXPECT_EQ(Event().FlowState, SavedSpecialEvent::BundleLive);

    ASSERT_TRUE(BackToTheFight());
    Event().KillTime();
    ASSERT_TRUE(PlayUntil([] { return IsOpen(eUIElement::EventSummary); }, 2));
    Event().BundleTimer1 = 0; // the bundle's time comes while the summary is open
    Play(0.1f);
    PressBack();
    Play(3);
    EXPECT_FALSE(Game().IsEventActive());
    EXPECT_TRUE(IsOpen(eUIElement::Hud));
}

TEST_F(SpecialEventTest, NoBundleFollowsItsSummary)
{
    const auto end = [] {
        Event().KillTime();
        Play(0.1f);
    };
    const std::map<std::string, std::function<void()>> ends = {
        {"it waits for a scene",
            [&] {
                Game().PushCutscene();
                Event().BundleTimer1 = 0;
                Play(0.1f);
                ASSERT_EQ(Requests(eUIElement::EventBundle), 1);
                end();
                Game().PopCutscene();
            }},
        {"its time comes after the end",
            [&] {
                Game().PushCutscene();
                end();
                Event().BundleTimer1 = 0;
                Play(0.1f);
                EXPECT_EQ(Requests(eUIElement::EventBundle), 0);
                Game().PopCutscene();
            }},
        {"its rest ends under the summary",
            [&] {
                Game().SetEventBundleWait(Event());
                end();
                Event().BundleTimer2 = 0;
            }},
    };
    for (const bool isInside : {true, false})
        for (const auto& [when, endIt] : ends) {
            SCOPED_TRACE(fmt::format("{}, inside {}", when, isInside));
            StartOutside();
            Enter();
            ShowBundle();
            ASSERT_TRUE(BackToTheFight());
            if (!isInside) {
                Game().EventTeleportFlag = eEventTeleport::TeleportOut;
                ASSERT_TRUE(PlayUntil([] { return !Game().IsInsideEvent(); }, 2));
            }
            endIt();
            ASSERT_TRUE(PlayUntil([] { return IsOpen(eUIElement::EventSummary); }, 2));
            Play(0.1f);
            PressBack();
            EXPECT_FALSE(PlayUntil([] { return !Screen(eUIElement::EventBundle).IsClosed(); }, 3));
            EXPECT_FALSE(Game().IsEventActive());
            EXPECT_FALSE(UI().PeekActionItem(eActionItem::EventBundle, 0));
        }
}

TEST_F(SpecialEventTest, ADoubleTapBuysOnce)
{
    StartOutside({.GearLevel = 30, .Gems = 100'000});
    Enter();
    Store::AnswerWith(true);
    const auto tapTwice = [](const Ref<UIZintButton>& button) {
        const int spent = Save().SpendTotal;
        Tap(button);
        Tap(button);
        Play(0.5f);
        return Save().SpendTotal - spent;
    };
    UIEventWindow& window = OpenWindow();
    window.Refs()->EventSV->SetPosition1D(0.1f);
    Play(0.1f);
    EXPECT_EQ(tapTwice(window.Refs()->TokenRefs[0]->BuyButton), window.TokensList[0]->PriceValue);
    ASSERT_TRUE(BackToTheFight());

    ShowBundle();
    UIEventBundle& bundle = Screen<UIEventBundle>(eUIElement::EventBundle);
    for (size_t column = 0; column < bundle.Items.size(); ++column) {
        ASSERT_TRUE(BackUntil([] { return IsOpen(eUIElement::EventBundle); }));
        Play(0.8f);
        const int price = GameCode::Datas->GetStoreItem(bundle.Items[column])->PriceValue;
        EXPECT_EQ(tapTwice(bundle.Refs()->PanelRefs[column]->BuyButton), price);
    }
}

TEST_F(SpecialEventTest, TheShopInsideOpensNoTabOfHome)
{
    StartOutside({.GearLevel = 30, .MP = 50'000});
    Save().Quests[0]->State = eQuestState::Complete;
    Enter();
    UIShop& shop = Screen<UIShop>(eUIElement::Shop);
    const auto open = [&](eShopTab last) {
        Play(1.1f); // until the badges are updated
        Save().ShopLastTab = last;
        Tap(Hud().ShopButton);
        ASSERT_TRUE(PlayUntil([] { return IsOpen(eUIElement::Shop); }, 2));
    };
    for (int last = 0; last < int(eShopTab::Count); ++last) {
        open(eShopTab(last));
        EXPECT_TRUE(IsShown(shop.Refs()->ShopTabButtons[int(shop.CurrentTab)])) << last;
        ASSERT_TRUE(BackToTheFight());
    }
    Game().EventTeleportFlag = eEventTeleport::TeleportOut;
    ASSERT_TRUE(PlayUntil([] { return !Game().IsInsideEvent(); }, 2));
    ASSERT_TRUE(BackToTheFight());
    open(eShopTab::Pets);
    EXPECT_TRUE(IsShown(shop.Refs()->TabNotifs_EX[int(eShopTab::Mastery)])) << "the news of it has waited";
}

TEST_F(SpecialEventTest, GiftsAndOffersOfHomeWaitThere)
{
    const auto isOnHud = [] { return UI().GetSlotUI(0)->Items.Has(int(eActionItem::SpecialOffer)); };
    StartOutside({.GearLevel = 300});
    ASSERT_TRUE(BackUntil([] { return Game().IsInsideEvent(); }));
    Game().EventTeleportFlag = eEventTeleport::TeleportOut;
    ASSERT_TRUE(BackUntil([] { return !Game().IsInsideEvent(); }));
    ASSERT_TRUE(BackToTheFight());

    const List<Ref<DailyRewardDef>>& gifts = GameCode::Datas->DR->Items;
    const DailyRewardDef& gold = **std::ranges::find(gifts, eReward::Gold, &DailyRewardDef::Type);
    SavedDR& gift = *Save().DailyRewards[0];
    gift.SetId(gold.Id);
    gift.RewardValue = gold.Value;
    gift.State = eDRState::Pending;
    const uint64_t amount = Game().GetAverageGearCost(float(gold.Value));
    Save().Bundle->Activate(false);
    EXPECT_TRUE(PlayUntil(isOnHud, 1));
    const int left = Save().Bundle->ShowSecondsLeft();

    const auto collect = [&] {
        const uint64_t before = Game().GetCurrency(eCurrency::Gold);
        Tap(Hud().ShopButton);
        EXPECT_TRUE(PlayUntil([] { return IsOpen(eUIElement::Shop); }, 2));
        UIShop& shop = Screen<UIShop>(eUIElement::Shop);
        shop.SelectTab(eShopTab::Shop, true);
        EXPECT_EQ(shop.Refs()->DRRefs[0]->RightAlignedValue->text(), "+" + GameCode::TEXT_K(amount));
        shop.ClickedDRCollect(0);
        const uint64_t paid = Game().GetCurrency(eCurrency::Gold) - before;
        EXPECT_TRUE(BackToTheFight());
        return paid;
    };
    Game().EventTeleportFlag = eEventTeleport::TeleportIn;
    ASSERT_TRUE(BackUntil([] { return Game().IsInsideEvent(); }));
    ASSERT_TRUE(BackToTheFight());
    Play(0.1f);
    EXPECT_FALSE(isOnHud());
    EXPECT_EQ(collect(), 0u);
    NextStart(Situation::HalloweenDay().AddDays(1));
    ASSERT_TRUE(BackToTheFight());
    EXPECT_FALSE(isOnHud());

    Game().EventTeleportFlag = eEventTeleport::TeleportOut;
    ASSERT_TRUE(BackUntil([] { return !Game().IsInsideEvent(); }));
    ASSERT_TRUE(BackToTheFight());
    EXPECT_TRUE(PlayUntil(isOnHud, 1));
    EXPECT_NEAR(Save().Bundle->ShowSecondsLeft(), left, 60);
    EXPECT_EQ(collect(), amount);
}

TEST_F(SpecialEventTest, FinishedQuestsPayBeforeTheTokensAreExchanged)
{
    for (const int days : {0, 15, 31}) { // the event ends during play, while the game is closed, and before the other event
        SCOPED_TRACE(days);
        StartOutside();
        Enter();
        ASSERT_FALSE(Event().Quests.empty());
        Event().Quests[0]->State = eQuestState::Complete;
        const uint64_t tokens = Save().Tokens(), reward = uint64_t(Event().Quests[0]->RewardFinalValue);
        ASSERT_GT(reward, 0u);
        if (days == 0)
            Event().KillTime();
        else
            NextStart(Situation::HalloweenDay().AddDays(days));
        ASSERT_TRUE(BackUntil([] { return Event().Type != eSpecialEvent::Halloween && !Game().IsInsideEvent(); }));
        EXPECT_EQ(Save().MP(), Game().TokenToJadePointsConversion(tokens + reward));
    }
}

TEST_F(SpecialEventTest, ItsSummaryComesFirstAndHomesOffersAfterIt)
{
    StartOutside();
    Enter();
    NextStart(Situation::HalloweenDay().AddDays(15));
    std::vector<eUIElement> seen;
    const auto isHome = [&] {
        const eUIElement top = UI().GetActiveElement() ? UI().GetActiveElement()->Type() : eUIElement::Hud;
        if (top != eUIElement::Hud && (seen.empty() || seen.back() != top))
            seen.push_back(top);
        return !Game().IsInsideEvent();
    };
    ASSERT_TRUE(BackUntil(isHome));
    EXPECT_EQ(seen, std::vector{eUIElement::EventSummary});
    ASSERT_TRUE(PlayUntil([] { return !UI().IsHudActive(); }));
    EXPECT_TRUE(UI().IsLastElementActive(eUIElement::WelcomeBack)); // it comes before the pet of the day
}
