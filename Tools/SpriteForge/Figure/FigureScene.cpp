/*
 * Gathers the forms, maps, creases and ribbons of one frame and draws them into a canvas of cells.
 * Add and AddTrail hang a skin's parts on placed bones and append them to lists; Draw measures
 * those lists, sizes the canvas and runs four passes over it. Their order matters, because the
 * later passes test the depth or group that earlier ones left in a cell. Maps and ribbons are
 * scaled by Zoom when they are added, forms and creases when they are drawn, so Zoom must not
 * change in between.
 */
#include "FigureScene.h"

#include <algorithm>

namespace Figure {

namespace {

constexpr int Margin = 4;     // clear cells around the forms, room for fur and the outline
constexpr int TurnStep = 15;  // degrees: heads turn in steps, or their pixels would change in every frame
constexpr int LeastTurn = 20; // degrees: a smaller turn would only spoil a small face
constexpr int LeastLean = 3, MostLean = 35;
// Each layer owns 64 group numbers, which keeps equal parts of two layers apart: group 2 becomes
// 66 in layer 1, where ribbons get 115 and trails 124. A solid's own group must stay below 64.
constexpr int RibbonGroup = 51, TrailGroup = 60, GroupsInLayer = 64;
constexpr char WholeFace[] = "whole"; // a pose with this face shows only maps: those whose face begins with this word

// Returns whether the pose shows this drawing. Each bone shows the drawing for the pose's face, or else its plain one.
template <typename Drawing> bool FitsFace(const Drawing& drawing, const std::vector<const Drawing*>& rivals, const Pose& pose)
{
    if (!drawing.Face.empty())
        return pose.Shows(drawing.Face);
    // A plain drawing gives way to a drawing of the same bone whose face the pose shows. Drawings
    // with faces do not compete: if the pose shows two of them, both appear.
    return std::none_of(rivals.begin(), rivals.end(),
        [&](const Drawing* other) { return other->Bone == drawing.Bone && !other->Face.empty() && pose.Shows(other->Face); });
}

// Returns whether no other map of the same bone and face was drawn for a size nearer to the picture's.
bool FitsZoom(const PixelMap& map, const std::vector<PixelMap>& maps, float zoom)
{
    // The factor between the two sizes, 1 or more either way. At Zoom 2 a map of size 3 is off by
    // 1.5 and beats one of size 1, off by 2. Sizes 1 and 4 tie, and then both fit.
    const auto off = [&](const PixelMap& each) { return std::max(zoom / each.Size, each.Size / zoom); };
    return std::none_of(maps.begin(), maps.end(), [&](const PixelMap& other) {
        return other.Bone == map.Bone && other.Face == map.Face && other.Decal == map.Decal && off(other) < off(map);
    });
}

}

void Scene::Place(const Solid& solid, const Skin& skin, const std::vector<Bone>& bones, const Wear& wear)
{
    const Bone& bone = bones[solid.Bone];
    // Groups 0 to 4 are the trunk and the limbs and index Grow directly; solids of higher groups
    // are not thickened.
    const float grow = solid.Group <= Limbs ? wear.Grow[solid.Group] : 0;
    Form form;
    form.Shape = solid.Form;
    form.Taper = solid.Taper;
    form.Round = solid.Round;
    form.Blend = solid.Blend;
    form.Shade = solid.Shade;
    form.Material = solid.Material + wear.FirstMaterial;
    form.Group = solid.Group + wear.Layer * GroupsInLayer;
    form.Layer = wear.Layer;
    form.Cut = solid.Cut;
    form.Paint = solid.Paint;
    form.Over = solid.Over < 0 ? -1 : solid.Over + wear.FirstMaterial;
    form.Finish = solid.Finish != Surface::Plain ? solid.Finish : skin.Materials[solid.Material].Finish;
    form.Bone = solid.Bone;
    form.Anchor = bone.Origin;
    form.Turn = bone.Turn;
    if (solid.Form != Solid::Cone) {
        if (solid.Angle != 0) {
            const Axes own = Axes().Turn(solid.Angle);
            form.Turn = {bone.Turn.Out(own.X), bone.Turn.Out(own.Y), bone.Turn.Z};
        }
        // The offset is scaled in the bone's own axes, before it is turned out. A Stretch of 1.44
        // with a Swell of 1 makes it 1.44 times as long and 0.83 times as wide and deep, so the
        // volume stays the same.
        form.From = bone.At(solid.At * bone.Scale());
        form.Size = solid.Size * bone.Scale() + Vec{grow, grow, grow};
        form.Enclose();
        forms.push_back(form);
        return;
    }
    // A cone with n radii becomes n - 1 forms; a single radius gives one form of even thickness.
    // Radii must not be empty, and unless Other is set, Bulge needs an entry for each knot from 0
    // to segments.
    const int segments = std::max(1, int(solid.Radii.size()) - 1);
    for (int i = 0; i < segments; ++i) {
        // With Other set, the cone runs between the same local spot on two bones. Otherwise it
        // follows its own bone: From 0, To 1 and a Length of 7 put three knots at 0, 3.5 and 7.
        const auto point = [&](int knot) {
            if (solid.Other >= 0)
                return Mix(bone.At(solid.At * bone.Scale()), bones[solid.Other].At(solid.At * bones[solid.Other].Scale()),
                    float(knot) / float(segments));
            const float along = Mix(solid.From, solid.To, float(knot) / float(segments)) * bone.Length;
            return bone.At((solid.At + Vec{solid.Bulge[knot], 0, 0}) * bone.Scale() + Vec{0, along, 0});
        };
        form.From = point(i);
        form.To = point(i + 1);
        form.RadiusFrom = solid.Radii[i] * bone.Scale().x + grow;
        form.RadiusTo = solid.Radii[std::min(size_t(i) + 1, solid.Radii.size() - 1)] * bone.Scale().x + grow;
        if (i > 0)
            form.Blend = 0.2f; // the parts of one cone meet anyway
        form.Enclose();
        forms.push_back(form);
    }
}

void Scene::Place(PixelMap map, Vec middle, float depth, int group, const Wear& wear)
{
    // Negative materials are marks, such as -1 for no ink, and must keep their values. The map
    // came by value, so the skin's own one is not renumbered.
    for (PixelMap::Ink& ink : map.Inks)
        if (ink.Material >= 0)
            ink.Material += wear.FirstMaterial;
    // Finds the top left corner, with y up. A middle of (10, 20) at Zoom 2 and a centre of (3, 4)
    // give x = 17 and y = 44. Rounding keeps the map on whole pixels.
    const int x = int(std::lround(middle.x * Zoom - map.CentreX)), y = int(std::lround(middle.y * Zoom + map.CentreY));
    stamps.push_back({std::move(map), x, y, middle.z + depth, group + wear.Layer * GroupsInLayer, wear.Layer});
}

void Scene::Add(
    const Skin& skin, const std::vector<Bone>& bones, const Pose& pose, const Wear& wear, const std::vector<RibbonPath>& ribbons)
{
    if (pose.Shows(WholeFace)) {
        AddMaps(skin, bones, pose, wear);
        return;
    }
    // Solids and ribbons whose face fits join the plain ones. They do not replace them, as maps
    // and extremities do through FitsFace.
    const auto shows = [&](const auto& part) { return Shows(skin, part.Bone) && (part.Face.empty() || pose.Shows(part.Face)); };
    for (const Solid& solid : skin.Solids)
        if (shows(solid))
            Place(solid, skin, bones, wear);
    AddCreases(bones, wear);
    AddMaps(skin, bones, pose, wear);
    AddExtremities(skin, bones, pose, wear);
    for (size_t i = 0; i < skin.Ribbons.size() && i < ribbons.size(); ++i) {
        const Ribbon& ribbon = skin.Ribbons[i];
        if (!shows(ribbon))
            continue;
        RibbonPath path = ribbons[i];
        // z stays in the figure's units, because DrawStrokes compares it with the depth of the
        // cells.
        for (Vec& point : path)
            point = point * Vec{Zoom, Zoom, 1};
        strokes.push_back({path, ribbon.Thick * Zoom, ribbon.ThickEnd * Zoom, ribbon.Material + wear.FirstMaterial, wear.Layer});
    }
}

void Scene::AddMaps(const Skin& skin, const std::vector<Bone>& bones, const Pose& pose, const Wear& wear)
{
    std::vector<const PixelMap*> maps, decals;
    for (const PixelMap& map : skin.Maps)
        if (Shows(skin, map.Bone) && FitsZoom(map, skin.Maps, Zoom) && map.Face.starts_with(WholeFace) == pose.Shows(WholeFace))
            (map.Decal ? decals : maps).push_back(&map);
    // Decals and maps are rivals only among themselves, so a decal with a face does not hide a
    // plain map. Decals are added first and DrawStamps keeps that order: they must find the group
    // of the part below before this skin's maps replace it.
    for (const auto& rivals : {decals, maps})
        for (const PixelMap* map : rivals) {
            const Bone& bone = bones[map->Bone];
            // Takes the direction from the bone's axis to the decal, without the part along the
            // bone. Below 0.2 it points more than about 78 degrees away from the viewer.
            const bool isTurnedAway = map->Decal && Unit(bone.Turn.Out({map->At.x, 0, map->At.z})).z < 0.2f;
            if (isTurnedAway || !FitsFace(*map, rivals, pose))
                continue;
            if (!map->Pattern.empty()) {
                Place(map->Tailored(skin.Body, bones, Zoom), bone.Origin, map->Depth, map->Group, wear);
                continue;
            }
            // A hanging limb has its Y axis pointing down, which would count as 180 degrees and
            // put its decals upside down. Flipping the axis makes straight down count as 0.
            const float upright = map->Decal && bone.Turn.Y.y < 0 && map->Bone > HeadBone ? -1 : 1; // arms and legs hang
            const float angle = map->Upright ? 0 : std::atan2(-bone.Turn.Y.x * upright, bone.Turn.Y.y * upright) / Degrees;
            const float step = map->Decal ? 90 : TurnStep;
            // At Zoom 1 an angle of 17 is dropped and 40 becomes 45; at Zoom 2 the 17 counts as
            // 34, passes the limit and becomes 15. Decals snap to quarter turns.
            const float turn = std::abs(angle) * Zoom < LeastTurn ? 0 : std::round(angle / step) * step;
            const float scale = Zoom / map->Size;
            if (map->Leans && std::abs(angle) >= LeastLean && std::abs(angle) <= MostLean) {
                Place(map->Leaning(angle).Turned(0, scale), bone.At(map->At), map->Depth, map->Group, wear);
                continue;
            }
            const bool mirrored = pose.Shows("left") && map->Bone == HeadBone;
            const bool nods = map->Bone == HeadBone && Zoom == 1 && std::abs(pose.Nod) >= 1; // larger faces can be turned
            const PixelMap nodding = nods ? map->Nodding(pose.Nod) : *map;
            // Nodding and mirroring come before the turn, while the map is still upright. Decals
            // grow by whole factors of at least 1: Zoom 3 with a Size of 2 gives 1.5, rounded to
            // 2.
            Place((mirrored ? nodding.Mirrored() : nodding).Turned(turn, map->Decal ? std::max(1.f, std::round(scale)) : scale),
                bone.At(map->Decal ? map->At * bone.Scale() : map->At), map->Depth, map->Group, wear);
        }
}

void Scene::AddExtremities(const Skin& skin, const std::vector<Bone>& bones, const Pose& pose, const Wear& wear)
{
    std::vector<const Extremity*> all;
    for (const Extremity& extremity : skin.Extremities)
        all.push_back(&extremity);
    for (const Extremity& extremity : skin.Extremities) {
        if (!Shows(skin, extremity.Bone) || !FitsFace(extremity, all, pose))
            continue;
        const Bone& bone = bones[extremity.Bone];
        // Brings the picture forward, so that it covers the end of its own limb in the depth test
        // of DrawStamps. A Width of 4 and a Swell of 1.5 give 2.7, or 1.5 for a foot.
        const float depth = extremity.Width * bone.Swell * (extremity.IsFoot ? 0.25f : 0.45f);
        Place(extremity.Seen(bone.Turn, bone.Swell * Zoom), bone.At(extremity.At * bone.Swell), depth, extremity.Group, wear);
    }
}

// Adds a crease to the inside of each bent elbow and knee.
void Scene::AddCreases(const std::vector<Bone>& bones, const Wear& wear)
{
    // For two unit directions at an angle a this is 2 sin(a / 2), so 0.75 means a bend of about 44
    // degrees. Depth is left out: a limb bent towards the viewer gets no crease.
    constexpr float Bent = 0.75f; // the least difference between the directions of the two bones
    for (int limb = 0; limb < Limbs; ++limb) {
        const int first = FirstArm + limb * BonesInLimb;
        const Bone &upper = bones[first], &lower = bones[first + 1];
        const Vec inwards = (lower.Turn.Y - upper.Turn.Y) * Vec{1, 1, 0};
        if (Length(inwards) > Bent)
            creases.push_back({lower.Origin + Unit(inwards) * (lower.Length * 0.14f),
                lower.Origin + Unit(inwards) * (lower.Length * 0.55f), 1 + limb + wear.Layer * GroupsInLayer});
    }
}

void Scene::AddTrail(const Skin& skin, const std::vector<Bone>& bones, int part, float age, const Wear& wear)
{
    for (const Solid& solid : skin.Solids) {
        if (solid.Bone != part || !solid.Face.empty())
            continue;
        // One cone can add several forms, so everything from this index on belongs to the solid
        // just placed.
        const size_t first = forms.size();
        Place(solid, skin, bones, wear);
        for (size_t i = first; i < forms.size(); ++i) {
            Form& form = forms[i];
            // Falls from 1 at age 0 to 0.2 at age 1. Age must stay below 1.25, where nothing would
            // be left.
            const float thin = 1 - 0.8f * age;
            form.RadiusFrom *= thin;
            form.RadiusTo *= thin;
            form.Size = form.Size * thin;
            form.Group = TrailGroup + wear.Layer * GroupsInLayer;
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
    // The limits start inside out, so left stays greater than right if nothing is included, and
    // Draw returns an empty canvas.
    float left = 1e9f, right = -1e9f, bottom = 1e9f, top = -1e9f;
    const auto include = [&](float x, float y, float reach) {
        left = std::min(left, x - reach);
        right = std::max(right, x + reach);
        bottom = std::min(bottom, y - reach);
        top = std::max(top, y + reach);
    };
    for (const Form& form : forms)
        if (!form.Paint)
            include(form.Middle.x * Zoom, form.Middle.y * Zoom, form.Reach * Zoom);
    for (const Stamp& stamp : stamps) {
        include(float(stamp.X), float(stamp.Y), 0);
        include(float(stamp.X + stamp.Map.Width), float(stamp.Y - stamp.Map.Height), 0);
    }
    for (const Stroke& stroke : strokes)
        for (Vec point : stroke.Path)
            include(point.x, point.y, std::max(stroke.Thick, stroke.ThickEnd) / 2);

    for (Vec point : room)
        include(point.x * Zoom, point.y * Zoom, 1);

    Canvas canvas;
    if (left > right)
        return canvas;
    // Limits of -10.3 and 12.1 give a Left of -15 and a Width of 32: both are rounded outwards,
    // then the margin is added.
    canvas.Left = int(std::floor(left)) - Margin;
    canvas.Top = int(std::ceil(top)) + Margin;
    canvas.Width = int(std::ceil(right)) + Margin - canvas.Left;
    canvas.Height = canvas.Top - int(std::floor(bottom)) + Margin;
    canvas.Cells.resize(size_t(canvas.Width) * canvas.Height);
    DrawForms(canvas);
    DrawCreases(canvas);
    DrawStamps(canvas);
    DrawStrokes(canvas, materials);
    return canvas;
}

// Returns whether a map or ribbon of the wanted layer is near: these have no forms that Field would find.
bool Scene::IsNearStamp(float x, float y) const
{
    for (const Stamp& stamp : stamps)
        if (stamp.Layer == Wanted && x > stamp.X - 2 && x < stamp.X + stamp.Map.Width + 2 && y < stamp.Y + 2
            && y > stamp.Y - stamp.Map.Height - 2)
            return true;
    // Measures only to the points of the path, not to the lines between them; the reach of 4 units
    // helps to bridge the gaps.
    for (const Stroke& stroke : strokes)
        for (Vec point : stroke.Path)
            if (stroke.Layer == Wanted
                && std::hypot(point.x - x, point.y - y) < 4 * Zoom + std::max(stroke.Thick, stroke.ThickEnd) / 2)
                return true;
    return false;
}

void Scene::DrawForms(Canvas& canvas) const
{
    Field field(forms, Wanted);
    for (int row = 0; row < canvas.Height; ++row)
        for (int column = 0; column < canvas.Width; ++column) {
            // Looks through the middle of the cell. Row 0 lies just below Top, as rows run down
            // while y runs up.
            const float x = canvas.Left + column + 0.5f, y = canvas.Top - row - 0.5f;
            const Field::Sight sight = field.LookThrough(x / Zoom, y / Zoom, 1 / Zoom, Wanted != 0 && IsNearStamp(x, y));
            if (!sight.Front)
                continue;
            Cell& cell = canvas.At(column, row);
            cell.Material = sight.Front->Material;
            cell.Group = sight.Front->Group;
            cell.Layer = sight.Front->Layer;
            cell.Light = sight.Light;
            cell.Depth = sight.Depth;
            cell.Bone = sight.Front->Bone;
            Roughen(cell, *sight.Front, {x / Zoom, y / Zoom, sight.Depth}, Zoom);
        }
}

void Scene::DrawCreases(Canvas& canvas) const
{
    for (const Crease& crease : creases) {
        const Vec line = (crease.To - crease.From) * Zoom;
        // One step more than the pixels along the longer axis leaves no gaps, and is at least 1,
        // so the share below never divides by 0.
        const int steps = int(std::max(std::abs(line.x), std::abs(line.y))) + 1;
        for (int step = 0; step <= steps; ++step) {
            const Vec point = Mix(crease.From, crease.To, float(step) / float(steps)) * Zoom;
            const int column = int(std::floor(point.x)) - canvas.Left, row = canvas.Top - 1 - int(std::floor(point.y));
            // Outside the canvas Get returns a clear cell of group -1, which no crease has, so At
            // is reached only with a valid place. The accent is set, not added, as several steps
            // can hit one cell.
            if (canvas.Get(column, row).Group == crease.Group)
                canvas.At(column, row).Accent = step * 2 < steps ? -1 : -2;
        }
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
                const bool isTailored = !stamp.Map.Pattern.empty();
                // Over forms, a tailored map ignores depth and yields only to the near arm, whose
                // group is 2 in layer 0 alone. Over cells drawn by hand, and for other maps, the
                // nearer one wins, and a tie goes to the stamp.
                const bool isBehind = isTailored && !cell.Fixed ? cell.Group == Cell::NearArm
                                                                : cell.Material != Cell::Clear && cell.Depth > stamp.Depth;
                if (stamp.Map.Decal ? cell.Group != stamp.Group : isBehind)
                    continue;
                // Such ink keeps the material below and only shifts its tone. Other ink replaces
                // the whole cell, but a decal hands on the old depth, since it lies on that
                // surface.
                if (ink.Material == PixelMap::Ink::Below)
                    cell.Accent = ink.Tone;
                else
                    cell = Cell::ByHand(
                        ink.Material, ink.Tone, stamp.Map.Decal ? cell.Depth : stamp.Depth, stamp.Group, stamp.Layer);
                cell.Tailored = isTailored;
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
                cell = Cell::ByHand(
                    stroke.Material, std::clamp(tone, 0, brightest), z, RibbonGroup + stroke.Layer * GroupsInLayer, stroke.Layer);
        };
        // Is 0 for a path of one point, but then the loop does not run and nothing is divided by
        // it.
        const float parts = float(stroke.Path.size() - 1);
        for (size_t i = 0; i + 1 < stroke.Path.size(); ++i) {
            const Vec from = stroke.Path[i], to = stroke.Path[i + 1];
            const Vec across = Turned(Unit({to.x - from.x, to.y - from.y, 0}), 90);
            const int steps = std::max(1, int(Length(to - from) * 3));
            for (int step = 0; step <= steps; ++step) {
                const float share = float(step) / float(steps);
                const Vec point = Mix(from, to, share);
                // The thickness changes evenly over the number of segments, whatever their
                // lengths. Halfway along the second of two segments the share is 1.5 / 2, so 4
                // tapering to 2 has reached 2.5.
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
                    // The sine makes about one and a half waves across the cloth, and across.x
                    // tips the light to one side. Tones run from the brightest to three below it:
                    // with across.x at 0, an aside of 0.17 gives 0.6 and the brightest, -0.17
                    // gives -1.4 and the darkest.
                    const float fold = std::sin(aside * 9) - across.x * aside * 2 - 0.4f;
                    dot(at.x, at.y, point.z, brightest - 1 + (fold > 0.5f) - (fold < -0.4f) - (fold < -1.1f));
                }
            }
        }
    }
}

}
