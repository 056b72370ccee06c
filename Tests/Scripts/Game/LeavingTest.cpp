#include "Combat/Player/PlayerInst.h"
#include "Frame/GameEngine.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Scripts/GameTest.h"

struct LeavingTest : GameTest {
    static constexpr int Hours = 8;

    // Moves the clock on without telling the game.
    static void PassHours(double hours = Hours) { TrustedClock::Simulate(TrustedClock::UnixSeconds() + int64_t(hours * 3600)); }
    void CloseAndStartAgain() { StartAgain(DateTime::FromUnixSeconds(TrustedClock::UnixSeconds())); }
    static double HoursPaid()
    {
        const Ref<OfflineSimResult> paid = Game().LastSuccessfulSim;
        return paid ? double(paid->DeltaTime) / 3600 : 0;
    }
};

TEST_F(LeavingTest, APauseSavesAndAReturnPaysOnlyInPlainPlay)
{
    struct Case {
        const char* Name;
        void (*Arrange)();
        bool IsSaved, IsSimulated;
    };
    const Case cases[] = {
        {"playing", [] {}, true, true},
        {"tutorial", [] { Game().SetTutorial(true); }, false, false},
        {"cutscene", [] { Game().PushCutscene(); }, false, false},
        {"mastery", [] { Game().IsMastery = true; }, false, false}, // the dojo has no waves to win while away
        {"first resume", [] { Game().HandledFirstUnpause = false; }, true, false},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.Name);
        Start();
        const DateTime lastSave = Save().SuspendTime;
        Play(2);
        each.Arrange();
        Game().OnPauseChanged(true);
        EXPECT_EQ(Save().SuspendTime != lastSave, each.IsSaved);
        TrustedClock::Simulate(Situation::QuietDay().UnixSeconds() + 600);
        Game().OnPauseChanged(false);
        EXPECT_EQ(bool(Game().LastSuccessfulSim), each.IsSimulated);
    }
}

TEST_F(LeavingTest, TheTimeAwayIsPaidOnceHoweverHeLeaves)
{
    const std::map<std::string, std::function<void()>> ways = {
        {"closed",
            [&] {
                Quit();
                PassHours();
                CloseAndStartAgain();
            }},
        {"minimised",
            [] {
                Loop::SetPaused(true);
                PassHours();
                Loop::SetPaused(false);
            }},
        {"minimised, and closed in the end",
            [&] {
                Loop::SetPaused(true);
                PassHours();
                CloseAndStartAgain();
            }},
        {"minimised while it still loads",
            [&] {
                CloseAndStartAgain();
                Loop::SetPaused(true);
                PassHours();
                Loop::SetPaused(false);
            }},
        {"the machine sleeps", [] { PassHours(); }},
        {"the machine sleeps, and the game is closed before its next frame",
            [&] {
                PassHours();
                CloseAndStartAgain();
            }},
        {"minimised in a scene",
            [] {
                Game().PushCutscene();
                Loop::SetPaused(true);
                PassHours();
                Loop::SetPaused(false);
                Play(2);
                EXPECT_EQ(HoursPaid(), 0);
                Game().SaveGame(false); // this save must not forget the time away
                Game().PopCutscene();
            }},
        {"minimised in a scene, and closed in the end",
            [&] {
                Game().PushCutscene();
                Loop::SetPaused(true);
                PassHours();
                CloseAndStartAgain();
            }},
        {"minimised in a scene, and closed when it had gone on",
            [&] {
                Game().PushCutscene();
                PassHours();
                Play(2);
                CloseAndStartAgain();
            }},
    };
    for (const auto& [way, leave] : ways) {
        SCOPED_TRACE(way);
        Start({.Level = eLevel::Park, .WavesCleared = 40, .GearLevel = 60});
        Play(1);
        const float reward = Save().DailyRewards[0]->Timer = Hours * 7200;
        Save().DailyRewards[0]->State = eDRState::Ticking;
        const uint64_t gold = Save().Gold();
        leave();
        EXPECT_TRUE(PlayUntil([] { return HoursPaid() > 0; }, 1));
        EXPECT_NEAR(HoursPaid(), Hours, 0.01);
        EXPECT_NEAR(Save().DailyRewards[0]->Timer, reward / 2, 10);
        const uint64_t earned = Game().LastSuccessfulSim->GoldEarned;
        EXPECT_GT(earned, 0u);

        CloseAndStartAgain();
        EXPECT_EQ(HoursPaid(), 0);
        EXPECT_GE(Save().Gold(), gold + earned);
    }
}

TEST_F(LeavingTest, TimeAwayFromTheTutorialBringsNothing)
{
    StartNewPlayer();
    Play(1);
    PassHours();
    Play(1);
    Game().SetTutorial(false);
    Play(1);
    EXPECT_EQ(HoursPaid(), 0);
}

TEST_F(LeavingTest, AnOpenPurchaseIsNoTimeAwayUnlessTheMachineSleeps)
{
    for (const bool sleeps : {false, true}) {
        Start();
        Play(1);
        Store::Buy("", {}, {});
        for (int minute = 0; minute < 60; ++minute) {
            PassHours(1.0 / 60);
            Play(0.05f);
        }
        if (sleeps)
            PassHours();
        Play(0.05f);
        Store::Answer(false);
        Play(1);
        EXPECT_NEAR(HoursPaid(), sleeps ? Hours : 0, 0.01);
    }
}

TEST_F(LeavingTest, ADamagedPositionIsRepairedAtTheStart)
{
    const std::function<void(SavedLevel&)> damages[] = {
        [](SavedLevel& level) { level.Current = eLevel::Mastery; },
        [](SavedLevel& level) { level.Current = eLevel::Count; },
        [](SavedLevel& level) { level.WaveIndex = 99; },
        [](SavedLevel& level) { level.Waves[3]->Id = 1000; },
    };
    Start();
    for (const auto& damage : damages) {
        damage(Save().GetLevel());
        Game().StartPlaying(false);
        Play(0.2f);
        EXPECT_EQ(std::exchange(Errors, {}).size(), 1u);
        EXPECT_EQ(Game().CurrentLevel(), eLevel::Midtown);
        EXPECT_EQ(Save().GetLevel().WaveIndex, 0);
    }
}

TEST_F(LeavingTest, AChestThatIsStillInTheAirIsThePlayers)
{
    const auto inItsSlot = [] { return UI().GetSlotUI(1)->Items; };
    for (const float seconds : {0.1f, 3.f}) { // while the chest is flying, and after it has landed
        Start();
        Play(0.5f);
        Game().SpawnChest(Game().Player->Position(), eActionItem::ChestAdSuper, "Ad_Chest_Mega");
        Play(seconds);
        EXPECT_EQ(inItsSlot().Count(), seconds > 1);
        CloseAndStartAgain();
        Play(0.5f);
        EXPECT_EQ(inItsSlot(), List<int>{int(eActionItem::ChestAdSuper)});
    }
}
