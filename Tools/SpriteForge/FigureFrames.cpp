/*
 * Turns the clips of a figure into finished canvases. PlaceClip sets up the bones of each frame,
 * the in-between poses of its smear and, once all frames stand, the ribbons that swing through
 * them. DrawFrame then draws one placed frame by itself: a figure with its swooshes, or a worn
 * piece on its wearer, who is erased at the end. DrawFrames places everything on the calling
 * thread first and shares out only the drawing. PlaceFrame also serves AttackBox, so the box
 * follows the same bones as the picture.
 */
#include "FigureSource.h"

#include <atomic>
#include <thread>

namespace Figure {

namespace {

    constexpr float Gravity = 260; // pixels a second squared, at the fighter's size
    constexpr float PoseChange = 0.05f; // seconds in which a body gets from one pose to the next
    constexpr int TrailSteps = 48;
    constexpr float SolidTrail = 0.3f; // this much of a trail is drawn with the limb's own forms, the rest is air
    const Skeleton Reference; // the body that poses are written for

    struct Trail {
        std::vector<Bone> Bones;
        // Runs from 1 down to 1/48 and doesn't reach 0: the present pose is not part of the trail.
        float Age; // 1 the oldest
    };

    // A frame with everything that hangs on it, ready to be drawn.
    struct Placed {
        // Points into the source's clips, which must stay as they are until the frame is drawn.
        const Frame* Drawn;
        std::vector<Bone> Bones;
        std::vector<Trail> Trails;
        std::vector<RibbonPath> Ribbons;
    };

    // Ribbons swing through the clip: each is a chain of points that its bone drags along.
    std::vector<std::vector<RibbonPath>> Swing(const Skin& skin, const Clip& clip, const std::vector<Placed>& frames)
    {
        // Indexed by frame, then by ribbon.
        std::vector<std::vector<RibbonPath>> result(frames.size(), std::vector<RibbonPath>(skin.Ribbons.size()));
        for (size_t index = 0; index < skin.Ribbons.size(); ++index) {
            const Ribbon& ribbon = skin.Ribbons[index];
            const float part = ribbon.Length / float(ribbon.Parts);
            // The lift is added so that a jump drags the ribbon along, although the bones don't
            // contain it.
            const auto anchor = [&](size_t frame) { return frames[frame].Bones[ribbon.Bone].At(ribbon.At) + frames[frame].Drawn->Stand.Lift; };
            const auto rest = [&](size_t frame) { return Unit(frames[frame].Bones[ribbon.Bone].Turn.Out(ribbon.Rest)); };

            RibbonPath points, before;
            for (int i = 0; i <= ribbon.Parts; ++i)
                points.push_back(anchor(0) + rest(0) * (part * float(i)));
            // Speed is not stored but follows from the distance between both chains; equal chains
            // start at rest.
            before = points;

            const auto step = [&](Vec held, Vec direction, float time) {
                points[0] = held;
                for (size_t i = 1; i < points.size(); ++i) {
                    // A point keeps 93 percent of its last movement, which is about half after ten
                    // steps. Corrections made at the end of the last step count as movement, too.
                    const Vec speed = (points[i] - before[i]) * 0.93f;
                    before[i] = points[i];
                    // The ground's speed pulls the ribbon backwards, like wind against a body that
                    // walks on the spot.
                    const Vec pull = Vec{-clip.Ground * 6, -Gravity * ribbon.Weight, 0} * (time * time);
                    points[i] = points[i] + speed + pull;
                    // Draws the point towards the straight line that continues from its neighbour
                    // in the rest direction. Without stiffness it just hangs.
                    points[i] = Mix(points[i], points[i - 1] + direction * part, ribbon.Stiff * 0.3f);
                }
                // Works from the held end outwards, so the first point stays where the bone holds
                // it and each part gets its exact length back.
                for (int pass = 0; pass < 4; ++pass)
                    for (size_t i = 1; i < points.size(); ++i)
                        points[i] = points[i - 1] + Unit(points[i] - points[i - 1]) * part;
            };
            constexpr float Time = 1 / 120.f;
            // Three quarters of a second in the first pose, so that the clip doesn't begin with a
            // ribbon that is still falling.
            for (int settle = 0; settle < 90; ++settle)
                step(anchor(0), rest(0), Time);
            Vec last = anchor(0);
            // The end of a loop has to swing into its beginning. Later rounds overwrite the
            // ribbons of earlier ones, so only the third remains.
            for (int round = 0; round < (clip.Loop ? 3 : 1); ++round)
                for (size_t frame = 0; frame < frames.size(); ++frame) {
                    const float hold = frames[frame].Drawn->Hold / clip.Pace;
                    // At least two steps, however short the frame. A hold of 0.11 at pace 1 makes
                    // 13 steps.
                    const int steps = std::max(2, int(hold / Time));
                    // Starts where the anchor really got to, which may be short of the pose if the
                    // frame before was brief.
                    const Vec from = last;
                    for (int i = 1; i <= steps; ++i) {
                        // The anchor arrives after 0.05 seconds, the sixth step, and then waits. A
                        // shorter frame spreads the way over its whole hold.
                        last = Mix(from, anchor(frame), std::min(1.f, float(i) * Time / std::min(PoseChange, hold)));
                        step(last, rest(frame), Time);
                        // Keeps the ribbon as it hangs halfway through the hold, step 7 of 13.
                        // This step exists for any count, so each frame gets a path.
                        if (i == (steps + 1) / 2)
                            result[frame][index] = points;
                    }
                    // The drawing shows the pose as reached: the ribbon is pinned to it.
                    RibbonPath& path = result[frame][index];
                    // Measured to the bone without its lift, so this also takes out the lift that
                    // the anchor added. The whole path moves alike and keeps its shape.
                    const Vec pin = frames[frame].Bones[ribbon.Bone].At(ribbon.At) - path[0];
                    for (Vec& point : path) {
                        point = point + pin;
                        // Lets a ribbon lie on the ground instead of sinking into it.
                        point.y = std::max(point.y, 0.5f);
                    }
                }
        }
        return result;
    }

    std::vector<Placed> PlaceClip(const Source& source, const Clip& clip)
    {
        const Skeleton& body = source.Look.Body;
        std::vector<Placed> frames;
        for (size_t i = 0; i < clip.Frames.size(); ++i) {
            const Frame& frame = clip.Frames[i];
            Placed placed{&frame, PlaceFrame(source, frame), {}, {}};
            // The first frame of a loop follows the last one. In other clips it follows itself, so
            // its trail stands still.
            const Frame& before = clip.Frames[i > 0 ? i - 1 : clip.Loop ? clip.Frames.size() - 1 : 0];
            for (int step = 0; !frame.Smear.empty() && step < TrailSteps; ++step) {
                const float age = 1 - float(step) / TrailSteps;
                // The oldest pose lies at SmearFrom on the way from the frame before, the youngest
                // close to this frame. With SmearFrom 0.2, age 0.5 gives 0.6 of the way.
                const Pose between = Pose::Between(before.Stand, frame.Stand, Mix(1, frame.SmearFrom, age));
                placed.Trails.push_back({between.Place(body, Reference), age});
            }
            frames.push_back(std::move(placed));
        }
        // Needs all frames in place, because a ribbon's swing depends on the poses before it.
        const auto own = Swing(source.Look, clip, frames);
        for (size_t i = 0; i < frames.size(); ++i)
            frames[i].Ribbons = own[i];
        return frames;
    }

    // How the unseen clothes of the other slots thicken the body that covers a worn piece.
    Scene::Wear Cover(const std::string& slot)
    {
        // Stays as it is for a slot that is not listed here.
        Scene::Wear cover;
        if (slot == "Pants")
            return {0, 0, {-0.6f, 0, 0, -0.6f, -0.6f}};
        if (slot == "Shirt")
            return {0, 0, {-0.6f, -0.6f, -0.6f, 0.7f, 0.7f}};
        if (slot == "Head")
            return {0, 0, {0, 0.3f, 0.3f, 0.7f, 0.7f}};
        return cover;
    }

    void AddAll(Scene& scene, const Skin& skin, const Placed& placed, const Scene::Wear& wear, const std::vector<RibbonPath>& ribbons)
    {
        // Only trails younger than 0.3 are solid, the last 14 of 48. Their age is stretched to run
        // from 0 to 1 again.
        scene.Add(skin, placed.Bones, placed.Drawn->Stand, wear, ribbons);
        for (const Trail& trail : placed.Trails)
            if (placed.Drawn->SolidSmear && trail.Age < SolidTrail)
                scene.AddTrail(skin, trail.Bones, placed.Drawn->Smear, trail.Age / SolidTrail, wear);
    }

    // A swung limb cuts a crescent out of the air, a thrust leaves lines beside its way.
    std::vector<Swoosh> SwooshesOf(const Placed& placed, int material)
    {
        constexpr float CrescentWidth = 9;
        struct Line {
            float Aside, Length, Behind;
        };
        constexpr Line RushLines[] = {{16, 16, 16}, {11, 9, 22}, {4, 22, 14}, {-3, 12, 20}, {-9, 18, 17}};
        constexpr Line Lines[] = {{5.5f, 11, 2}, {8, 6, 5}, {-5.5f, 13, 3}, {-8, 5, 7}};

        std::vector<Swoosh> result;
        if (placed.Drawn->Rush)
            for (const Line& line : RushLines) {
                const Vec end = placed.Bones[0].Origin + Vec{-line.Behind, line.Aside, 0};
                // Leaves out lines in the ground: with the first bone at height 9, the line at -9
                // would end at 0.
                if (end.y < 1)
                    continue;
                // Both edges of the swoosh fall together at each end, which makes it a line and
                // not a face.
                result.push_back({{{end - Vec{line.Length, 0, 0}, end - Vec{line.Length, 0, 0}}, {end, end}}, material});
            }
        if (placed.Trails.empty())
            return result;

        // Trails exist only if Smear names a bone, so the first entry is there once the check
        // above has passed. The limb is measured from two bones earlier, so the number must be at
        // least 2.
        const int part = placed.Drawn->Smear[0];
        const Bone& now = placed.Bones[part];
        // The trail at three quarters has age 0.25: the way covers only the last part of the
        // movement, where a blow shows its direction.
        const Vec way = now.End() - placed.Trails[TrailSteps * 3 / 4].Bones[part].End();
        // Above 0.8 the end moves within about 37 degrees of the limb's own direction, forwards or
        // back: a thrust. Anything else is a swing.
        if (std::abs(Dot(Unit(now.End() - placed.Bones[part - 2].Origin), Unit(way))) > 0.8f) {
            // Lines that are nearly level or upright are drawn so: steps in them would look torn.
            float angle = std::atan2(way.y, way.x) / Degrees;
            // Snaps to the nearest multiple of 45 degrees if that is less than 18 away: 30 becomes
            // 45, while 20 stays.
            if (const float straight = std::round(angle / 45) * 45; std::abs(angle - straight) < 18)
                angle = straight;
            const Vec ahead = Turned({1, 0, 0}, angle), aside = Turned({0, 1, 0}, angle);
            for (const Line& line : Lines) {
                const Vec end = now.At({0, 1, 0}) + aside * line.Aside - ahead * line.Behind;
                result.push_back({{{end - ahead * line.Length, end - ahead * line.Length}, {end, end}}, material});
            }
            return result;
        }
        Swoosh crescent{{}, material};
        const auto add = [&](const std::vector<Bone>& bones) {
            const Vec tip = bones[part].End(), limb = Unit(tip - bones[part - 2].Origin);
            // A spin is seen a little from above, so that its ring opens.
            const Vec tilt{0, -tip.z * 0.3f, 0};
            // The inner edge lies 9 towards the limb's root. Where the limb points far into or out
            // of the picture that distance shrinks on screen, so the edge drops 3 more to keep the
            // ring visible.
            crescent.Path.push_back({tip + tilt, tip + tilt - limb * CrescentWidth + Vec{0, std::abs(tip.z) > 8 ? -3.f : 0.f, 0}});
        };
        // From the oldest pose to the youngest, and then the present one, so that the path runs in
        // one direction and ends at the limb.
        for (const Trail& trail : placed.Trails)
            add(trail.Bones);
        add(placed.Bones);
        result.push_back(crescent);
        return result;
    }

    Canvas DrawFrame(const Source& source, const Placed& placed)
    {
        Scene scene;
        if (!source.Wearer) {
            AddAll(scene, source.Look, placed, {}, placed.Ribbons);
            std::vector<Swoosh> swooshes;
            if (!placed.Trails.empty() || placed.Drawn->Rush)
                swooshes = SwooshesOf(placed, source.SwooshMaterial);
            // Must come before Draw, so that the canvas has room for swooshes that reach beyond
            // the body.
            for (const Swoosh& swoosh : swooshes)
                for (const Swoosh::Point& point : swoosh.Path)
                    scene.Include(point.Tip);
            Canvas canvas = scene.Draw(source.Look.Materials);
            Paint(canvas, source.Look.Materials);
            for (const Swoosh& swoosh : swooshes)
                Paint(canvas, swoosh);
            return canvas;
        }
        std::vector<Material> materials = source.Look.Materials;
        const Skin& body = source.Wearer->Look;
        // The wearer's materials follow the piece's own, whose numbers thereby stay valid;
        // FirstMaterial shifts the wearer's by that count.
        materials.insert(materials.end(), body.Materials.begin(), body.Materials.end());
        Scene::Wear cover = Cover(source.Slot);
        cover.FirstMaterial = int(source.Look.Materials.size());
        // The wearer goes into layer 0, the piece into layer 1. The body has to be in the scene so
        // that it can hide what lies behind it.
        AddAll(scene, body, placed, cover, {});
        AddAll(scene, source.Look, placed, {1, 0, {}}, placed.Ribbons);
        scene.Wanted = 1;
        Canvas canvas = scene.Draw(materials);
        Paint(canvas, materials);
        // Erased only after painting, while the piece is still seen together with the body around
        // it.
        for (Cell& cell : canvas.Cells)
            if (cell.Layer != 1)
                cell = Cell();
        return canvas;
    }

}

std::vector<Bone> PlaceFrame(const Source& source, const Frame& frame)
{
    std::vector<Bone> bones = frame.Stand.Place(source.Look.Body, Reference);
    // The striking bone swells here, so the attack box is measured on the swollen bone as well.
    if (!frame.Strike.empty())
        bones[source.Look.Body.Find(frame.Strike)].Swell = frame.Swell;
    return bones;
}

std::optional<std::array<float, 4>> AttackBox(const Source& source, const Frame& frame)
{
    // A box of its own wins over the bone. With neither, the result is empty: the frame doesn't
    // hit.
    if (frame.Box || frame.Strike.empty())
        return frame.Box;
    // From the trunk to a little beyond the striking end.
    constexpr float Beyond = 3, Height = 16;
    const Bone strike = PlaceFrame(source, frame)[source.Look.Body.Find(frame.Strike)];
    const Vec end = strike.End();
    // Starts at 2, or 8 behind the end if the blow is short. An end at x 30 gives left 2 and width
    // 31, an end at 5 gives -3 and 11, the least width.
    const float left = std::min(end.x - 8, 2.f);
    return std::array<float, 4>{left, end.y - Height / 2, end.x + Beyond - left, Height};
}

std::vector<Canvas> DrawFrames(const Source& source)
{
    std::vector<Placed> frames;
    for (const Clip& clip : source.Clips)
        for (Placed& placed : PlaceClip(source, clip))
            frames.push_back(std::move(placed));

    // Has its full size before any thread starts: each thread writes to places of its own, and no
    // lock is needed.
    std::vector<Canvas> canvases(frames.size());
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        // Taking a number and counting up is one atomic step, so no frame is drawn twice or left
        // out.
        for (size_t i = next++; i < frames.size(); i = next++)
            canvases[i] = DrawFrame(source, frames[i]);
    };
    std::vector<std::jthread> helpers;
    // Counts from 1 because the calling thread works, too. If the number of cores is unknown it is
    // 0, and the caller draws everything alone.
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i)
        helpers.emplace_back(work);
    work();
    // Destroying a jthread waits for its end. All canvases must be finished before they are
    // returned.
    helpers.clear();
    return canvases;
}

int InkOf(const Cell& cell, const std::vector<Material>& materials)
{
    // The tone counts on from the first ink of the cell's material; cells that are no form share
    // ink 0.
    return cell.IsForm() ? materials[cell.Material].FirstInk + cell.Tone : 0;
}

}
