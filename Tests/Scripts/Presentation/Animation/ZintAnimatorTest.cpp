/*
 * Drives an animator by hand with fixed time steps and compares a log of what it reports. The
 * fixture's callbacks append the index of each frame entered and a bar at each end, so one string
 * shows both the frames and their order. Starting a clip enters its first frame at once, before
 * any tick, and later ticks move on from there.
 */
#include "Presentation/Animation/ZintAnimator.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"

namespace {

// Three frames of a quarter of a second each; the last one strikes.
struct ZintAnimatorTest : testing::Test {
    Ref<ZintAnimClip> clip = New<ZintAnimClip>();
    Ref<ZintAnimStorage> storage = New<ZintAnimStorage>();
    ZintAnimator animator;
    std::string seen; // frames entered, and "|" at each end

    ZintAnimatorTest()
    {
        clip->Name = "clip";
        // A request for Idle must find this clip as well, although its tag is Idle_2.
        clip->Tag = eAnimTag::Idle_2;
        for (int i = 0; i < 3; ++i)
            clip->Frames.push_back({.StartTime = i * 0.25f, .HoldTime = 0.25f});
        clip->Frames[2].Flags = eFrameFlags::HitFrame;
        storage->AddClip(clip);
        animator.Storage = storage;
        animator.OnFrameEnter = [this](ZintAnimClip&, const ZintAnimFrame&, int index) { seen += std::to_string(index); };
        animator.OnFinished = [this] { seen += "|"; };
    }

    // Returns the whole log since the test began, not only what these ticks added.
    std::string After(int ticks, float dt)
    {
        for (int i = 0; i < ticks; ++i)
            animator.Tick(dt);
        return seen;
    }
};

}

TEST_F(ZintAnimatorTest, StepsOneFrameATickAndEndsAfterTheLastHold)
{
    EXPECT_TRUE(animator.PlayByTag(eAnimTag::Idle));
    EXPECT_EQ(After(1, 0.125f), "0");
    EXPECT_EQ(After(1, 0.125f), "01");
    // Four ticks make 0.5 s, the start of frame 2; its hold ends two ticks later, at 0.75 s.
    EXPECT_EQ(After(2, 0.125f), "012");
    EXPECT_EQ(After(2, 0.125f), "012|");
    EXPECT_EQ(After(5, 0.125f), "012|");
    EXPECT_TRUE(animator.IsPlayingTag(eAnimTag::Idle));
    EXPECT_FALSE(animator.IsPlaying);
}

TEST_F(ZintAnimatorTest, LongDeltaIsCaughtUpFrameByFrame)
{
    // The delta of 1 s outlasts the whole clip, yet a tick enters one frame at most. The ticks of
    // zero length then use up the time left over.
    animator.PlayByName("clip");
    EXPECT_EQ(After(1, 1), "01");
    EXPECT_EQ(After(1, 0), "012");
    EXPECT_EQ(After(1, 0), "012|");
}

TEST_F(ZintAnimatorTest, LoopsFromTheStartAndTellsEachEnd)
{
    clip->Flags = eAnimFlags::Loop;
    animator.PlayByIndex(0);
    // At the wrap, frame 0 is entered before the end is told, hence "0|" and not "|0".
    EXPECT_EQ(After(4, 0.25f), "0120|1");
}

TEST_F(ZintAnimatorTest, PlaysBackwardsInTheTimeThatItTakesForward)
{
    // At double speed a tick of 0.125 s covers 0.25 s, one whole frame. The start of -1 means the
    // last frame when playing backwards.
    animator.Speed = 2;
    animator.PlayByTag(eAnimTag::Idle_2, -1, true);
    EXPECT_EQ(After(1, 0.125f), "21");
    EXPECT_EQ(After(2, 0.125f), "210|");
}

TEST_F(ZintAnimatorTest, GoesOnFromAFrameThatWasSetByItsMark)
{
    clip->Frames.push_back({.StartTime = 0.75f, .HoldTime = 0.25f});
    animator.PlayByIndex(0);
    const ZintAnimFrame* hit = animator.SetFrame(eFrameFlags::HitFrame);
    // The clock is put to 0.5 s by hand, so a tick of 0.25 s reaches frame 3 at 0.75 s.
    animator.PlaybackTime = hit->StartTime;
    EXPECT_EQ(After(1, 0.25f), "023");
}

TEST_F(ZintAnimatorTest, RemembersMissesUntilItIsCleared)
{
    EXPECT_FALSE(storage->GetClipByTag(eAnimTag::Walk));
    const Ref<ZintAnimClip> walk = New<ZintAnimClip>();
    walk->Tag = eAnimTag::Walk;
    storage->AddClip(walk);
    // The miss above was remembered, so the clip added since is not found.
    EXPECT_FALSE(storage->GetClipByTag(eAnimTag::Walk));
    EXPECT_EQ(storage->GetClipByTag(eAnimTag::Nothing), clip);

    animator.PlayByIndex(0);
    // A failed request of this kind leaves the running clip alone, while a failed PlayByName stops
    // it.
    EXPECT_FALSE(animator.PlayByNameIfNotAlready("unknown"));
    EXPECT_TRUE(animator.IsPlaying);
    EXPECT_FALSE(animator.PlayByName("unknown"));
    EXPECT_FALSE(animator.IsPlaying);
}

TEST_F(ZintAnimatorTest, AStartPastTheEndIsTheLastFrame)
{
    animator.PlayByIndex(0, 7);
    EXPECT_EQ(After(1, 0.25f), "2|");
}

TEST_F(ZintAnimatorTest, ItsCallbacksMayStartAnotherClip)
{
    const Ref<ZintAnimClip> other = New<ZintAnimClip>();
    other->Frames.push_back({.HoldTime = 1});
    other->Name = "other";
    storage->AddClip(other);
    animator.OnFinished = [this] {
        animator.OnFinished = nullptr;
        animator.PlayByName("other");
    };
    animator.PlayByName("clip");
    // Three ticks end the first clip; the fourth is spent in the other one, which holds for 1 s.
    After(4, 0.25f);
    EXPECT_TRUE(animator.IsPlaying);
    EXPECT_EQ(animator.CurrentClip, other);
}

TEST_F(ZintAnimatorTest, ShowsItsFramesAlsoWhereNobodyTakesTheirMessages)
{
    // The game is taken away so that the message of frame 0 has no receiver, and put back before
    // the log is checked.
    const Ref<GameInst> game = std::exchange(GameCode::Game, nullptr);
    clip->Frames[0].Messages.push_back({eGameMessage::PlayAudio, "", 1000});
    EXPECT_NO_THROW(animator.PlayByName("clip"));
    GameCode::Game = game;
    EXPECT_EQ(seen, "0");
}

TEST_F(ZintAnimatorTest, BackwardsEachFrameLastsAsLongFromAnyStartAndInEveryPass)
{
    clip->SetLoop(true);
    animator.PlayByClip(clip, 1, true);
    EXPECT_EQ(After(1, 0.125f), "1");
    EXPECT_EQ(After(1, 0.125f), "10");
    EXPECT_EQ(After(2, 0.125f), "102|");
    EXPECT_EQ(After(1, 0.125f), "102|");
    // With the tick before, this makes six ticks or 0.75 s: one full pass from frame 2 back to
    // frame 2.
    EXPECT_EQ(After(5, 0.125f), "102|102|");
}
