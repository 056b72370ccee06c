/*
 * Adds the motion that a single pose can't show. HangRibbons goes through a whole clip in order
 * and writes the swinging ribbons into its frames, whose bones and Drawn must be set already.
 * SwooshesOf looks at one frame and returns the marks in the air for a dash, a thrust and a swing,
 * which may all occur together. LimbOf gives it the direction of the striking limb.
 */
#include "FigureMotion.h"

namespace Figure {

namespace {

    constexpr float Gravity = 420; // pixels a second squared, at the fighter's size
    constexpr float PoseChange = 0.05f; // seconds in which a body gets from one pose to the next

    struct Line {
        float Aside, Length, Behind;
    };
    constexpr Line ThrustLines[] = {{5.5f, 11, 2}, {8, 6, 5}, {-5.5f, 13, 3}, {-8, 5, 7}};
    constexpr Line RushLines[] = {{16, 16, 16}, {11, 9, 22}, {4, 22, 14}, {-3, 12, 20}, {-9, 18, 17}};

    // The nearest slope whose steps are all alike; any other line looks torn.
    float CleanAngle(Vec way)
    {
        const float angle = std::atan2(way.y, way.x) / Degrees;
        // Rounding down makes this work for negative angles, too: -30 lies in the quarter from
        // -90, and the nearest clean slope there is -90 + 63.435 = -26.565, one pixel down for
        // every two across.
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
    // Makes a place for each ribbon, since the paths are written by index below.
    for (PlacedFrame& frame : frames)
        frame.Ribbons.resize(skin.Ribbons.size());
    for (size_t index = 0; index < skin.Ribbons.size(); ++index) {
        const Ribbon& ribbon = skin.Ribbons[index];
        const float part = ribbon.Length / float(ribbon.Parts);
        const auto anchor = [&](size_t frame) { return frames[frame].Bones[ribbon.Bone].At(ribbon.At) + frames[frame].Drawn->Stand.Lift; };
        const auto rest = [&](size_t frame) { return Unit(frames[frame].Bones[ribbon.Bone].Turn.Out(ribbon.Rest)); };

        RibbonPath points, before;
        for (int i = 0; i <= ribbon.Parts; ++i)
            points.push_back(anchor(0) + rest(0) * (part * float(i)));
        before = points;

        const auto step = [&](Vec held, Vec direction, float time) {
            points[0] = held;
            for (size_t i = 1; i < points.size(); ++i) {
                // The last movement, slightly braked, serves as speed: about two thirds of it are
                // left after ten steps.
                const Vec speed = (points[i] - before[i]) * 0.96f;
                before[i] = points[i];
                const Vec pull = Vec{-clip.Ground * 6, -Gravity * ribbon.Weight, 0} * (time * time);
                points[i] = points[i] + speed + pull;
                points[i] = Mix(points[i], points[i - 1] + direction * part, ribbon.Stiff * 0.3f);
            }
            // Restores the length of each part from the held end outwards, so the ribbon can't
            // stretch or leave its bone.
            for (int pass = 0; pass < 4; ++pass)
                for (size_t i = 1; i < points.size(); ++i)
                    points[i] = points[i - 1] + Unit(points[i] - points[i - 1]) * part;
        };
        constexpr float Time = 1 / 120.f;
        // Lets the ribbon come to rest in the first pose before the clip starts.
        for (int settle = 0; settle < 90; ++settle)
            step(anchor(0), rest(0), Time);
        Vec last = anchor(0);
        // A loop runs three times, so that the swing of its last frame carries over into the
        // first. Only the last round's paths remain.
        for (int round = 0; round < (clip.Loop ? 3 : 1); ++round)
            for (size_t frame = 0; frame < frames.size(); ++frame) {
                const float hold = frames[frame].Drawn->Hold / clip.Pace;
                const int steps = std::max(2, int(hold / Time));
                const Vec from = last;
                for (int i = 1; i <= steps; ++i) {
                    // Reaches the new pose within 0.05 seconds, or within the hold if that is
                    // shorter. A sudden jump would whip the ribbon.
                    last = Mix(from, anchor(frame), std::min(1.f, float(i) * Time / std::min(PoseChange, hold)));
                    step(last, rest(frame), Time);
                    // The middle of the hold stands for the whole frame; with at least two steps
                    // it is always reached.
                    if (i == (steps + 1) / 2)
                        frames[frame].Ribbons[index] = points;
                }
                // The drawing shows the pose as reached: the ribbon is pinned to it.
                RibbonPath& path = frames[frame].Ribbons[index];
                // The swing was worked out with the lift, the bones are without it; the shift
                // brings the path back to the bone.
                const Vec pin = frames[frame].Bones[ribbon.Bone].At(ribbon.At) - path[0];
                for (Vec& point : path) {
                    point = point + pin;
                    point.y = std::max(point.y, 0.5f);
                }
            }
    }
}

Vec LimbOf(const std::vector<Bone>& bones, int part)
{
    // An arm or leg is measured from two bones before its end. The first bones, and additional
    // ones from Standard on, are measured from bone 0.
    const int root = part > 2 && part < Skeleton::Standard ? part - 2 : 0;
    return Unit(bones[part].End() - bones[root].Origin);
}

std::vector<Swoosh> SwooshesOf(const PlacedFrame& frame, int material)
{
    std::vector<Swoosh> result;
    if (frame.Drawn->Rush)
        for (const Line& line : RushLines) {
            const Vec end = frame.Bones[0].Origin + Vec{-line.Behind, line.Aside, 0};
            // Lines at or below height 1 are left out, as they would run through the street.
            if (end.y > 1)
                result.push_back(Straight(end, {1, 0, 0}, line.Length, material));
        }

    if (const int part = frame.Drawn->Thrust; part >= 0) {
        // The lines follow the limb as it stands in this frame, not the way it came. A negative
        // Thrust means that there is none.
        const float angle = CleanAngle(LimbOf(frame.Bones, part));
        const Vec ahead = Turned({1, 0, 0}, angle), aside = Turned({0, 1, 0}, angle);
        for (const Line& line : ThrustLines)
            result.push_back(Straight(frame.Bones[part].At({0, 1, 0}) + aside * line.Aside - ahead * line.Behind, ahead, line.Length, material));
    }

    if (const int part = frame.Drawn->Swing; part >= 0) {
        constexpr float Width = 9;
        Swoosh crescent{{}, material};
        const auto add = [&](const std::vector<Bone>& bones) {
            // A spin is seen a little from above, so that its ring opens.
            const Vec end = bones[part].End();
            const Vec tip = end + Vec{0, end.z * -0.3f, 0};
            // Widens the crescent where the limb points into or out of the picture and its ring
            // would close to a thin line: depth 5 adds 2, depth 10 and more adds 4.
            const float thick = std::min(4.f, std::abs(end.z) * 0.4f);
            crescent.Path.push_back({tip, tip - LimbOf(bones, part) * Width - Vec{0, thick, 0}});
        };
        for (const std::vector<Bone>& bones : frame.Way)
            add(bones);
        // The present pose comes last, so that the crescent ends at the limb.
        add(frame.Bones);
        result.push_back(crescent);
    }
    return result;
}

}
