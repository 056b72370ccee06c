/*
 * Checks when coroutines started on a component run, wait and end. The routines append to a
 * string, so the text shows which steps ran and in what order. Frame plays one frame by hand: time
 * moves, the scene ticks, waiting routines resume, and destroyed objects go last. The scene
 * outlives a single test, so the fixture clears it.
 */
#include "Scene/Scene.h"

namespace {

class Host : public Component { };

struct RoutineTest : testing::Test {
    Ref<SceneObject> object = SceneObject::Create("Host");
    Ref<Host> host = object->Add<Host>();
    std::string steps;

    ~RoutineTest() { Scene::Clear(); }

    void Frame(float seconds = Clock::FrameSeconds)
    {
        Clock::Advance(seconds);
        Scene::Tick();
        Routines::Resume();
        Scene::EndFrame();
    }
};

Routine Say(std::string* steps, std::string text)
{
    *steps += text;
    co_return;
}

// The text is taken by value so that the coroutine frame holds its own copy; a reference to the
// caller's temporary would dangle after the wait.
Routine SayNextFrame(std::string* steps, std::string text)
{
    co_await NextFrame();
    *steps += text;
}

Routine Outer(std::string* steps)
{
    *steps += "(";
    co_await Say(steps, "a");
    co_await SayNextFrame(steps, "b");
    *steps += ")";
}

}

TEST_F(RoutineTest, RunsToItsFirstWaitInsideTheCallAndNeverTwiceInAFrame)
{
    Clock::Advance(0);
    host->Run(Outer(&steps));
    EXPECT_EQ(steps, "(a");
    Routines::Resume(); // still in the frame in which the routine started
    EXPECT_EQ(steps, "(a");
    Frame();
    EXPECT_EQ(steps, "(ab)");
    EXPECT_EQ(Routines::Count(), 0);
}

TEST_F(RoutineTest, EndsAtItsWaitWhenStoppedOrWhenItsHostGoes)
{
    const RoutineHandle stopped = host->Run(SayNextFrame(&steps, "stopped"));
    host->Stop(stopped);
    host->Run(SayNextFrame(&steps, "deactivated"));
    object->SetActive(false);
    // Switching the object on again doesn't revive a routine that ended when it was switched off.
    object->SetActive(true);
    host->Run(SayNextFrame(&steps, "destroyed"));
    Scene::Destroy(object.Get());
    Scene::EndFrame();
    Frame();
    EXPECT_EQ(steps, "");
    EXPECT_FALSE(host);
}

TEST_F(RoutineTest, ErrorEndsThatRoutineAlone)
{
    const auto fail = [](std::string* steps) -> Routine {
        co_await NextFrame();
        // Using an empty reference throws, here after the wait, and the routine started next must
        // still run in the same frame.
        Ref<SceneObject> nothing;
        nothing->SetActive(true);
        *steps += "never";
    };
    int errors = 0;
    const int listener = Log::AddHandler([&](const LogLine& line) { errors += line.Kind == LogKind::Exception; });
    host->Run(fail(&steps));
    host->Run(SayNextFrame(&steps, "next"));
    Frame();
    Log::RemoveHandler(listener);
    EXPECT_EQ(steps, "next");
    EXPECT_EQ(errors, 1);
}

TEST_F(RoutineTest, GameTimeStandsStillAtTimeScaleZero)
{
    const auto wait = [](std::string* steps) -> Routine {
        co_await Seconds(0.1f);
        *steps += "game";
    };
    Clock::SetTimeScale(0);
    host->Run(wait(&steps));
    for (int i = 0; i < 30; ++i)
        Frame();
    EXPECT_EQ(steps, "");
    Clock::SetTimeScale(1);
    // Seven frames have to add up to at least 0.1 seconds of game time; the thirty before counted
    // for nothing.
    for (int i = 0; i < 7; ++i)
        Frame();
    EXPECT_EQ(steps, "game");
}

TEST_F(RoutineTest, AggregateParameterIsFreedOnce)
{
    struct Throw {
        std::shared_ptr<int> Ball;
        std::string Name;
    };
    const auto fly = [](Throw thrown) -> Routine { co_await NextFrame(); };
    const auto outer = [fly](std::shared_ptr<int> ball) -> Routine {
        co_await fly(Throw{ball, "a name that is long enough to be allocated"});
    };
    auto ball = std::make_shared<int>(1);
    host->Run(outer(ball));
    Frame();
    Frame();
    // Only the local pointer may remain: a leaked copy of the aggregate would keep the count above
    // 1.
    EXPECT_EQ(ball.use_count(), 1);
}
