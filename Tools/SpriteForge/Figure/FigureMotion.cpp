#include "FigureMotion.h"

namespace Figure {

namespace {

constexpr float Gravity = 420;      // pixels a second squared, at the fighter's size
constexpr float PoseChange = 0.05f; // seconds in which a body gets from one pose to the next

// Points at fixed distances that fall, are blown back and drag each other along.
class Chain {
public:
    static constexpr float Time = 1 / 120.f; // of a step, in seconds

    Chain(const Ribbon& ribbon, Vec held, Vec rest, float wind)
        : ribbon(ribbon)
        , part(ribbon.Length / float(ribbon.Parts))
        , pull(Vec{-wind * 6, -Gravity * ribbon.Weight, 0} * (Time * Time))
    {
        for (int i = 0; i <= ribbon.Parts; ++i)
            Points.push_back(held + rest * (part * float(i)));
        before = Points;
    }

    void Step(Vec held, Vec rest)
    {
        constexpr float Glide = 0.96f; // the share of its speed that a point keeps
        Points[0] = held;
        for (size_t i = 1; i < Points.size(); ++i) {
            const Vec speed = (Points[i] - before[i]) * Glide;
            before[i] = Points[i];
            Points[i] = Points[i] + speed + pull;
            Points[i] = Mix(Points[i], Points[i - 1] + rest * part, ribbon.Stiff * 0.3f);
        }
        for (int pass = 0; pass < 4; ++pass)
            for (size_t i = 1; i < Points.size(); ++i)
                Points[i] = Points[i - 1] + Unit(Points[i] - Points[i - 1]) * part;
    }

    RibbonPath Points;

private:
    const Ribbon& ribbon;
    float part;
    Vec pull;
    RibbonPath before;
};

struct Line {
    float Aside, Length, Behind;
};
constexpr Line ThrustLines[] = {{5.5f, 11, 2}, {8, 6, 5}, {-5.5f, 13, 3}, {-8, 5, 7}};
constexpr Line RushLines[] = {{16, 16, 16}, {11, 9, 22}, {4, 22, 14}, {-3, 12, 20}, {-9, 18, 17}};

// Returns the nearest angle at which a line of pixels has equal steps; any other line looks torn.
float CleanAngle(Vec way)
{
    const float angle = std::atan2(way.y, way.x) / Degrees;
    const float quarter = std::floor(angle / 90) * 90;
    float best = quarter;
    for (float clean : {0.f, 26.565f, 45.f, 63.435f, 90.f})
        if (std::abs(quarter + clean - angle) < std::abs(best - angle))
            best = quarter + clean;
    return best;
}

Swoosh Straight(Vec end, Vec ahead, float length, int material)
{
    const Vec start = end - ahead * length;
    return {{{start, start}, {end, end}}, material};
}

}

void HangRibbons(const Skin& skin, const Clip& clip, std::vector<PlacedFrame>& frames)
{
    for (const Ribbon& ribbon : skin.Ribbons) {
        const auto anchor
            = [&](const PlacedFrame& frame) { return frame.Bones[ribbon.Bone].At(ribbon.At) + frame.Drawn->Stand.Lift; };
        const auto rest = [&](const PlacedFrame& frame) { return Unit(frame.Bones[ribbon.Bone].Turn.Out(ribbon.Rest)); };

        Vec held = anchor(frames[0]);
        Chain chain(ribbon, held, rest(frames[0]), clip.Ground);
        for (int settle = 0; settle < 90; ++settle)
            chain.Step(held, rest(frames[0]));
        for (int round = 0; round < (clip.Loop ? 3 : 1); ++round)
            for (PlacedFrame& frame : frames) {
                const float hold = frame.Drawn->Hold / clip.Pace;
                const int steps = std::max(2, int(hold / Chain::Time));
                const Vec from = held;
                RibbonPath path;
                for (int i = 1; i <= steps; ++i) {
                    held = Mix(from, anchor(frame), std::min(1.f, float(i) * Chain::Time / std::min(PoseChange, hold)));
                    chain.Step(held, rest(frame));
                    if (i == (steps + 1) / 2)
                        path = chain.Points;
                }
                // Moves the path so that it begins at the ribbon's anchor in the finished pose, which is what the frame shows.
                const Vec pin = frame.Bones[ribbon.Bone].At(ribbon.At) - path[0];
                for (Vec& point : path) {
                    point = point + pin;
                    point.y = std::max(point.y, 0.5f);
                }
                if (round == (clip.Loop ? 2 : 0))
                    frame.Ribbons.push_back(std::move(path));
            }
    }
}

Vec LimbOf(const std::vector<Bone>& bones, int part)
{
    if (part >= Skeleton::Standard)
        return bones[part].Turn.Y;
    const int root = part >= FirstArm ? part - (BonesInLimb - 1) : Pelvis;
    return Unit(bones[part].End() - bones[root].Origin);
}

std::vector<Swoosh> SwooshesOf(const PlacedFrame& frame, float crescentWidth, int material)
{
    std::vector<Swoosh> result;
    if (frame.Drawn->Rush)
        for (const Line& line : RushLines) {
            const Vec end = frame.Bones[Pelvis].Origin + Vec{-line.Behind, line.Aside, 0};
            if (end.y > 1)
                result.push_back(Straight(end, {1, 0, 0}, line.Length, material));
        }

    if (const int part = frame.Drawn->Thrust; part >= 0) {
        const float angle = CleanAngle(LimbOf(frame.Bones, part));
        const Vec ahead = Turned({1, 0, 0}, angle), aside = Turned({0, 1, 0}, angle);
        const bool level = std::remainder(angle, 90.f) == 0;
        for (const Line& line : ThrustLines)
            if (level || std::abs(line.Aside) < 6) // slanting lines need more room, so there are fewer
                result.push_back(Straight(
                    frame.Bones[part].At({0, 1, 0}) + aside * line.Aside - ahead * line.Behind, ahead, line.Length, material));
    }

    if (frame.Drawn->Swing >= 0)
        result.push_back(Crescent(frame, frame.Drawn->Swing, crescentWidth, material));
    return result;
}

Swoosh Crescent(const PlacedFrame& frame, int part, float width, int material)
{
    constexpr float HeavyWidth = 16;
    Swoosh crescent{.Material = material, .IsHeavy = width >= HeavyWidth};
    const auto add = [&](const std::vector<Bone>& bones) {
        // A spin is drawn as if seen a little from above: as an ellipse, not as a flat line.
        const Vec end = bones[part].End();
        const Vec tip = end + Vec{0, end.z * -0.3f, 0};
        const float thick = std::min(4.f, std::abs(end.z) * 0.4f);
        crescent.Path.push_back({tip, tip - LimbOf(bones, part) * width - Vec{0, thick, 0}});
    };
    for (const std::vector<Bone>& bones : frame.Way)
        add(bones);
    add(frame.Bones);
    return crescent;
}

}
