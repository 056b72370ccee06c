#include "FigureMotion.h"

#include <atomic>
#include <thread>

namespace Figure {

namespace {

const Skeleton Reference; // the body that poses are written for

std::vector<PlacedFrame> PlaceClip(const Source& source, const Clip& clip)
{
    constexpr int SwingSteps = 24;
    std::vector<PlacedFrame> frames;
    for (size_t i = 0; i < clip.Frames.size(); ++i) {
        const Frame& frame = clip.Frames[i];
        PlacedFrame placed{&frame, PlaceFrame(source, frame), {}, {}};
        const Frame& before = clip.Frames[i > 0 ? i - 1 : clip.Loop ? clip.Frames.size() - 1 : 0];
        for (int step = 0; frame.Swing >= 0 && step < SwingSteps; ++step)
            placed.Way.push_back(
                Pose::Between(before.Stand, frame.Stand, float(step) / SwingSteps).Place(source.Look.Body, Reference));
        frames.push_back(std::move(placed));
    }
    HangRibbons(source.Look, clip, frames);
    return frames;
}

// Returns how much thicker the body is made where it hides a worn piece, to make up for other clothes, which are not drawn.
Scene::Wear Cover(const std::string& slot)
{
    Scene::Wear cover;
    if (slot == "Pants")
        return {0, 0, {-1.2f, 0, 0, -0.6f, -0.6f}};
    if (slot == "Shirt")
        return {0, 0, {-2, -0.6f, -0.6f, 0.7f, 0.7f}};
    if (slot == "Weapon")
        return {0, 0, {0.7f, 0.7f, 0.7f, 0.7f, 0.7f}};
    if (slot == "Head")
        return {0, 0, {0, 0.3f, 0.3f, 0.7f, 0.7f}};
    return cover;
}

void AddAll(
    Scene& scene, const Skin& skin, const PlacedFrame& placed, const Scene::Wear& wear, const std::vector<RibbonPath>& ribbons)
{
    scene.Add(skin, placed.Bones, placed.Drawn->Stand, wear, ribbons);
    if (placed.Drawn->Thrust < 0)
        return;
    // A fist or a foot that is thrust out leaves a smear along its limb.
    constexpr int Copies = 6;
    constexpr float Apart = 1.4f;
    const int part = placed.Drawn->Thrust;
    const Vec along = part >= FirstArm && part < Skeleton::Standard ? placed.Bones[part - 1].Turn.Y : placed.Bones[part].Turn.X;
    std::vector<Bone> bones = placed.Bones;
    for (int i = 1; i <= Copies; ++i) {
        bones[part].Origin = placed.Bones[part].Origin - along * (Apart * float(i));
        scene.AddTrail(skin, bones, part, float(i) / Copies, wear);
    }
}

// Lifts a drawing that reaches below the ground. Only the swoosh of a blow may stay below it.
void PutOnGround(Canvas& canvas, int air)
{
    constexpr int Deepest = 2; // pixels, with the outline: feet stand a little in front of the ground line
    for (int y = canvas.Height - 1; y >= 0; --y)
        for (int x = 0; x < canvas.Width; ++x)
            if (const int material = canvas.Get(x, y).Material; material != Cell::Clear && material != air) {
                canvas.Top = std::max(canvas.Top, y + 1 - Deepest);
                return;
            }
}

Canvas Finish(Scene& scene, const std::vector<Material>& materials, std::vector<Swoosh> swooshes, const Frame& frame)
{
    for (Swoosh& swoosh : swooshes)
        for (Swoosh::Point& point : swoosh.Path) {
            scene.Include(point.Tip);
            point = {point.Tip * scene.Zoom, point.Inner * scene.Zoom};
        }
    Canvas canvas = scene.Draw(materials);
    Paint(canvas, materials, scene.Zoom);
    if (frame.Flash)
        Flash(canvas, materials);
    if (frame.Dim)
        Dim(canvas, materials);
    for (const Swoosh& swoosh : swooshes)
        Paint(canvas, swoosh);
    return canvas;
}

Canvas DrawWorn(Scene& scene, const Source& source, const PlacedFrame& placed)
{
    std::vector<Material> materials = source.Look.Materials;
    const Skin& body = source.Wearer->Look;
    materials.insert(materials.end(), body.Materials.begin(), body.Materials.end());
    Scene::Wear cover = Cover(source.Slot);
    cover.FirstMaterial = int(source.Look.Materials.size());
    AddAll(scene, body, placed, cover, {});
    AddAll(scene, source.Look, placed, {1, 0, {}}, placed.Ribbons);
    scene.Wanted = 1;
    std::vector<Swoosh> swooshes;
    if (source.SwooshBone >= 0 && !placed.Way.empty()) {
        swooshes.push_back(Crescent(placed, source.SwooshBone, 14, source.SwooshMaterial));
        swooshes[0].Layer = 1;
    }
    Canvas canvas = Finish(scene, materials, swooshes, *placed.Drawn);
    for (Cell& cell : canvas.Cells)
        if (cell.Layer != 1)
            cell = Cell();
    RemoveSpecks(canvas);
    return canvas;
}

Canvas Draw(const Source& source, const PlacedFrame& placed, const View& view)
{
    if (placed.Drawn->Bare)
        return {};
    Scene scene;
    scene.Zoom = view.Zoom;
    scene.Only = view.Only;
    if (source.Wearer && !view.Alone)
        return DrawWorn(scene, source, placed);
    AddAll(scene, source.Look, placed, {}, placed.Ribbons);
    Canvas canvas = Finish(scene, source.Look.Materials,
        source.Wearer ? std::vector<Swoosh>() : SwooshesOf(placed, source.CrescentWidth, source.SwooshMaterial), *placed.Drawn);
    if (source.OnGround && view.Only < 0)
        PutOnGround(canvas, source.SwooshMaterial);
    return canvas;
}

}

Canvas DrawFrame(const Source& source, const Clip& clip, size_t frame, const View& view)
{
    Clip shown = clip;
    if (Frame& chosen = shown.Frames.at(frame); view.Still || view.Only >= 0) {
        chosen.Thrust = chosen.Swing = -1;
        chosen.Rush = false;
    }
    PlacedFrame placed = PlaceClip(source, shown)[frame];
    if (view.Trimmed)
        placed.Ribbons.clear();
    return Draw(source, placed, view);
}

std::vector<Bone> PlaceFrame(const Source& source, const Frame& frame)
{
    std::vector<Bone> bones = frame.Stand.Place(source.Look.Body, Reference);
    if (!frame.Strike.empty())
        bones[source.Look.Body.Find(frame.Strike)].Swell *= frame.Swell;
    return bones;
}

std::optional<std::array<float, 4>> AttackBox(const Source& source, const Frame& frame)
{
    if (frame.Box && (*frame.Box)[2] <= 0)
        return {}; // the frame only marks a moment, such as a cast or a throw, and strikes nobody
    if (frame.Box || frame.Strike.empty())
        return frame.Box;
    // The box reaches from the trunk to a little beyond the striking end. It is high enough for rats on the ground and for bats
    // above the head, since the player does not choose the height of a blow.
    constexpr float Beyond = 3, LeastReach = 20, Height = 54;
    const Bone strike = PlaceFrame(source, frame)[source.Look.Body.Find(frame.Strike)];
    const float reach = frame.Range > 0 ? frame.Range : std::max(strike.End().x + Beyond, LeastReach);
    return std::array<float, 4>{0, -frame.Stand.Lift.y, reach, Height + frame.Stand.Lift.y};
}

std::vector<Canvas> DrawFrames(const Source& source)
{
    std::vector<PlacedFrame> frames;
    for (const Clip& clip : source.Clips)
        for (PlacedFrame& placed : PlaceClip(source, clip))
            if (placed.Drawn->Again < 0)
                frames.push_back(std::move(placed));

    std::vector<Canvas> canvases(frames.size());
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t i = next++; i < frames.size(); i = next++)
            canvases[i] = Draw(source, frames[i], {});
    };
    std::vector<std::jthread> helpers;
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i)
        helpers.emplace_back(work);
    work();
    helpers.clear();
    return canvases;
}

int InkOf(const Cell& cell, const std::vector<Material>& materials)
{
    return cell.IsForm() ? materials[cell.Material].FirstInk + cell.Tone : 0;
}

}
