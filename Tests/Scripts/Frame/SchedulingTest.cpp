/*
 * Checks the timing helpers of GameCode: conditions, delays, slow motion, interpolation, moves,
 * intervals and interrupts. Each test starts a helper, lets time go by with Step() or Pass(), and
 * reads how often the shared callback raised calls. Many helpers do their first part inside the
 * call itself, so several checks come before any time has passed.
 */
#include "Frame/Scheduling.h"
#include "Scene/Transform.h"
#include "Scripts/Frame/TestSession.h"

struct SchedulingTest : TestSession {
    int calls = 0;
    std::function<void()> count = [this] { ++calls; };
};

TEST_F(SchedulingTest, ConditionsAreTestedInsideTheCall)
{
    GameCode::RunWhen([] { return true; }, count);
    EXPECT_EQ(calls, 1);
    GameCode::RunWhile([] { return false; }, count);
    EXPECT_EQ(calls, 1);
    // Runs once at once, which makes 2, and again in a later frame, which makes 3; then the
    // condition is false and it ends.
    GameCode::RunWhile([this] { return calls < 3; }, count);
    EXPECT_EQ(calls, 2);
    Pass(0.2f);
    EXPECT_EQ(calls, 3);
}

TEST_F(SchedulingTest, GameTimeStandsStillWithTheTimeScaleAndRealTimeDoesNot)
{
    int delayed = 0;
    Clock::SetTimeScale(0);
    Step();
    GameCode::RunMultipleTimes(3, 0.5f, count);
    // A count of 0 never calls, not even once.
    GameCode::RunMultipleTimes(0, 0.5f, count);
    // This delay uses real time and so ends although game time stands still.
    GameCode::RunDelayed(0.25f, [&] { ++delayed; });
    Pass(1);
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(delayed, 1);
    Clock::SetTimeScale(1);
    // With an interval of 0.5, calls fall at 0.5 and 1.0, so two have run after 1.2 seconds. The
    // third comes at 1.5, and none follows at 2.0.
    Pass(1.2f);
    EXPECT_EQ(calls, 2);
    Pass(1);
    EXPECT_EQ(calls, 3);
}

TEST_F(SchedulingTest, SlowMotionLeavesALockedTimeScaleAlone)
{
    GameCode::SlowMotion(0.5f, 0, 0.1f, count);
    EXPECT_EQ(Clock::TimeScale(), 0.5f);
    // With the lock set, the end of the slow motion must not restore the scale, but it still calls
    // back.
    GameCode::Game->GlobalScaleLock = true;
    Pass(0.2f);
    EXPECT_EQ(Clock::TimeScale(), 0.5f);
    EXPECT_EQ(calls, 1);
}

TEST_F(SchedulingTest, LerpGoesFromExactlyTheStartToExactlyTheEnd)
{
    std::vector<float> seen;
    const std::function<void(float)> record = [&](float value) { seen.push_back(value); };
    AnimationCurve steep;
    // The curve climbs to 3 instead of 1, which would carry the value to 10 + 3 * 10 = 40. The
    // largest value seen must still be 20.
    steep.Keys = {{0, 0, 3, 3}, {1, 3, 3, 3}};
    GameCode::Run(GameCode::LerpIt(record, 10, 20, 0.1f, eTime::Game, steep, count));
    EXPECT_EQ(seen, std::vector<float>{10});
    Pass(0.2f);
    EXPECT_EQ(seen.back(), 20);
    EXPECT_EQ(*std::max_element(seen.begin(), seen.end()), 20);
    EXPECT_EQ(calls, 1);

    // With a duration of 0, the first value comes at once and the last one in the next frame, even while time stands still.
    seen.clear();
    Clock::SetTimeScale(0);
    Step();
    GameCode::Run(GameCode::LerpIt(record, 1, 2, 0));
    Step();
    EXPECT_EQ(seen, (std::vector<float>{1, 2}));
}

TEST_F(SchedulingTest, AMoveFollowsItsGoalAndFinishesWithoutItsTransform)
{
    const Ref<SceneObject> flying = SceneObject::Create("coin"), lost = SceneObject::Create("lost");
    Vec3 goal{10, 0};
    const auto getGoal = [&] { return goal; };
    GameCode::Run(GameCode::MoveItWorldBezier(&flying->GetTransform(), {0, 0}, getGoal, {5, 9}, 0.1f, eTime::Game, count));
    GameCode::Run(GameCode::MoveItWorldBezier(&lost->GetTransform(), {0, 0}, getGoal, {5, 9}, 100, eTime::Game, count));
    // A duration of 0 puts the transform at the goal within the call.
    GameCode::Run(GameCode::MoveItWorldBezier(&lost->GetTransform(), {0, 0}, getGoal, {5, 9}, 0));
    EXPECT_EQ(lost->GetTransform().Position(), goal);
    Scene::Destroy(lost.Get());
    // The goal is asked for again during the flight, so the coin ends at the new place.
    goal = {20, 3};
    Pass(0.2f);
    EXPECT_EQ(flying->GetTransform().Position(), goal);
    // One call is from the coin's arrival, the other from the move of 100 seconds, which ends
    // early because its transform was destroyed.
    EXPECT_EQ(calls, 2);
}

TEST_F(SchedulingTest, IntervalsAreStrictAndCanArmThemselves)
{
    float last = 0, armed = -1;
    GameCode::Game->FrameTimeUnscaled = 2;
    // Exactly 2 seconds have passed since 0, and that is not enough; 3.5 is.
    EXPECT_FALSE(GameCode::CheckTime(last, 2));
    // A negative time means not armed yet: the first call stores the current time 2 and returns
    // false. At 3.5 more than 1 second has passed, so it fires once and not again right away.
    EXPECT_FALSE(GameCode::CheckTime2(armed, 1));
    GameCode::Game->FrameTimeUnscaled = 3.5f;
    EXPECT_TRUE(GameCode::CheckTime(last, 2));
    EXPECT_TRUE(GameCode::CheckTime2(armed, 1));
    EXPECT_FALSE(GameCode::CheckTime2(armed, 1));
}

static Routine CallAfterInterrupt(std::function<void()> done)
{
    co_await GameCode::WaitForInterruptEnd();
    done();
}

TEST_F(SchedulingTest, AnInterruptEndsInTheNextFrameWhateverHappensInIt)
{
    // The exception must not leave the game stuck in the interrupted state.
    GameCode::RunInterrupt([] { throw GameError("the other program is missing"); });
    EXPECT_TRUE(GameEngine::Instance->IsInterruptedByExternalApp());
    GameCode::Run(CallAfterInterrupt(count));
    Step();
    EXPECT_FALSE(GameEngine::Instance->IsInterruptedByExternalApp());
    // The wait lasts a little longer than the interrupt itself: it is still going after 0.4
    // seconds and over after 0.6.
    Pass(0.4f);
    EXPECT_EQ(calls, 0);
    Pass(0.2f);
    EXPECT_EQ(calls, 1);
}
