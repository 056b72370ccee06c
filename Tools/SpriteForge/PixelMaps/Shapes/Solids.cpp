/*
 * Draws bodies and flat figures by describing each as a Solid and passing it to canvas.Fill with a
 * material or colour. Holds decides whether a point belongs to the shape, Faces gives the
 * direction of a curved surface, and Bevel and Bounds are set where a shape has use for them. The
 * words are taken strictly in order, which is why the material is often stored before optional
 * numbers behind it are read. Polygon and Curve share Path for their corners, while Sparks and
 * Puffs scatter many small solids with seeded dice.
 */
#include "Shapes.h"

#include <algorithm>
#include <cmath>

using namespace Forge;

namespace PixelMaps {

namespace {

// Returns which way a ball's surface faces. x and y are the distance from its middle, in radii.
Direction Bulge(float x, float y)
{
    // The third part completes a vector of length 1: 0.6 and 0 give 0.8. Beyond the rim the root
    // would be of a negative number, so it is held at 0.
    return {x, y, std::sqrt(std::max(0.f, 1 - x * x - y * y))};
}

// Arguments: centre, radii, material
void Ball(Canvas& canvas, Words& words)
{
    Solid shape;
    const float x = words.Number(), y = words.Number(), rx = words.Number(), ry = words.Number();
    // A negative radius leaves the outline as it is, since hypot ignores the sign, but it reverses
    // Faces along that axis. The bounds need abs to keep left below right.
    shape.Bounds = {x - std::abs(rx), y - std::abs(ry), x + std::abs(rx), y + std::abs(ry)};
    shape.Holds = [=](float px, float py) { return std::hypot((px - x) / rx, (py - y) / ry) < 1; };
    shape.Faces = [=](float px, float py) { return Bulge((px - x) / rx, (py - y) / ry); };
    canvas.Fill(shape, words.Text());
}

// A bar with round ends. Arguments: from, to, the radius of each end, material
void Limb(Canvas& canvas, Words& words)
{
    Solid shape;
    const Point from = words.Corner(), to = words.Corner();
    const float first = words.Number(), last = words.Number(), thickest = std::max(first, last);
    shape.Bounds = {std::min(from.X, to.X) - thickest, std::min(from.Y, to.Y) - thickest, std::max(from.X, to.X) + thickest,
        std::max(from.Y, to.Y) + thickest};
    // The radius changes evenly along the bar: from 6 to 2, it is 4 halfway.
    shape.Holds = [=](float x, float y) {
        float along;
        const float away = DistanceToSegment(x, y, from, to, along);
        return away < first + (last - first) * along;
    };
    shape.Faces = [=](float x, float y) {
        float along;
        DistanceToSegment(x, y, from, to, along);
        const float radius = first + (last - first) * along;
        // Subtracts the nearest point of the axis, so the surface faces away from the axis along
        // the bar and in all directions round its ends.
        return Bulge((x - from.X - (to.X - from.X) * along) / radius, (y - from.Y - (to.Y - from.Y) * along) / radius);
    };
    canvas.Fill(shape, words.Text());
}

// Arguments: place, size, material, corner radius, bevel
void Box(Canvas& canvas, Words& words)
{
    Solid shape;
    const float x = words.Number(), y = words.Number(), w = words.Number(), h = words.Number();
    const std::string material = words.Text();
    const float corner = words.Number(0);
    shape.Bevel = words.Number(2);
    shape.Bounds = {x, y, x + w, y + h};
    shape.Holds = [=](float px, float py) {
        // Tells how far the pixel lies beyond the centre of the nearest corner's circle, with 0
        // along the straight sides. With a corner of 4, a pixel 1 from both edges gets 3 and 3,
        // which is 4.24 away and so cut off.
        const float dx = std::max({x + corner - px, px - (x + w - corner), 0.f}),
                    dy = std::max({y + corner - py, py - (y + h - corner), 0.f});
        // A corner of 0 needs its own test: the distance would be 0 inside the box, which is not
        // below 0, and nothing would be filled.
        return px > x && py > y && px < x + w && py < y + h && (corner <= 0 || std::hypot(dx, dy) < corner);
    };
    canvas.Fill(shape, material);
}

// Reads the rest of the line as places. Rounding cuts every corner that has no "!" behind it.
std::vector<Point> Path(Words& words, bool isRounded, bool isClosed)
{
    std::vector<std::pair<Point, bool>> path;
    while (words.More()) {
        const bool isSharp = words.TakeMark('!');
        path.emplace_back(words.Place(), isSharp);
    }
    if (path.size() < 2)
        throw std::runtime_error("it takes two places at least");
    // The ends of an open path stay sharp, so a stroke starts and stops where the line says. It
    // also keeps the wrapping index below from pulling the two ends towards each other.
    if (!isClosed)
        path.front().second = path.back().second = true;
    // Each round replaces a soft corner by two points, a quarter of the way towards each
    // neighbour. After three rounds one soft corner has become eight, and sharp ones are
    // unchanged.
    for (int round = 0; isRounded && round < 3; ++round) {
        decltype(path) cut;
        for (size_t i = 0; i < path.size(); ++i) {
            const auto [at, isSharp] = path[i];
            if (isSharp)
                cut.push_back(path[i]);
            else
                for (const size_t other : {i + path.size() - 1, i + 1}) {
                    // The previous neighbour comes first, to keep the order of the path. Its index
                    // has the size added before 1 is taken off, as size_t cannot go below 0.
                    const Point to = path[other % path.size()].first;
                    cut.push_back({{at.X + (to.X - at.X) / 4, at.Y + (to.Y - at.Y) / 4}, false});
                }
        }
        // The path is replaced only after a full round, so that every cut measures from neighbours
        // that have not been cut yet.
        path = cut;
    }
    std::vector<Point> places;
    for (const auto& corner : path)
        places.push_back(corner.first);
    return places;
}

// Arguments: material, bevel, corners as x,y. A blob's corners are rounded
void Polygon(Canvas& canvas, Words& words, bool isBlob)
{
    Solid shape;
    const std::string material = words.Text();
    shape.Bevel = words.Number();
    const std::vector<Point> corners = Path(words, isBlob, true);
    // The box starts inside out, so the first corner sets all four sides.
    shape.Bounds = {9999, 9999, -9999, -9999};
    for (auto& [left, top, right, bottom] = shape.Bounds; const auto& [x, y] : corners)
        shape.Bounds = {std::min(left, x), std::min(top, y), std::max(right, x), std::max(bottom, y)};
    // Counts the edges to the right of the pixel; an odd number means inside. Where an outline
    // crosses itself, areas enclosed twice therefore stay empty.
    shape.Holds = [corners](float px, float py) {
        bool inside = false;
        for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
            const auto [x1, y1] = corners[i];
            const auto [x2, y2] = corners[j];
            // The first test picks edges that pass the pixel's height. It leaves out level edges,
            // for which the division would be by 0, and counts a corner shared by two edges
            // properly.
            if ((y1 > py) != (y2 > py) && px < (x2 - x1) * (py - y1) / (y2 - y1) + x1)
                inside = !inside;
        }
        return inside;
    };
    canvas.Fill(shape, material);
}

// A stroke of a brush. Arguments: material, width at the start, in the middle and at the end, places
void Curve(Canvas& canvas, Words& words)
{
    Solid shape;
    const std::string material = words.Text();
    const float first = words.Number(), middle = words.Number(), last = words.Number();
    const std::vector<Point> path = Path(words, true, false);
    // Holds the distance covered up to each point, so that the width follows the length of the
    // stroke and not the number of points, which crowd together in rounded bends.
    std::vector<float> way{0};
    for (size_t i = 1; i < path.size(); ++i)
        way.push_back(way.back() + Distance(path[i], path[i - 1]));
    // This captures path and way by reference, so the solid must not be used after the function
    // returns.
    shape.Holds = [&](float px, float py) {
        for (size_t i = 1; i < path.size(); ++i) {
            float along;
            const float away = DistanceToSegment(px, py, path[i - 1], path[i], along);
            // side runs from -1 at the start over 0 in the middle to 1 at the end, and its square
            // blends the widths. With widths 2, 8 and 4, a quarter of the way along gives side
            // -0.5 and a width of 6.5.
            const float side = std::lerp(way[i - 1], way[i], along) / way.back() * 2 - 1;
            if (away * 2 < std::lerp(middle, side < 0 ? first : last, side * side))
                return true;
        }
        return false;
    };
    canvas.Fill(shape, material);
}

// Arguments: centre, outer and inner radius, points, turn in degrees, material, bevel
void Star(Canvas& canvas, Words& words)
{
    Solid shape;
    const float x = words.Number(), y = words.Number(), outer = words.Number(), inner = words.Number(), points = words.Number(),
                turn = words.Number();
    const std::string material = words.Text();
    shape.Bevel = words.Number(4);
    shape.Holds = [=](float px, float py) {
        // Taking off 90 degrees puts the first tip at the top when turn is 0.
        const float step = 360 / points * Degrees, angle = std::atan2(py - y, px - x) - (turn - 90) * Degrees;
        const float part = std::abs(std::remainder(angle, step)) / (step / 2);
        // The straight line from a tip to the dent beside it.
        const float half = step / 2, far = outer * inner * std::sin(half);
        const float along = part * half;
        // The limit equals outer at a tip, where along is 0, and inner at a dent, where along is
        // half; between them it follows the straight edge.
        return std::hypot(px - x, py - y) < far / (inner * std::sin(half - along) + outer * std::sin(along));
    };
    if (outer > 0.5f)
        canvas.Fill(shape, material);
}

// Wedges from a point to the picture's edge. Arguments: the point, their number, turn in degrees, colour
void Beams(Canvas& canvas, Words& words)
{
    Solid shape;
    const float x = words.Number(), y = words.Number(), step = 360 / words.Number() * Degrees, turn = words.Number() * Degrees;
    shape.Bevel = 0;
    // Half of each step is filled and half left open: 12 beams have steps of 30 degrees and wedges
    // of 15. The turn counts from the right, unlike a star's.
    shape.Holds
        = [=](float px, float py) { return std::abs(std::remainder(std::atan2(py - y, px - x) - turn, step)) < step / 4; };
    canvas.Fill(shape, words.Text());
}

// Arguments: centre, radius, thickness, (for an arc: from, to in degrees, clockwise from the top,) material, flatness
void Ring(Canvas& canvas, Words& words, bool isArc)
{
    Solid shape;
    const float x = words.Number(), y = words.Number(), radius = words.Number(), thick = words.Number();
    const float from = isArc ? words.Number() : 0, to = isArc ? words.Number() : 360;
    const std::string material = words.Text();
    const float flat = words.Number(1); // a ring lying on the ground is flat
    shape.Bounds = {x - radius, y - radius * flat, x + radius, y + radius * flat};
    // The band is thinner at front and back, but at least one pixel unless thick itself is less.
    // With radius 20, thickness 8 and flatness 0.25, the outer height is 5 and the inner one 1, a
    // band of 4.
    const float innerX = radius - thick, innerY = radius * flat - std::max(std::min(thick, 1.f), thick * std::sqrt(flat));
    shape.Holds = [=](float px, float py) {
        const float dx = px - x, dy = py - y;
        float angle = std::atan2(dx, -dy / flat) / Degrees;
        // atan2 ends at 180 degrees, so turns are added until the angle reaches from. An arc from
        // 300 to 420 can thus cross the top: a pixel at 30 becomes 390 and is kept.
        while (angle < from)
            angle += 360;
        // A ring thicker than its radius has no inner ellipse and is filled as a disc.
        const bool hole = innerX > 0 && innerY > 0 && std::hypot(dx / innerX, dy / innerY) < 1;
        return std::hypot(dx / radius, dy / (radius * flat)) < 1 && !hole && angle <= to;
    };
    shape.Faces = [=](float px, float py) {
        const float dx = px - x, dy = (py - y) / flat, away = std::max(0.01f, std::hypot(dx, dy)),
                    side = (away - radius + thick / 2) / (thick / 2);
        // The band is rounded like a tube: side is -1 at the inner edge, 0 on the ridge and 1 at
        // the outer edge.
        return Direction{dx / away * side, dy / away * side, std::sqrt(std::max(0.05f, 1 - side * side))};
    };
    if (radius > 0.4f && thick > 0.2f)
        canvas.Fill(shape, material);
}

// Arguments: place, size, material
void Rectangle(Canvas& canvas, Words& words)
{
    Solid shape;
    const int x = words.Whole(), y = words.Whole(), w = words.Whole(), h = words.Whole();
    shape.Holds = [=](float px, float py) { return px > x && py > y && px < x + w && py < y + h; };
    shape.Bevel = 1;
    shape.Bounds = {float(x), float(y), float(x + w), float(y + h)};
    canvas.Fill(shape, words.Text());
}

// Arguments: centre, distance, count, size, colour, seed
void Sparks(Canvas& canvas, Words& words)
{
    const float x = words.Number(), y = words.Number(), distance = words.Number();
    const int count = words.Whole();
    const float size = words.Number();
    const std::string colour = words.Text();
    Dice dice(uint32_t(words.Number(1)));
    for (int i = 0; i < count; ++i) {
        const float angle = (i + dice.Roll(-30, 30) / 100.f) * 6.2832f / count, far = distance * dice.Roll(60, 100) / 100;
        // The streak is at most 2.5 sizes long and its tail never passes the centre, even for a
        // spark that flies a short way.
        const Point tip = Toward({x, y}, angle, far), tail = Toward(tip, angle, -std::min(far, size * 2.5f));
        Solid streak;
        streak.Holds = [=](float px, float py) {
            float along;
            return DistanceToSegment(px, py, tail, tip, along) < std::max(0.5f, size * 0.5f * along);
        };
        if (size > 0)
            canvas.Fill(streak, colour);
    }
}

// Arguments: centre, distance, count, radius, material, seed, flatness, how far each puff is eaten away
void Puffs(Canvas& canvas, Words& words)
{
    const float x = words.Number(), y = words.Number(), distance = words.Number();
    const int count = words.Whole();
    const float radius = words.Number();
    const std::string material = words.Text();
    Dice dice(uint32_t(words.Number(1)));
    const float flat = words.Number(1), eaten = words.Number(0);
    for (int i = 0; i < count; ++i) {
        const float angle = (i + dice.Roll(-40, 40) / 100.f) * 6.2832f / count, far = distance * dice.Roll(50, 100) / 100;
        const float cx = x + std::cos(angle) * far, cy = y + std::sin(angle) * far * flat, r = radius * dice.Roll(65, 120) / 100;
        Solid puff;
        // The bite grows with eaten while its centre moves in from the lower right. At 0 it has no
        // size and, thanks to >= below, removes nothing; at 1 it is centred and larger than the
        // puff, so nothing is left.
        const float hole = eaten * r * 1.08f, aside = (1 - eaten) * r * 0.6f; // a crescent is left on the lit side
        puff.Holds = [=](float px, float py) {
            return std::hypot(px - cx, py - cy) < r && std::hypot(px - cx - aside, py - cy - aside) >= hole;
        };
        // The direction is that of the whole ball, so a crescent keeps the shading it had before
        // the bite.
        puff.Faces = [=](float px, float py) { return Bulge((px - cx) / r, (py - cy) / r); };
        if (r > 0.4f)
            canvas.Fill(puff, material);
    }
}

}

// Returns the table of words and drawing functions, built on the first call. The lambdas fix the
// flag that tells poly from blob and ring from arc, so that each pair shares one function.
const Shapes& Solids()
{
    static const Shapes shapes = {
        {"ball", Ball},
        {"limb", Limb},
        {"box", Box},
        {"poly", [](Canvas& canvas, Words& words) { Polygon(canvas, words, false); }},
        {"blob", [](Canvas& canvas, Words& words) { Polygon(canvas, words, true); }},
        {"curve", Curve},
        {"star", Star},
        {"beams", Beams},
        {"ring", [](Canvas& canvas, Words& words) { Ring(canvas, words, false); }},
        {"arc", [](Canvas& canvas, Words& words) { Ring(canvas, words, true); }},
        {"rect", Rectangle},
        {"sparks", Sparks},
        {"puffs", Puffs},
    };
    return shapes;
}

}
