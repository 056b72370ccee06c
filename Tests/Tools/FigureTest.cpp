#include "FigureSource.h"

#include <gtest/gtest.h>

// The fighter's clips as they are told in Assets/player: what the fight relies on, and what an eye would stumble over.

namespace {

using namespace Figure;

const Source& Hero()
{
    static const Source hero = Source::Load(ASSETS "/player/HeroNaked.figure.yaml");
    return hero;
}

const Clip& ClipNamed(const std::string& name)
{
    for (const Clip& clip : Hero().Clips)
        if (clip.Name == name)
            return clip;
    throw std::runtime_error("no clip " + name);
}

}

// A sole on the ground stays where it is while the body moves on: in the picture it runs back as fast as the ground.
TEST(Figure, FeetDoNotSlide)
{
    for (const char* name : {"Walk", "Run"}) {
        const Clip& clip = ClipNamed(name);
        int steps = 0;
        for (size_t i = 0; i < clip.Frames.size(); ++i) {
            const Frame& now = clip.Frames[i];
            const Frame& next = clip.Frames[(i + 1) % clip.Frames.size()];
            const auto bonesNow = PlaceFrame(Hero(), now), bonesNext = PlaceFrame(Hero(), next);
            for (const char* foot : {"leftFoot", "rightFoot"}) {
                const int bone = Hero().Look.Body.Find(foot);
                const Vec from = bonesNow[bone].End(), to = bonesNext[bone].End();
                if (from.y > 1 || to.y > 1 || to.x > from.x)
                    continue;
                ++steps;
                EXPECT_NEAR(from.x - to.x, clip.Ground * now.Hold, 1.5f) << name << " frame " << i << " " << foot;
            }
        }
        EXPECT_GE(steps, 2) << name;
    }
}

// The fight waits for these marks; a clip without them would hang a scene or never let the next blow start.
TEST(Figure, BlowsHitReachAndLetGo)
{
    for (const char* name : {"LeftPunch", "RightPunch", "BackKick", "JumpKick", "HighKickBack", "LowKick_1", "LowKick_2",
             "LowSweep", "Uppercut_1", "Uppercut_2", "HurricaneKick_Normal", "Special_1", "Special_2", "Special_3", "Special_4",
             "Pickup_1", "Pickup_2", "Pickup_4"}) {
        const Clip& clip = ClipNamed(name);
        int hit = -1, next = -1;
        for (int i = 0; i < int(clip.Frames.size()); ++i) {
            const Frame& frame = clip.Frames[i];
            EXPECT_GE(frame.Hold, 0.05f) << name << ": shorter frames are skipped when he strikes by hand";
            if (frame.Hit && hit < 0)
                hit = i;
            if (frame.Switch && next < 0)
                next = i;
            if (!frame.Hit)
                continue;
            const auto box = AttackBox(Hero(), frame);
            ASSERT_TRUE(box) << name;
            EXPECT_GE((*box)[0] + (*box)[2], 18) << name << " does not reach an enemy that stands close";
        }
        EXPECT_GT(hit, 0) << name << " has no wind-up or no hit";
        EXPECT_GT(next, hit) << name;
    }
}

// One clip goes over into the other in mid spin, at the same frame.
TEST(Figure, SpinsHaveTheSameLength)
{
    EXPECT_EQ(ClipNamed("HurricaneKick_Normal").Frames.size(), ClipNamed("HurricaneKick_Looped").Frames.size());
}

// A piece of clothing lies over the body sprite by sprite, and leaves out what an arm covers.
TEST(Figure, ClothesFitTheBodyFrameForFrame)
{
    const Source shirt = Source::Load(ASSETS "/player/TankTop.figure.yaml");
    const std::vector<Canvas> body = DrawFrames(Hero()), worn = DrawFrames(shirt);
    ASSERT_EQ(body.size(), worn.size());
    size_t seen = 0;
    for (const Canvas& canvas : worn)
        seen += std::any_of(canvas.Cells.begin(), canvas.Cells.end(), [](const Cell& cell) { return cell.IsForm(); });
    EXPECT_EQ(seen, worn.size());

    // In the guard the near glove is before the chest.
    const Frame& guard = ClipNamed("Idle_1").Frames[0];
    const Vec glove = PlaceFrame(Hero(), guard)[Hero().Look.Body.Find("rightHand")].At({0, 1.5f, 0});
    const Canvas& canvas = worn[guard.Sprite];
    const Cell& cell = canvas.Get(int(std::floor(glove.x)) - canvas.Left, canvas.Top - 1 - int(std::floor(glove.y)));
    EXPECT_EQ(cell.Material, Cell::Clear);
}
