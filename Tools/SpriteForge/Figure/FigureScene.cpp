#include "FigureScene.h"

#include <algorithm>

namespace Figure {

namespace {

constexpr int Margin = 3;    // clear cells around the forms, room for the outline
constexpr int TurnStep = 15; // degrees: heads turn in steps, or their pixels swim

}

void Scene::Place(std::vector<Form>& forms, const Solid& solid, const Bone& bone, const Wear& wear)
{
    const float grow = solid.Group < 5 ? wear.Grow[solid.Group] : 0;
    Form form;
    form.Shape = solid.Form;
    form.Taper = solid.Taper;
    form.Round = solid.Round;
    form.Blend = solid.Blend;
    form.Shade = solid.Shade;
    form.Material = solid.Material + wear.FirstMaterial;
    form.Group = solid.Group + wear.Layer * 64;
    form.Layer = wear.Layer;
    form.Cut = solid.Cut;
    if (solid.Form != Solid::Cone) {
        form.Turn = bone.Turn;
        if (solid.Angle != 0) {
            const Axes own = Axes().Turn(solid.Angle);
            form.Turn = {bone.Turn.Out(own.X), bone.Turn.Out(own.Y), bone.Turn.Z};
        }
        form.From = bone.At(solid.At * bone.Swell);
        form.Size = solid.Size * bone.Swell + Vec{grow, grow, grow};
        form.Enclose();
        forms.push_back(form);
        return;
    }
    const int segments = std::max(1, int(solid.Radii.size()) - 1);
    for (int i = 0; i < segments; ++i) {
        const auto point = [&](int knot) {
            const float along = Mix(solid.From, solid.To, float(knot) / float(segments)) * bone.Length;
            return bone.At(solid.At * bone.Swell + Vec{0, along, 0});
        };
        form.From = point(i);
        form.To = point(i + 1);
        form.RadiusFrom = solid.Radii[i] * bone.Swell + grow;
        form.RadiusTo = solid.Radii[std::min(size_t(i) + 1, solid.Radii.size() - 1)] * bone.Swell + grow;
        if (i > 0)
            form.Blend = 0.2f; // the parts of one cone meet anyway
        form.Enclose();
        forms.push_back(form);
    }
}

void Scene::Add(
    const Skin& skin, const std::vector<Bone>& bones, const Pose& pose, const Wear& wear, const std::vector<RibbonPath>& ribbons)
{
    const auto shows = [&](const std::string& face) { return face.empty() || pose.Shows(face); };
    for (const Solid& solid : skin.Solids)
        if (shows(solid.Face))
            Place(forms, solid, bones[solid.Bone], wear);

    // Of the maps on a bone the one for this face is shown, else the plain one.
    const bool mirrored = pose.Shows("left");
    for (const PixelMap& map : skin.Maps) {
        const bool own = !map.Face.empty() && pose.Shows(map.Face);
        const bool replaced = map.Face.empty() && std::any_of(skin.Maps.begin(), skin.Maps.end(), [&](const PixelMap& other) {
            return other.Bone == map.Bone && !other.Face.empty() && pose.Shows(other.Face);
        });
        if (!own && (!map.Face.empty() || replaced))
            continue;
        const Bone& bone = bones[map.Bone];
        const float angle = map.Upright ? 0 : std::atan2(-bone.Turn.Y.x, bone.Turn.Y.y) / Degrees;
        Stamp stamp;
        stamp.Map = map.Turned(std::round(angle / TurnStep) * TurnStep, mirrored && map.Bone == 2);
        const Vec middle = bone.At(map.At);
        stamp.X = int(std::lround(middle.x - stamp.Map.CentreX));
        stamp.Y = int(std::lround(middle.y + stamp.Map.CentreY));
        stamp.Depth = middle.z + map.Depth;
        for (PixelMap::Ink& ink : stamp.Map.Inks)
            if (ink.Material >= 0)
                ink.Material += wear.FirstMaterial;
        stamp.Layer = wear.Layer;
        stamps.push_back(std::move(stamp));
    }
    for (size_t i = 0; i < skin.Ribbons.size() && i < ribbons.size(); ++i)
        if (shows(skin.Ribbons[i].Face))
            strokes.push_back({ribbons[i], skin.Ribbons[i].Thick, skin.Ribbons[i].ThickEnd,
                skin.Ribbons[i].Material + wear.FirstMaterial, wear.Layer});
}

void Scene::AddTrail(const Skin& skin, const std::vector<Bone>& bones, int part, float age, const Wear& wear)
{
    for (const Solid& solid : skin.Solids) {
        if (solid.Bone != part)
            continue;
        const size_t first = forms.size();
        Place(forms, solid, bones[solid.Bone], wear);
        for (size_t i = first; i < forms.size(); ++i) {
            Form& form = forms[i];
            const float thin = 1 - 0.8f * age;
            form.RadiusFrom *= thin;
            form.RadiusTo *= thin;
            form.Size = form.Size * thin;
            form.Group = 60 + wear.Layer * 64;
            form.Blend = 2;
            form.Shade = 0.25f;
            form.From.z -= 1.5f + age; // behind the part that it follows
            form.To.z -= 1.5f + age;
            form.Enclose();
        }
    }
}

Canvas Scene::Draw(const std::vector<Material>& materials) const
{
    float left = 1e9f, right = -1e9f, bottom = 1e9f, top = -1e9f;
    const auto include = [&](float x, float y, float reach) {
        left = std::min(left, x - reach);
        right = std::max(right, x + reach);
        bottom = std::min(bottom, y - reach);
        top = std::max(top, y + reach);
    };
    for (const Form& form : forms)
        include(form.Middle.x, form.Middle.y, form.Reach);
    for (const Stamp& stamp : stamps) {
        include(float(stamp.X), float(stamp.Y), 0);
        include(float(stamp.X + stamp.Map.Width), float(stamp.Y - stamp.Map.Height), 0);
    }
    for (const Stroke& stroke : strokes)
        for (Vec point : stroke.Path)
            include(point.x, point.y, 2);

    for (Vec point : room)
        include(point.x, point.y, 1);

    Canvas canvas;
    if (left > right)
        return canvas;
    canvas.Left = int(std::floor(left)) - Margin;
    canvas.Top = int(std::ceil(top)) + Margin;
    canvas.Width = int(std::ceil(right)) + Margin - canvas.Left;
    canvas.Height = canvas.Top - int(std::floor(bottom)) + Margin;
    canvas.Cells.resize(size_t(canvas.Width) * canvas.Height);
    DrawForms(canvas);
    DrawStamps(canvas);
    DrawStrokes(canvas, materials);
    return canvas;
}

// Of a worn map or ribbon; these have no forms of their own.
bool Scene::IsNearStamp(float x, float y) const
{
    for (const Stamp& stamp : stamps)
        if (stamp.Layer == Wanted && x > stamp.X - 2 && x < stamp.X + stamp.Map.Width + 2 && y < stamp.Y + 2
            && y > stamp.Y - stamp.Map.Height - 2)
            return true;
    for (const Stroke& stroke : strokes)
        for (Vec point : stroke.Path)
            if (stroke.Layer == Wanted && std::hypot(point.x - x, point.y - y) < 5)
                return true;
    return false;
}

void Scene::DrawForms(Canvas& canvas) const
{
    Field field(forms, Wanted);
    for (int row = 0; row < canvas.Height; ++row)
        for (int column = 0; column < canvas.Width; ++column) {
            const float x = canvas.Left + column + 0.5f, y = canvas.Top - row - 0.5f;
            const Field::Sight sight = field.LookThrough(x, y, Wanted != 0 && IsNearStamp(x, y));
            if (!sight.Front)
                continue;
            Cell& cell = canvas.At(column, row);
            cell.Material = sight.Front->Material;
            cell.Group = sight.Front->Group;
            cell.Layer = sight.Front->Layer;
            cell.Light = sight.Light;
            cell.Depth = sight.Depth;
        }
}

void Scene::DrawStamps(Canvas& canvas) const
{
    for (const Stamp& stamp : stamps)
        for (int y = 0; y < stamp.Map.Height; ++y)
            for (int x = 0; x < stamp.Map.Width; ++x) {
                const PixelMap::Ink ink = stamp.Map.Get(x, y);
                const int column = stamp.X + x - canvas.Left, row = canvas.Top - stamp.Y + y;
                if (ink.Material == -1 || !canvas.Contains(column, row))
                    continue;
                Cell& cell = canvas.At(column, row);
                if (cell.Material != Cell::Clear && cell.Depth > stamp.Depth)
                    continue;
                cell = {ink.Material, ink.Tone, 0, stamp.Depth, 50 + stamp.Layer * 64, stamp.Layer, true};
            }
}

void Scene::DrawStrokes(Canvas& canvas, const std::vector<Material>& materials) const
{
    for (const Stroke& stroke : strokes) {
        const int brightest = int(materials[stroke.Material].Tones.size()) - 1;
        const auto dot = [&](float x, float y, float z, int tone) {
            const int column = int(std::floor(x)) - canvas.Left, row = canvas.Top - 1 - int(std::floor(y));
            if (!canvas.Contains(column, row))
                return;
            Cell& cell = canvas.At(column, row);
            if (cell.Material == Cell::Clear || cell.Depth <= z)
                cell = {stroke.Material, std::clamp(tone, 0, brightest), 0, z, 51 + stroke.Layer * 64, stroke.Layer, true};
        };
        const float parts = float(stroke.Path.size() - 1);
        for (size_t i = 0; i + 1 < stroke.Path.size(); ++i) {
            const Vec from = stroke.Path[i], to = stroke.Path[i + 1];
            const Vec across = Turned(Unit({to.x - from.x, to.y - from.y, 0}), 90);
            const int steps = std::max(1, int(Length(to - from) * 3));
            for (int step = 0; step <= steps; ++step) {
                const float share = float(step) / float(steps);
                const Vec point = Mix(from, to, share);
                const float thick = Mix(stroke.Thick, stroke.ThickEnd, (float(i) + share) / parts);
                if (thick < 3) { // a band: its lower edge lies in the shade
                    const int size = std::max(1, int(std::lround(thick)));
                    for (int below = 0; below < size; ++below)
                        dot(point.x, point.y + thick * 0.5f - 0.5f - float(below), point.z,
                            brightest - 1 - (below > 0) + (to.y > from.y));
                    continue;
                }
                // A cloth: it falls in folds, the side towards the light is the brighter one.
                for (float aside = -0.5f; aside <= 0.5f; aside += 0.4f / thick) {
                    const Vec at = point + across * (aside * thick);
                    const float fold = std::sin(aside * 9) - across.x * aside * 2 - 0.4f;
                    dot(at.x, at.y, point.z, brightest - 1 + (fold > 0.5f) - (fold < -0.4f) - (fold < -1.1f));
                }
            }
        }
    }
}

}
