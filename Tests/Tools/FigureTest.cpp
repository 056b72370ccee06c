#include "Figure/FigureSource.h"

#include <gtest/gtest.h>

// Tests the clips of the figures in Assets: what the fight relies on, and what a player would notice as wrong.

namespace {

using namespace Figure;

const Source& Hero()
{
    static const Source hero = Source::Load(ASSETS "/player/HeroNaked.figure.yaml");
    return hero;
}

const Clip& ClipNamed(const std::string& name, const Source& figure = Hero())
{
    for (const Clip& clip : figure.Clips)
        if (clip.Name == name)
            return clip;
    throw std::runtime_error(figure.Name + " has no clip " + name);
}

Source Load(const std::string& figure)
{
    return Source::Load(ASSETS "/" + figure + ".figure.yaml");
}

}

// A foot on the ground must stay in its place while the body moves on: in the picture it moves back as fast as the ground.
TEST(Figure, FeetDoNotSlide)
{
    const Source zombie = Load("enemies/Enemy_4"), giant = Load("enemies/Enemy_5");
    for (const auto& [figure, name] : {std::pair(&Hero(), "Walk"), {&Hero(), "Run"}, {&zombie, "Walk"}, {&giant, "Walk"}}) {
        const Clip& clip = ClipNamed(name, *figure);
        int steps = 0;
        for (size_t i = 0; i < clip.Frames.size(); ++i) {
            const Frame& now = clip.Frames[i];
            const Frame& next = clip.Frames[(i + 1) % clip.Frames.size()];
            const auto bonesNow = PlaceFrame(*figure, now), bonesNext = PlaceFrame(*figure, next);
            for (const char* foot : {"leftFoot", "rightFoot"}) {
                const int bone = figure->Look.Body.Find(foot);
                const Vec from = bonesNow[bone].End(), to = bonesNext[bone].End();
                if (from.y > 1 || to.y > 1 || to.x > from.x)
                    continue;
                ++steps;
                EXPECT_NEAR(from.x - to.x, clip.Ground * now.Hold, 1.5f)
                    << figure->Name << " " << name << " frame " << i << " " << foot;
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

// The fight changes from one of these clips to the other in the middle of a spin, at the same frame.
TEST(Figure, SpinsHaveTheSameLength)
{
    EXPECT_EQ(ClipNamed("HurricaneKick_Normal").Frames.size(), ClipNamed("HurricaneKick_Looped").Frames.size());
}

// Each sprite of a piece of clothing lies over one of the body, and leaves out what an arm covers.
TEST(Figure, ClothesFitTheBodyFrameForFrame)
{
    const Source shirt = Source::Load(ASSETS "/player/TankTop.figure.yaml");
    const std::vector<Canvas> body = DrawFrames(Hero()), worn = DrawFrames(shirt);
    ASSERT_EQ(body.size(), worn.size());
    size_t seen = 0;
    for (const Canvas& canvas : worn)
        seen += std::any_of(canvas.Cells.begin(), canvas.Cells.end(), [](const Cell& cell) { return cell.IsForm(); });
    EXPECT_EQ(seen, worn.size());

    // In this pose the near fist covers the belly.
    const Frame& guard = ClipNamed("Idle_1").Frames[0];
    const Vec glove = PlaceFrame(Hero(), guard)[Hero().Look.Body.Find("rightHand")].At({0, 1.5f, 0});
    const Canvas& canvas = worn[guard.Sprite];
    const Cell& cell = canvas.Get(int(std::floor(glove.x)) - canvas.Left, canvas.Top - 1 - int(std::floor(glove.y)));
    EXPECT_EQ(cell.Material, Cell::Clear);
}

// The moment of contact is the brightest of a hit.
TEST(Figure, AHitOnABossBeginsWithAFlash)
{
    const Source boss = Load("enemies/Enemy_5");
    const Clip& hit
        = *std::find_if(boss.Clips.begin(), boss.Clips.end(), [](const Clip& clip) { return clip.Name.starts_with("Hit"); });
    const std::vector<Forge::Pixel> colours = PaletteRows(boss)[0];
    const auto brightness = [&](size_t frame) {
        float sum = 0, count = 0;
        for (const Cell& cell : DrawFrame(boss, hit, frame).Cells)
            if (cell.IsForm()) {
                sum += colours.at(InkOf(cell, boss.Look.Materials)).g;
                ++count;
            }
        return sum / count;
    };
    EXPECT_FLOAT_EQ(hit.Frames[0].Hold, 0.03f);
    EXPECT_GT(brightness(0), 180);
    EXPECT_LT(brightness(1), 150);
}

// Figures are drawn with a rim, but not the lines behind a dash: with a rim these would look like bullets.
TEST(Figure, AirIsToldFromTheBody)
{
    const Source pup = Load("pets/Pet_1");
    for (const Source* figure : {&Hero(), &pup}) {
        const std::vector<Forge::Pixel> colours = PaletteRows(*figure)[0];
        size_t ink = 1;
        for (int m = 0; m < std::ssize(figure->Look.Materials); ++m) {
            const Material& material = figure->Look.Materials[m];
            const bool isAir = material.Airy || m == figure->SwooshMaterial;
            EXPECT_EQ(colours.at(ink).a < 255, isAir) << figure->Name << " " << material.Name;
            ink += material.Tones.size() + Material::Extras;
        }
    }
}

// The fight plays these clips of every enemy. Without one of them the enemy would stand still, or its blow would have no hit box.
TEST(Figure, EnemiesCanFight)
{
    constexpr int Bosses[] = {5, 6, 9, 10, 13, 14, 19, 21, 23, 24}; // and the boss of the tutorial
    constexpr int Attacks[] = {1, 1, 1, 1, 3, 2, 1, 1, 1, 2, 2, 2, 2, 2, 2, 1, 1, 1, 1, 2, 1, 2, 1, 2, 2};
    for (int number = 1; number <= 25; ++number) {
        const Source enemy = Load("enemies/Enemy_" + std::to_string(number));
        EXPECT_EQ(enemy.Storage, enemy.Name + "_Animations");
        EXPECT_TRUE(ClipNamed("Idle", enemy).Loop && ClipNamed("Walk", enemy).Loop) << enemy.Name;
        EXPECT_GT(PaletteRows(enemy).size(), 18u) << enemy.Name << " has no look of its own";

        float fall = 0; // seconds; the enemy also gets up with this clip, backwards, and has only half of that time
        for (const Frame& frame : ClipNamed("Death", enemy).Frames)
            fall += frame.Hold;
        EXPECT_NEAR(fall, 0.35f, 0.02f) << enemy.Name;

        const bool isBoss = std::find(std::begin(Bosses), std::end(Bosses), number) != std::end(Bosses);
        for (int attack = 1; attack <= std::max(Attacks[number - 1], isBoss ? 2 : 1); ++attack) {
            const Clip& clip = ClipNamed("Attack_" + std::to_string(attack), enemy);
            float warning = 0, reach = 0;
            for (const Frame& frame : clip.Frames)
                if (const auto box = AttackBox(enemy, frame))
                    reach = std::max(reach, (*box)[0] + (*box)[2]);
                else if (reach == 0)
                    warning += frame.Hold;
            EXPECT_GE(reach, number == 19 && attack == 1 ? 110 : 20) << enemy.Name << " " << clip.Name;
            EXPECT_GE(warning, 0.3f) << enemy.Name << " " << clip.Name << " comes without a warning";
            EXPECT_GE(clip.Frames.size(), isBoss ? 4u : 2u) << enemy.Name;
        }
    }
}

// The game plays some clips of the pets by their names.
TEST(Figure, PetsKnowTheirTricks)
{
    const std::vector<std::string> tricks[]
        = {{"Attack_3", "Ability", "Walk_2", "Secret_Jump", "Secret_Catch", "Secret_Fall", "Secret_Chew"},
            {"Attack_4", "Channeling", "Ability"}, {"Attack_3", "Ability"}, {"Attack_2", "Ability_1", "Ability_2"}, {"Ability"},
            {"Attack_2", "Ability_1", "Ability_2", "Ability_3"}, {"Ability_1"}, {"Ability"}, {"Attack_2", "Ability_1"},
            {"Attack_2", "Ability_1"}, {"Attack_2", "Ability_1"}, {"Attack_2", "Ability_1"}, {"Attack_2", "Ability_1"},
            {"Attack_2", "Ability_1"}};
    for (size_t i = 0; i < std::size(tricks); ++i) {
        const Source pet = Load("pets/Pet_" + std::to_string(i + 1));
        for (const char* name : {"Idle_1", "Walk", "Attack_1"})
            EXPECT_NO_THROW(ClipNamed(name, pet)) << pet.Name;
        for (const std::string& name : tricks[i])
            EXPECT_NO_THROW(ClipNamed(name, pet)) << pet.Name;
    }
    // The game counts eight kicks of the chick, and does something else at each.
    const Source chick = Load("pets/Pet_3");
    const auto& frames = ClipNamed("Ability", chick).Frames;
    EXPECT_EQ(std::count_if(frames.begin(), frames.end(), [](const Frame& frame) { return frame.Hit; }), 8);
}

// An enemy's double may have clips of its own, but they must hit at the same moments, and as far.
TEST(Figure, DoublesFightLikeTheirOriginal)
{
    const auto timeline = [](const Clip& clip, const Source& figure) {
        std::vector<long> marks; // the moment and the reach of every box, and at the end the clip's length
        float time = 0;
        for (const Frame& frame : clip.Frames) {
            if (const auto box = AttackBox(figure, frame))
                marks.insert(marks.end(), {std::lround(time * 1000), std::lround((*box)[2] * 10)});
            time += frame.Hold;
        }
        marks.push_back(std::lround(time * 1000));
        return marks;
    };
    for (const char* number : {"4", "7", "8", "16"}) {
        const Source enemy = Load(std::string("enemies/Enemy_") + number);
        for (const Clip& clip : enemy.Clips)
            if (!clip.Loop)
                EXPECT_EQ(timeline(clip, enemy), timeline(ClipNamed(clip.Name, enemy), enemy))
                    << enemy.Name << ' ' << clip.Double << ' ' << clip.Name;
    }
}
