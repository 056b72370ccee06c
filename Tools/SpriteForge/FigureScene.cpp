/*
 * Builds a figure from solids, pixel maps and ribbons on bones and renders it into a canvas. Add
 * and AddTrail collect forms, stamps and strokes; Draw finds the box around them and paints them
 * in that order. Forms are found by marching along z through a distance field, while stamps and
 * strokes are written cell by cell and compare depths with what is there. X runs right, y up and z
 * towards the viewer, but canvas rows run down. Materials and groups are shifted by wear, so
 * several skins can share one scene.
 */
#include "FigureScene.h"

#include <algorithm>
#include <array>

namespace Figure {

namespace {

    constexpr int Samples = 3; // a side: up to nine looks at every pixel
    constexpr int Corners = 4; // where these agree, no further look is taken
    // Indices into the 3 by 3 grid, row by row. The four corners must come first, since the early
    // stop in DrawForms compares just the first four looks; then come the middle and the edges.
    constexpr int Order[Samples * Samples] = {0, 2, 6, 8, 4, 1, 3, 5, 7};
    constexpr int Margin = 3; // clear cells around the forms, room for the outline
    const Vec Light = Unit({-0.55f, 0.8f, 0.55f}); // from the upper left, a little from the front
    constexpr float FarShade = 0.3f; // what stands behind the hips lies in the shade
    constexpr int TurnStep = 15; // degrees: heads turn in steps, or their pixels swim

    // The smaller value, lowered where both are close, which rounds the seam between two solids.
    // With softness 2, the values 1 and 1 give 0.5, and 1 and 2 give 0.875; from a difference of 2
    // on it is the plain minimum. Softness 0 has no effect, and the 0.01 keeps the division
    // defined.
    float SmoothMin(float a, float b, float softness)
    {
        const float overlap = std::max(softness - std::abs(a - b), 0.f) / std::max(softness, 0.01f);
        return std::min(a, b) - overlap * overlap * softness * 0.25f;
    }

}

// Signed distance from the point to the surface, negative inside. For balls and drums it is an
// estimate, good near the surface, so whoever marches by it should not trust the full length.
float Scene::Form::Distance(Vec point) const
{
    if (Shape == Solid::Cone) {
        const Vec line = To - From, away = point - From;
        // T is the share along the axis of the closest point, and the radius is mixed by it. If
        // both ends coincide, the floor of 1e-4 prevents a division by zero, t is 0 and the cone
        // becomes a ball of RadiusFrom.
        const float t = std::clamp(Dot(away, line) / std::max(Dot(line, line), 1e-4f), 0.f, 1.f);
        return Length(away - line * t) - Mix(RadiusFrom, RadiusTo, t);
    }
    const Vec p = Turn.In(point - From);
    if (Shape == Solid::Ball) {
        // For a ball of size 2 and a point 3 from the middle, near is 1.5 and slope 0.75, so the
        // distance is 1.5 * 0.5 / 0.75 = 1. At the very middle slope is zero, and the shortest
        // half axis is taken instead.
        const float near = Length(p / Size), slope = Length(p / (Size * Size));
        return slope < 1e-4f ? -std::min({Size.x, Size.y, Size.z}) : near * (near - 1) / slope;
    }
    if (Shape == Solid::Box) {
        // Size holds half the edge lengths with the rounding included: the box is shrunk by Round
        // and the result lowered by it again. With Size.x 3 and Round 1, a point at x 5 beside the
        // face gives q.x 3 and distance 2.
        const Vec q{std::abs(p.x) - Size.x + Round, std::abs(p.y) - Size.y + Round, std::abs(p.z) - Size.z + Round};
        const Vec outside{std::max(q.x, 0.f), std::max(q.y, 0.f), std::max(q.z, 0.f)};
        return Length(outside) + std::min(std::max({q.x, q.y, q.z}), 0.f) - Round;
    }
    // A drum: an elliptic column whose upper end may be wider or narrower.
    const float height = std::clamp(p.y / Size.y * 0.5f + 0.5f, 0.f, 1.f);
    // The lower end keeps its full width, the upper one is scaled by Taper. The floor of 0.3 below
    // keeps the divisions defined when Taper is 0.
    const float wide = Mix(1.f, Taper, height);
    const float a = std::max(Size.x * wide, 0.3f), c = std::max(Size.z * wide, 0.3f);
    const float near = std::hypot(p.x / a, p.z / c), slope = std::hypot(p.x / (a * a), p.z / (c * c));
    // The distances to the wall and to the end caps are joined as for the box: outside by the
    // length of both, inside by the one nearer to the surface.
    const float aside = (slope < 1e-4f ? -std::min(a, c) : near * (near - 1) / slope) + Round;
    const float above = std::abs(p.y) - Size.y + Round;
    return std::hypot(std::max(aside, 0.f), std::max(above, 0.f)) + std::min(std::max(aside, above), 0.f) - Round;
}

// Sets the ball around the form by which Measure and DrawForms skip it. It must run again after
// each change of ends, radii, size or taper, or parts of the form may be left out of the picture.
void Scene::Form::Enclose()
{
    if (Shape == Solid::Cone) {
        Middle = Mix(From, To, 0.5f);
        Reach = Length(To - From) * 0.5f + std::max(RadiusFrom, RadiusTo);
    } else {
        Middle = From;
        const float wide = std::max(1.f, Taper);
        // Boxes and drums need half their diagonal, taken at the wider end; a Taper below 1 must
        // not shrink it, as the lower end stays at full width.
        Reach = Shape == Solid::Ball ? std::max({Size.x, Size.y, Size.z}) : Length(Size * Vec{wide, 1, wide});
    }
}

// Turns one solid into forms in world space. Balls, boxes and drums give one form each, a cone
// gives one for every pair of neighbouring radii, so callers cannot count on a single new entry.
void Scene::Place(std::vector<Form>& forms, const Solid& solid, const Bone& bone, const Wear& wear)
{
    // Only the first five groups can grow; the check also keeps the index within those five
    // entries.
    const float grow = solid.Group < 5 ? wear.Grow[solid.Group] : 0;
    Form form;
    form.Shape = solid.Form;
    form.Taper = solid.Taper;
    form.Round = solid.Round;
    form.Blend = solid.Blend;
    form.Shade = solid.Shade;
    form.Material = solid.Material + wear.FirstMaterial;
    // The factor 64 keeps the groups of different layers apart, so a skin never melts into what is
    // worn over it. Within a layer 50, 51 and 60 are taken by stamps, strokes and trails.
    form.Group = solid.Group + wear.Layer * 64;
    form.Layer = wear.Layer;
    form.Cut = solid.Cut;
    if (solid.Form != Solid::Cone) {
        form.Turn = bone.Turn;
        if (solid.Angle != 0) {
            // The solid's own angle turns it in the plane of the bone's X and Y, so the Z axis
            // stays that of the bone.
            const Axes own = Axes().Turn(solid.Angle);
            form.Turn = {bone.Turn.Out(own.X), bone.Turn.Out(own.Y), bone.Turn.Z};
        }
        form.From = bone.At(solid.At * bone.Swell);
        form.Size = solid.Size * bone.Swell + Vec{grow, grow, grow};
        form.Enclose();
        forms.push_back(form);
        return;
    }
    // Three radii make two segments. A single radius still makes one, with the same radius at both
    // ends, thanks to the clamped index below. An empty list is not allowed for a cone.
    const int segments = std::max(1, int(solid.Radii.size()) - 1);
    for (int i = 0; i < segments; ++i) {
        const auto point = [&](int knot) {
            // Knots are spread evenly between From and To, which are shares of the bone's length:
            // from 0 to 1 on a bone of length 10, three radii sit at 0, 5 and 10. Neighbouring
            // segments share a knot and its radius, so no gap opens.
            const float along = Mix(solid.From, solid.To, float(knot) / float(segments)) * bone.Length;
            return bone.At(solid.At + Vec{0, along, 0});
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

// Adds one skin in one pose to the scene, on top of what is already there. Bones must have an
// entry for each bone number the skin uses, and ribbons are matched to the skin's ribbons by
// position; surplus ones on either side are ignored.
void Scene::Add(const Skin& skin, const std::vector<Bone>& bones, const Pose& pose, const Wear& wear, const std::vector<RibbonPath>& ribbons)
{
    const auto shows = [&](const std::string& face) { return face.empty() || pose.Shows(face); };
    for (const Solid& solid : skin.Solids)
        if (shows(solid.Face))
            Place(forms, solid, bones[solid.Bone], wear);

    // Of the maps on a bone the one for this face is shown, else the plain one.
    const bool mirrored = pose.Shows("left");
    for (const PixelMap& map : skin.Maps) {
        const bool own = !map.Face.empty() && pose.Shows(map.Face);
        // A plain map gives way as soon as one map with a matching face sits on the same bone. If
        // two such maps match, both are placed.
        const bool replaced = map.Face.empty() && std::any_of(skin.Maps.begin(), skin.Maps.end(), [&](const PixelMap& other) {
            return other.Bone == map.Bone && !other.Face.empty() && pose.Shows(other.Face);
        });
        if (!own && (!map.Face.empty() || replaced))
            continue;
        const Bone& bone = bones[map.Bone];
        // The turn of the bone's Y axis away from upright, counted anticlockwise: a bone pointing
        // left gives 90.
        const float angle = map.Upright ? 0 : std::atan2(-bone.Turn.Y.x, bone.Turn.Y.y) / Degrees;
        Stamp stamp;
        // 22 degrees become 15 and 23 become 30. The mirror flag is set for bone 2 alone, and only
        // while the pose shows "left".
        stamp.Map = map.Turned(std::round(angle / TurnStep) * TurnStep, mirrored && map.Bone == 2);
        const Vec middle = bone.At(map.At);
        // X and Y mark the upper left corner of the map. As y runs up in the scene, the centre's
        // distance from the top is added.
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

// Places the solids of one part once more as a fading copy. Age thins and pushes it back: at 0 it
// has full size and lies 1.5 behind, at 1 it has a fifth of the size and lies 2.5 behind.
void Scene::AddTrail(const Skin& skin, const std::vector<Bone>& bones, int part, float age, const Wear& wear)
{
    for (const Solid& solid : skin.Solids) {
        if (solid.Bone != part)
            continue;
        // A cone may add several forms, so everything from this index on belongs to the solid just
        // placed.
        const size_t first = forms.size();
        Place(forms, solid, bones[solid.Bone], wear);
        for (size_t i = first; i < forms.size(); ++i) {
            Form& form = forms[i];
            const float thin = 1 - 0.8f * age;
            form.RadiusFrom *= thin;
            form.RadiusTo *= thin;
            form.Size = form.Size * thin;
            // All trails of a layer share one group, so that copies of different age melt into one
            // streak.
            form.Group = 60 + wear.Layer * 64;
            form.Blend = 2;
            form.Shade = 0.25f;
            form.From.z -= 1.5f + age; // behind the part that it follows
            form.To.z -= 1.5f + age;
            // Place enclosed the form at its old size and position.
            form.Enclose();
        }
    }
}

// Solids of one group melt into each other; the nearest group wins. Forms come sorted by group, cuts last.
Scene::Near Scene::Measure(const std::vector<const Form*>& forms, Vec point)
{
    // Best is the nearest finished group, current the one being gathered. The list must be sorted,
    // since a group that came back later would start anew instead of melting with its first part.
    Near best, current;
    float nearest = 1e9f;
    int group = -1;
    const auto settle = [&] {
        if (current.Distance < best.Distance)
            best = current;
    };
    for (const Form* form : forms) {
        // Whoever is farther than the nearest so far cannot matter.
        const Vec away = point - form->Middle;
        // Blend is added because a form within that range can still pull the surface towards
        // itself. Negative distances count as 0, or a point inside one form would shrink the
        // limit.
        const float limit = form->Reach + form->Blend + std::max(std::min(best.Distance, current.Distance), 0.f);
        if (Dot(away, away) > limit * limit)
            continue;
        const float distance = form->Distance(point);
        if (form->Group != group) {
            settle();
            group = form->Group;
            // A group can begin with a cut when its solids were skipped or are not in the list. It
            // then starts infinitely far away, so that a cut alone is never seen.
            current = {form->Cut ? 1e9f : distance, form};
            nearest = distance;
            continue;
        }
        if (form->Cut) {
            // Takes the cut out of the group: at -1 inside the solid and 0.5 deep inside the cut,
            // the result is 0.5, which is outside. A solid melted in afterwards would close the
            // hole again, hence cuts last.
            current.Distance = std::max(current.Distance, -distance);
            continue;
        }
        // The solid that is closest by its own distance, before melting, lends its material and
        // shade to the point.
        if (distance < nearest) {
            nearest = distance;
            current.Solid = form;
        }
        current.Distance = SmoothMin(current.Distance, distance, form->Blend);
    }
    settle();
    return best;
}

// Renders the scene into a canvas just large enough for its content. Points in room only widen the
// box; nothing is drawn for them here.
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
    // Still inverted, so nothing was included: the canvas stays empty.
    if (left > right)
        return canvas;
    // With left -4.2 and right 6.3, Left is -5 - 3 = -8 and Width is 7 + 3 + 8 = 18. Top is the
    // upper edge of row 0.
    canvas.Left = int(std::floor(left)) - Margin;
    canvas.Top = int(std::ceil(top)) + Margin;
    canvas.Width = int(std::ceil(right)) + Margin - canvas.Left;
    canvas.Height = canvas.Top - int(std::floor(bottom)) + Margin;
    canvas.Cells.resize(size_t(canvas.Width) * canvas.Height);
    // Forms overwrite their cells without comparing depths, so they must come before stamps and
    // strokes.
    DrawForms(canvas);
    DrawStamps(canvas);
    DrawStrokes(canvas, materials);
    return canvas;
}

// Of a worn map or ribbon; these have no forms of their own.
bool Scene::IsNearStamp(float x, float y) const
{
    for (const Stamp& stamp : stamps)
        if (stamp.Layer == Wanted && x > stamp.X - 2 && x < stamp.X + stamp.Map.Width + 2 && y < stamp.Y + 2 && y > stamp.Y - stamp.Map.Height - 2)
            return true;
    for (const Stroke& stroke : strokes)
        for (Vec point : stroke.Path)
            if (stroke.Layer == Wanted && std::hypot(point.x - x, point.y - y) < 5)
                return true;
    return false;
}

// Looks into the scene through every pixel, up to nine times, marching from front to back. The
// pixel gets the material and group that most looks agree on, with their mean light and depth.
void Scene::DrawForms(Canvas& canvas) const
{
    std::vector<const Form*> sorted;
    for (const Form& form : forms)
        sorted.push_back(&form);
    // The order Measure relies on. It is stable because melting depends on the sequence, so equal
    // forms stay as they were added.
    std::stable_sort(sorted.begin(), sorted.end(), [](const Form* a, const Form* b) {
        return a->Group != b->Group ? a->Group < b->Group : a->Cut < b->Cut;
    });

    struct Look {
        const Form* Solid;
        float Light, Depth;
    };
    std::vector<const Form*> close;
    for (int row = 0; row < canvas.Height; ++row)
        for (int column = 0; column < canvas.Width; ++column) {
            const float middleX = canvas.Left + column + 0.5f, middleY = canvas.Top - row - 0.5f;
            close.clear();
            float front = -1e9f, back = 1e9f;
            // Wanted 0 draws everything. Otherwise pixels away from that layer are skipped, but
            // near it all layers are still measured, so that they hide and shade each other
            // correctly.
            bool covered = false, wanted = Wanted == 0 || IsNearStamp(middleX, middleY);
            for (const Form* form : sorted) {
                const float dx = form->Middle.x - middleX, dy = form->Middle.y - middleY;
                const float apart = dx * dx + dy * dy;
                // The ring of 4 gathers forms that this pixel may not hit but that melt into the
                // surface or shade it. Covered uses a tighter ring of 1, which decides whether
                // marching is worth it.
                if (apart > (form->Reach + 4) * (form->Reach + 4))
                    continue;
                close.push_back(form);
                covered |= apart < (form->Reach + 1) * (form->Reach + 1);
                wanted |= form->Layer == Wanted && apart < (form->Reach + 3) * (form->Reach + 3);
                front = std::max(front, form->Middle.z + form->Reach);
                back = std::min(back, form->Middle.z - form->Reach);
            }
            if (!covered || !wanted)
                continue;

            std::array<Look, Samples * Samples> looks;
            int hits = 0, taken = 0;
            float start = front;
            for (int sample : Order) {
                // If all four corners miss, or all hit the same colour, the rest is spared. The
                // look counted here was not taken, so it is subtracted again, or it would weigh in
                // the test for half coverage.
                if (taken++ == Corners) {
                    const auto same = [&](const Look& look) {
                        return look.Solid->Material == looks[0].Solid->Material && look.Solid->Group == looks[0].Solid->Group;
                    };
                    if (hits == 0 || (hits == Corners && std::all_of(looks.begin(), looks.begin() + Corners, same))) {
                        --taken;
                        break;
                    }
                }
                Vec point{middleX + (float(sample % Samples) - 1) / Samples, middleY + (float(sample / Samples) - 1) / Samples, start};
                Near near;
                for (int step = 0; step < 40 && point.z > back; ++step) {
                    near = Measure(close, point);
                    if (near.Distance < 0.06f)
                        break;
                    // Steps stay a tenth short, since the distance is partly an estimate and could
                    // overshoot a thin form. The least step of 0.05 keeps the march from stalling
                    // near a surface.
                    point.z -= std::max(near.Distance * 0.9f, 0.05f);
                }
                if (near.Distance >= 0.06f) {
                    start = front;
                    continue;
                }
                start = std::min(front, point.z + 3); // the next look finds much the same
                const float e = 0.15f;
                const Vec k[4] = {{1, -1, -1}, {-1, -1, 1}, {-1, 1, -1}, {1, 1, 1}};
                Vec normal;
                // Four points in the corners of a tetrahedron, weighted by their distances, give
                // the direction in which the distance grows: the surface normal, with fewer
                // measurements than pairs on three axes.
                for (Vec direction : k)
                    normal = normal + direction * Measure(close, point + direction * e).Distance;
                normal = Unit(normal);
                // Forms close by take away light: under the chin, between arm and chest.
                const float open = std::clamp(Measure(close, point + normal * 1.5f + Light * 2).Distance / 2.2f, 0.f, 1.f);
                // Forms whose middle lies at z -5 or deeper get the full shade of 0.3, at -2.5
                // half of it, and from 0 forwards none.
                const float depth = std::clamp(-near.Solid->Middle.z / 5, 0.f, 1.f);
                const float light = (0.42f + 0.58f * Dot(normal, Light)) * (0.55f + 0.45f * open) + near.Solid->Shade - FarShade * depth;
                looks[hits++] = {near.Solid, light, point.z};
            }
            // At least half of the looks must hit: of nine, five are enough and four are not.
            if (hits * 2 < taken || hits == 0)
                continue;

            // The solid colour that fills most of the pixel is the pixel's.
            int most = 0;
            const Form* winner = nullptr;
            for (int i = 0; i < hits; ++i) {
                int same = 0;
                for (int j = 0; j < hits; ++j)
                    same += looks[j].Solid->Material == looks[i].Solid->Material && looks[j].Solid->Group == looks[i].Solid->Group;
                if (same > most) {
                    most = same;
                    winner = looks[i].Solid;
                }
            }
            Cell& cell = canvas.At(column, row);
            cell.Material = winner->Material;
            cell.Group = winner->Group;
            cell.Layer = winner->Layer;
            float light = 0, depth = 0;
            for (int i = 0; i < hits; ++i)
                if (looks[i].Solid->Material == winner->Material && looks[i].Solid->Group == winner->Group) {
                    light += looks[i].Light;
                    depth += looks[i].Depth;
                }
            // Most is exactly the number of looks summed here, and at least 1 because there was a
            // hit.
            cell.Light = light / float(most);
            cell.Depth = depth / float(most);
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
                // At equal depth the stamp wins, and a later stamp covers an earlier one.
                if (cell.Material != Cell::Clear && cell.Depth > stamp.Depth)
                    continue;
                // The cell is marked as fixed, so Paint keeps the tone of the map instead of
                // choosing one from the light.
                cell = {ink.Material, ink.Tone, 0, stamp.Depth, 50 + stamp.Layer * 64, stamp.Layer, true};
            }
}

// Draws each ribbon as closely spaced dots along its path. Thin ones become bands one to three
// pixels high, thick ones become cloth. A path of fewer than two points draws nothing.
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
            // Three steps per unit of length, so that no pixel of the line is left out.
            const int steps = std::max(1, int(Length(to - from) * 3));
            for (int step = 0; step <= steps; ++step) {
                const float share = float(step) / float(steps);
                const Vec point = Mix(from, to, share);
                // Thickness runs over the whole path, not the single piece: halfway through the
                // second of two pieces it is 1.5 / 2 = 0.75 of the way to ThickEnd.
                const float thick = Mix(stroke.Thick, stroke.ThickEnd, (float(i) + share) / parts);
                if (thick < 3) { // a band: its lower edge lies in the shade
                    // A thickness of 2 puts dots half a pixel above and below the path. Rising
                    // pieces are one tone brighter.
                    const int size = std::max(1, int(std::lround(thick)));
                    for (int below = 0; below < size; ++below)
                        dot(point.x, point.y + thick * 0.5f - 0.5f - float(below), point.z, brightest - 1 - (below > 0) + (to.y > from.y));
                    continue;
                }
                // A cloth: it falls in folds, the side towards the light is the brighter one.
                for (float aside = -0.5f; aside <= 0.5f; aside += 0.4f / thick) {
                    const Vec at = point + across * (aside * thick);
                    // The sine makes about one and a half waves across the cloth, and the second
                    // term brightens its left side. Above 0.5 the brightest tone is used, below
                    // that the next, under -0.4 the third and under -1.1 the fourth, as far as the
                    // material has them.
                    const float fold = std::sin(aside * 9) - across.x * aside * 2 - 0.4f;
                    dot(at.x, at.y, point.z, brightest - 1 + (fold > 0.5f) - (fold < -0.4f) - (fold < -1.1f));
                }
            }
        }
    }
}

}
