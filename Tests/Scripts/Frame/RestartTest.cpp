/*
 * Checks that GameEngine::Restart() swaps the whole session for a new one between two frames,
 * without letting old callbacks or saves reach into it. The fixture starts the real loop without
 * window picture or sound, and TestHost sets up the session. Restart() only asks for the change;
 * Loop::Step() carries it out at the end of the frame, so a test can still use the old session in
 * between.
 */
#include "Frame/EntryPoints.h"
#include "Frame/GamePlatform_Google.h"
#include "Frame/Scheduling.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"
#include "Scripts/Frame/TemporaryFolder.h"
#include "Scripts/Frame/TestSession.h"

struct RestartTest : testing::Test {
    RestartTest()
    {
        Loop::Start(
            {.Window = {.IsOffscreen = true, .HasPicture = false}, .IsSimulated = true, .IsSilent = true, .LoadStartScene = [] {
                 SceneObject::Create("Host")->Add<TestHost>();
             }});
    }
    ~RestartTest()
    {
        Scene::Clear();
        // This flag survives a restart, so it would reach the next test as well.
        GameCode::SkippedTutorial = false;
    }

    const Ref<SavedData> Older = New<SavedData>(); // made before the session, so a restart must not free it
};

// Takes the function by value, since the coroutine goes on after the caller's temporary is gone.
// Both ways of calling it, through RunNextFrame() and after the second wait, belong to the old
// session and must be dropped.
static Routine RestartInTheMiddle(std::function<void()> afterwards)
{
    co_await NextFrame();
    GameEngine::Restart();
    GameEngine::Restart();             // the second call changes nothing
    EXPECT_TRUE(GameEngine::Instance); // the old session lives on until the frame ends
    GameCode::RunNextFrame(afterwards);
    co_await NextFrame();
    afterwards();
}

TEST_F(RestartTest, BuildsEverythingAnewBetweenTwoFrames)
{
    const Ref<GameEngine> engine = GameEngine::Instance;
    const Ref<GameInst> session = GameCode::Game;
    const int restarts = GameEngine::ResetartCount;
    GameCode::SkippedTutorial = true;
    int late = 0;
    GameCode::Run(RestartInTheMiddle([&] { ++late; }));
    for (int i = 0; i < 5; ++i)
        Loop::Step();

    EXPECT_FALSE(engine);
    EXPECT_TRUE(GameEngine::Instance);
    EXPECT_NE(GameCode::Game, session);
    EXPECT_EQ(GameEngine::Game, GameCode::Game);
    // Two calls to Restart() in one frame count as one.
    EXPECT_EQ(GameEngine::ResetartCount, restarts + 1);
    EXPECT_TRUE(GameCode::SkippedTutorial);
    EXPECT_EQ(late, 0);
    // Retired objects are freed only after a while, so the time is moved ahead. The old session
    // must then be gone, but not the save made before it.
    Objects::FreeRetired(Clock::RealTime() + 61);
    EXPECT_FALSE(session);
    EXPECT_TRUE(Older);
}

TEST_F(RestartTest, NoSaveReplacesWhatTheNewSessionBeginsWith)
{
    const TemporaryFolder folder;
    GameCode::Platform = New<GamePlatform_Google>();
    GameInst& session = *GameCode::Game;
    session.SaveData = New<SavedData>();
    const Ref<SavedData> taken = New<SavedData>();
    taken->PlayTime = 77;
    session.SaveGame(taken, false);
    GameEngine::Restart();
    // The old session still holds a save with another play time. If this call wrote it, the 77
    // stored just before would be lost to the new session.
    session.SaveGame(false); // as a closing screen or the end of the program may do
    Loop::Step();
    EXPECT_EQ(GameCode::Game->LoadDataFromDisk()->PlayTime, 77);
}

TEST_F(RestartTest, WithoutASessionTheEntryPointsDoNothing)
{
    // With the scene cleared and both pointers null, each entry point must return without touching
    // the session; a crash is the failure here.
    Scene::Clear();
    GameEngine::Game = nullptr;
    GameCode::Game = nullptr;
    GameCode::PFN_Update();
    GameCode::PFN_OnApplicationPause(true);
    GameCode::PFN_OnApplicationQuit();
}

TEST_F(RestartTest, UnknownMessagesDoNothing)
{
    EXPECT_FALSE(GameEngine::SendGameMessage({}));
    // Any number can be cast to the enum, so values outside the known messages, such as 8 and -5,
    // have to be turned down.
    EXPECT_FALSE(GameEngine::SendGameMessage({.Type = eGameMessage(8)}));
    EXPECT_FALSE(GameEngine::SendGameMessage({.Type = eGameMessage(-5)}));
    EXPECT_FALSE(GameEngine::SendGameMessage({.Type = eGameMessage::OnRestart}));
    EXPECT_FALSE(GameEngine::SendGameMessage({.Type = eGameMessage::SetGear, .IntValue2 = 3}));
}
