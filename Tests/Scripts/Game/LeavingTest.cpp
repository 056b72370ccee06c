#include "Frame/GameEngine.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Scripts/GameTest.h"

struct LeavingTest : GameTest { };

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
