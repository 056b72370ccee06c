/*
 * Drives Loop step by step and compares the order of calls with a text. Components and routines
 * append to one shared string as they are called, and a hook lets a test run code in the middle of
 * a tick. Each test starts the loop, which loads a scene with the components "a" and "b", before
 * it takes steps.
 */
#include "Scene/Loop.h"
#include "Render/Renderer.h"
#include "Scene/Scene.h"

#include <chrono>
#include <csignal>
#include <thread>

namespace {

struct LoopTest : testing::Test {
    // The text is static and outlives each test, so it must be emptied here.
    LoopTest() { Seen.clear(); }
    ~LoopTest() override { Scene::Clear(); }

    void Start(bool isSimulated = true, bool hasPicture = false)
    {
        Loop::Start({.Window = {.Width = 320, .Height = 180, .IsOffscreen = true, .HasPicture = hasPicture},
            .IsSimulated = isSimulated,
            .IsSilent = true,
            .LoadStartScene = LoadScene});
    }
    static void LoadScene();

    static inline std::string Seen; // the calls that components and routines got, in order
    static inline std::function<void()> OnFirstTick;
};

struct Actor : Component {
    void Tick() override
    {
        LoopTest::Seen += Name();
        // The hook is emptied before it is called, so it runs in one tick only, even though the
        // actor ticks again.
        if (const auto call = std::exchange(LoopTest::OnFirstTick, nullptr))
            call();
    }
    void OnPause(bool isPaused) override { LoopTest::Seen += isPaused ? "(pause)" : "(resume)"; }
    void OnQuit() override { LoopTest::Seen += "(quit)"; }
};

void LoopTest::LoadScene()
{
    SceneObject::Create("a")->Add<Actor>();
    // This component notes its ticks but no pause or quit, so each of those events appears just
    // once in the text.
    struct Second : Component {
        void Tick() override { LoopTest::Seen += Name(); }
    };
    SceneObject::Create("b")->Add<Second>();
}

// The text is added one frame after the routine starts, if its component still lives then.
Routine Note(std::string text)
{
    co_await NextFrame();
    LoopTest::Seen += text;
}

double Now()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}

TEST_F(LoopTest, PausesWithoutFramesAndEndsOnASignal)
{
    Start();
    EXPECT_EQ(Seen, "(resume)");
    Loop::Step();
    Loop::SetPaused(true);
    // Pausing twice is reported once.
    Loop::SetPaused(true);
    // A paused step returns true, as the game goes on, but ticks nobody.
    EXPECT_TRUE(Loop::Step());
    Loop::SetPaused(false);
    EXPECT_TRUE(Loop::Step());
    EXPECT_EQ(Seen, "(resume)ab(pause)(resume)ab");
    Loop::SetPaused(true);
    std::raise(SIGINT);
    EXPECT_FALSE(Loop::Step());
    // Further steps after the end stay false and do not report a second quit.
    EXPECT_FALSE(Loop::Step());
    EXPECT_EQ(Seen, "(resume)ab(pause)(resume)ab(pause)(quit)");
}

// A closed terminal sends SIGHUP twice, and some programs send SIGTERM to the game and to its group.
TEST_F(LoopTest, ASignalThatComesTwiceStillEndsItInGoodOrder)
{
    for (const int signal : {SIGHUP, SIGTERM}) {
        Start();
        std::raise(signal);
        // The second signal arrives before the loop has handled the first. With the default action
        // back in place it would kill the process.
        std::raise(signal);
        EXPECT_FALSE(Loop::Step());
        EXPECT_EQ(std::exchange(Seen, ""), "(resume)(quit)");
        Scene::Clear();
    }
}

TEST_F(LoopTest, EndsAfterTheFrameThatAskedForIt)
{
    Start();
    OnFirstTick = Loop::Quit;
    EXPECT_FALSE(Loop::Step());
    // "b" still ticks after "a" has asked to quit, because the frame is completed first.
    EXPECT_EQ(Seen, "(resume)ab(quit)");
}

TEST_F(LoopTest, RestartsBetweenFramesAndHaltsEverybodyUntilThen)
{
    Start();
    const Ref<Component> old = Scene::FindFirst<Actor>();
    old->Run(Note("never"));
    // The first request wins and the second is dropped. The old scene stays in place until the
    // tick is over, so the actor can still be found.
    OnFirstTick = [] {
        Loop::Restart([] { Seen += "(anew)"; });
        Loop::Restart([] { Seen += "(second request)"; });
        EXPECT_TRUE(Scene::FindFirst<Actor>());
    };
    EXPECT_TRUE(Loop::Step());
    EXPECT_FALSE(old);
    Scene::FindFirst<Actor>()->Run(Note("r"));
    EXPECT_TRUE(Loop::Step());
    // The first "a" has no "b" after it, as the restart halts the rest of that frame. "never" is
    // missing because its component was gone before the next frame.
    EXPECT_EQ(Seen, "(resume)a(anew)(resume)abr");
}

static Routine Capture(Ref<Texture>* picture)
{
    co_await EndOfFrame();
    *picture = Renderer::CaptureScreen();
}

TEST_F(LoopTest, TheEndOfAFrameSeesItsPicture)
{
    Start(true, true);
    const Ref<Camera> camera = SceneObject::Create("camera")->Add<Camera>();
    Ref<Texture> picture;
    OnFirstTick = [&] {
        camera->Background = {0, 1, 0, 1};
        // The routine starts during the tick and waits for the end of the same frame, so one step
        // is enough to get the picture with the new background.
        camera->Run(Capture(&picture));
    };
    Loop::Step();
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->Width(), 320);
    EXPECT_EQ(picture->Pixel(319, 179), (Color32{0, 255, 0, 255}));
}

TEST_F(LoopTest, KeepsToSixtyStepsASecondAndTakesAStallInOne)
{
    Start(false);
    Loop::Step();
    const double start = Now();
    for (int i = 0; i < 12; ++i)
        Loop::Step();
    // Twelve steps have eleven full intervals between them, about 0.183 seconds. The step before
    // the measurement keeps the start-up out of it.
    EXPECT_GT(Now() - start, 11.0 / 60);

    OnFirstTick = [] { std::this_thread::sleep_for(std::chrono::milliseconds(500)); };
    Loop::Step();
    Loop::Step();
    // The first step stalls in its tick, and the second sees the lost time. Of the 0.5 seconds it
    // takes over no more than a third.
    EXPECT_FLOAT_EQ(Clock::UnscaledDt(), 1.f / 3);
    const double afterStall = Now();
    for (int i = 0; i < 6; ++i)
        Loop::Step();
    // The loop must not rush to make up for the stall: six steps still need five intervals, less 2
    // milliseconds of tolerance.
    EXPECT_GT(Now() - afterStall, 5.0 / 60 - 0.002);
}
