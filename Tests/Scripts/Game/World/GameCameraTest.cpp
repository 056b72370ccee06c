/*
 * Checks how the camera follows a target, how far it scrolls back and how its wipes cover and open
 * the view. Follow calls FollowTarget once for each frame without stepping the clock, so the
 * distance covered depends on the number of calls and the time scale. Each following test begins
 * with a Reset, which sets the position and limits it measures from.
 */
#include "Data/DamageParams.h"
#include "Data/Defs/LevelDef.h"
#include "Scripts/Frame/TestSession.h"
#include "Scripts/Game/World/TestCamera.h"

struct GameCameraTest : TestSession {
    void Follow(Vec2 target, int frames)
    {
        for (int i = 0; i < frames; ++i)
            Target->FollowTarget(target);
    }

    const Ref<GameCamera> Target = MakeCamera();
};

TEST_F(GameCameraTest, NeverScrollsBackPastWhereItHasBeen)
{
    Target->Reset({.EntryPoint = {0, 0}, .ExitPoint = {}, .CameraMinPoint = {-200, -34}});
    // The left edge starts to the right of the limit at -200, and this distance is the room for
    // going back. It moves along with the camera: after the walk to 500, a target at -1000 may
    // pull the edge back by this much and no more.
    const float slack = Target->Min.x + 200;
    ASSERT_GT(slack, 0);
    EXPECT_FLOAT_EQ(Target->Min.y, -34);

    Follow({500, 0}, 300);
    EXPECT_NEAR(Target->Position().x, 500, 1);
    const float left = Target->Min.x;
    Follow({-1000, 0}, 300);
    EXPECT_NEAR(Target->Min.x, left - slack, 0.1f) << "no further than there was room at the start";
}

TEST_F(GameCameraTest, FollowsByTheTimeOfPlay)
{
    Target->Reset({.EntryPoint = {0, 0}, .ExitPoint = {}, .CameraMinPoint = {-500, 0}}); // a coordinate of 0 sets no limit
    Clock::SetTimeScale(0);
    Follow({100, 0}, 3);
    EXPECT_EQ(Target->Position().x, 0);
    Clock::SetTimeScale(0.5f);
    Follow({100, 0}, 1);
    // At half speed one frame covers half of the usual share of the 100 units.
    EXPECT_FLOAT_EQ(Target->Position().x, 100 * GameCamera::OriginalFollowPercent / 2);
}

TEST_F(GameCameraTest, AResetIsNoMovement)
{
    Target->Reset({.EntryPoint = {5000, 0}, .ExitPoint = {}, .CameraMinPoint = {0, 0}});
    Follow({5000, 0}, 1);
    EXPECT_EQ(Target->Delta.x, 0);
}

TEST_F(GameCameraTest, WipesCoverUntilTheEndIsAskedFor)
{
    int covered = 0, open = 0;
    Target->BeginTransition(1, 1, 0, 0.5f, Color::White(), {}, [&] { ++covered; });
    // Covering takes 0.5 seconds, or 30 frames of a sixtieth. After 29 it is just short of the
    // end, and the longer tick that follows goes past it.
    for (int i = 0; i < 29; ++i)
        Target->TickTransition(1 / 60.f);
    EXPECT_EQ(covered, 0);
    Target->TickTransition(0.1f);
    EXPECT_EQ(covered, 1);
    EXPECT_EQ(Target->TransitionState, eFadeState::Visible);

    Target->EndTransition(0, {}, [&] { ++open; });
    EXPECT_EQ(open, 0) << "at the next tick";
    Target->TickTransition(1 / 60.f);
    EXPECT_EQ(open, 1);
    EXPECT_FALSE(Target->TempRT);

    Target->BeginTransition(1, 1, 2, 0, Color::White(), {}, [&] { ++covered; });
    EXPECT_EQ(covered, 2) << "without a duration it covers at once";
}
