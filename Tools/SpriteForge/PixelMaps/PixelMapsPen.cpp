#include "PixelMapsPen.h"
#include "Figure/FigurePortrait.h"
#include "Lettering.h"
#include "PixelMapsWords.h"
#include "Scenery.h"

#include <algorithm>
#include <cmath>
#include <sstream>

using namespace Forge;

namespace {

struct Direction {
    float X = 0, Y = 0, Z = 1;
};

// Light from the upper left, in front of the picture.
float Lit(Direction normal)
{
    const float length = std::sqrt(normal.X * normal.X + normal.Y * normal.Y + normal.Z * normal.Z);
    return (normal.X * -0.48f + normal.Y * -0.62f + normal.Z * 0.62f) / length;
}

// A face turned to us shows the last tone but one; the last is left to what faces the lamp.
size_t ToneOf(float light, size_t tones)
{
    static const float limits[] = {0.9f, 0.52f, 0.2f, -0.12f, -0.4f};
    size_t down = 0;
    while (down < 5 && light < limits[down])
        ++down;
    return tones - 1 - std::min(down, tones - 1);
}

}

struct PixelMapsPen::Shape {
    std::function<bool(float x, float y)> Holds;
    std::function<Direction(float x, float y)> Faces; // none: worked out from the distance to the edge
    float Bevel = 99;                                 // how far in from the edge the surface still rises
    struct {
        float Left = -9999, Top = -9999, Right = 9999, Bottom = 9999;
    } Bounds; // nothing of it lies outside
};

PixelMapsPen::PixelMapsPen(
    const Palette& palette, int width, int height, int frame, int frames, const Renames& renames, Finder finder)
    : palette(palette)
    , picture(width, height)
    , frame(frame)
    , frames(frames)
    , renames(renames)
    , finder(std::move(finder))
    , edge(palette.At("outline"))
{
}

Ramp PixelMapsPen::Tones(std::string material) const
{
    if (const size_t star = material.find('*'); star != std::string::npos) {
        Ramp tones = Tones(material.substr(0, star));
        for (Pixel& tone : tones)
            tone = Faded(tone, std::stof(material.substr(star + 1)));
        return tones;
    }
    int shift = 0;
    while (material.size() > 1 && (material.back() == '-' || material.back() == '+')) {
        shift += material.back() == '+' ? 1 : -1;
        material.pop_back();
    }
    if (const auto renamed = renames.find(material); renamed != renames.end())
        material = renamed->second;
    else if (!material.empty() && std::isdigit(material.back())) { // a single tone follows its ramp
        const size_t number = material.find_last_not_of("0123456789") + 1;
        if (const auto ramp = renames.find(material.substr(0, number)); ramp != renames.end())
            material = ramp->second + material.substr(number);
    }
    if (material == "clear" || palette.All().contains(material))
        return {palette.At(material)};
    Ramp ramp;
    for (int tone = 1; palette.All().contains(material + std::to_string(tone)); ++tone)
        ramp.push_back(palette.At(material + std::to_string(tone)));
    if (ramp.empty())
        throw std::runtime_error("no colour and no ramp is called \"" + material + "\"");
    for (; shift < 0 && ramp.size() > 1; ++shift) {
        ramp.pop_back();
        ramp.insert(ramp.begin(), Mix(ramp.front(), palette.At("outline"), 0.4f));
    }
    for (; shift > 0 && ramp.size() > 1; --shift) {
        ramp.erase(ramp.begin());
        ramp.push_back(Mix(ramp.back(), palette.At("white"), 0.5f));
    }
    return ramp;
}

void PixelMapsPen::Fill(Shape& shape, const std::string& material)
{
    const Ramp tones = Tones(material);
    const int width = picture.Width, height = picture.Height;
    if (placing.IsOn)
        shape.Bounds = {};
    const int left = std::max(0, int(shape.Bounds.Left) + origin.X - 2), top = std::max(0, int(shape.Bounds.Top) + origin.Y - 2);
    const int right = std::min(width, int(shape.Bounds.Right) + origin.X + 3);
    const int bottom = std::min(height, int(shape.Bounds.Bottom) + origin.Y + 3);
    std::vector<char> mask(size_t(width) * height);
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x) {
            const Point at = Source(x, y);
            mask[size_t(y) * width + x] = shape.Holds(at.X, at.Y);
        }
    const auto holds = [&](int x, int y) { return x >= 0 && y >= 0 && x < width && y < height && mask[size_t(y) * width + x]; };

    if (edged) {
        for (int y = top; y < bottom; ++y)
            for (int x = left; x < right; ++x)
                if (!holds(x, y) && (holds(x - 1, y) || holds(x + 1, y) || holds(x, y - 1) || holds(x, y + 1))
                    && (!kept || picture.Get(x, y).a))
                    picture.Set(x, y, edge);
    }
    std::function<Direction(float, float)> faces = shape.Faces;
    std::vector<float> rise;
    if (!faces && tones.size() > 1) {
        const int reach = int(std::min(shape.Bevel, 14.f));
        rise.resize(mask.size());
        for (int y = top; y < bottom; ++y)
            for (int x = left; x < right; ++x) {
                if (!holds(x, y))
                    continue;
                float nearest = reach + 0.5f;
                for (int dy = -reach; dy <= reach; ++dy)
                    for (int dx = -reach; dx <= reach; ++dx)
                        if (!holds(x + dx, y + dy))
                            nearest = std::min(nearest, std::hypot(float(dx), float(dy)));
                const float share = 1 - std::min(nearest, float(reach)) / (reach + 0.5f);
                rise[size_t(y) * width + x] = std::sqrt(std::max(0.f, 1 - share * share)) * (reach + 0.5f);
            }
        faces = [&](float fx, float fy) {
            const int x = int(fx + origin.X), y = int(fy + origin.Y);
            const auto at = [&](int column, int row) { return holds(column, row) ? rise[size_t(row) * width + column] : 0.f; };
            return Direction{at(x - 1, y) - at(x + 1, y), at(x, y - 1) - at(x, y + 1), 2};
        };
    }
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x)
            if (holds(x, y) && (!kept || picture.Get(x, y).a)) {
                const Point at = shape.Faces ? Source(x, y) : Point{x - origin.X + 0.5f, y - origin.Y + 0.5f};
                const Pixel tone = tones.size() == 1 ? tones[0] : tones[ToneOf(Lit(faces(at.X, at.Y)), tones.size())];
                picture.Set(x, y, tone.a && tone.a < 255 ? Over(picture.Get(x, y), tone) : tone);
            }
}

void PixelMapsPen::Draw(const std::string& lines)
{
    std::istringstream in(lines);
    std::string line;
    while (std::getline(in, line)) {
        try {
            Line(line);
        } catch (const std::exception& error) {
            throw std::runtime_error("\"" + line + "\": " + error.what());
        }
    }
}

// A shape for the screen's wipes: dark places are covered first. In red, it covers with the negative of what lies below.
void PixelMapsPen::Wipe(Words& words)
{
    const std::string kind = words.Text();
    const bool isNegative = words.More() && words.Text() == "red";
    const float width = picture.Width, height = picture.Height;
    Dice dice(7);
    std::vector<float> drips(picture.Width);
    for (size_t x = 0; x < drips.size(); ++x)
        drips[x] = x % 9 ? drips[x - 1] : dice.Roll(0, 100) / 100.f;
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            const float dx = (x + 0.5f - width / 2) / (width / 2), dy = (y + 0.5f - height / 2) / (height / 2);
            const float away = std::hypot(dx, dy * height / width) / std::hypot(1.f, height / width), angle = std::atan2(dy, dx);
            float order = 0;
            if (kind == "drips") // runs down the screen
                order = y / height * 0.62f + drips[x] * 0.38f;
            else if (kind == "doors") // closes from both sides
                order = 1 - std::abs(dx);
            else if (kind == "iris")
                order = 1 - away;
            else if (kind == "spin")
                order = std::fmod((angle / 6.2832f + 0.5f) * 3 + away * 1.5f, 1.f) * 0.55f + (1 - away) * 0.45f;
            else if (kind == "diamonds") // a grid that fills from the left
                order = (std::abs(x % 20 - 9.5f) + std::abs(y % 20 - 9.5f)) / 19 * 0.4f + x / width * 0.6f;
            else if (kind == "rays") // lines of speed towards the middle, the negative between them
                order = std::abs(std::sin(angle * 23) + 0.5f * std::sin(angle * 61)) > 1.05f
                        && away > 0.42f + 0.2f * std::abs(std::sin(angle * 37))
                    ? 0
                    : 1;
            else if (kind == "glow")
                order = std::floor(std::clamp(1.15f - away * 1.1f, 0.f, 1.f) * 7 + DitherAt(x, y)) / 7;
            else
                throw std::runtime_error("no wipe is called \"" + kind + "\"");
            const uint8_t value = uint8_t(std::clamp(order, 0.f, 1.f) * 254 + 1);
            picture.Set(x, y,
                isNegative ? Pixel{255, uint8_t(kind == "rays" && order < 0.5f ? 255 : 0), 0, 255}
                           : Pixel{value, value, value, 255});
        }
}

void PixelMapsPen::Ball(Words& words)
{
    Shape shape;
    const float x = words.Number(), y = words.Number(), rx = words.Number(), ry = words.Number();
    shape.Bounds = {x - std::abs(rx), y - std::abs(ry), x + std::abs(rx), y + std::abs(ry)};
    shape.Holds = [=](float px, float py) { return std::hypot((px - x) / rx, (py - y) / ry) < 1; };
    shape.Faces = [=](float px, float py) {
        const float dx = (px - x) / rx, dy = (py - y) / ry;
        return Direction{dx, dy, std::sqrt(std::max(0.f, 1 - dx * dx - dy * dy))};
    };
    Fill(shape, words.Text());
}

// A bar with round ends, each as thick as it likes
void PixelMapsPen::Limb(Words& words)
{
    Shape shape;
    const float x1 = words.Number(), y1 = words.Number(), x2 = words.Number(), y2 = words.Number(), r1 = words.Number(),
                r2 = words.Number();
    const float thickest = std::max(r1, r2);
    shape.Bounds
        = {std::min(x1, x2) - thickest, std::min(y1, y2) - thickest, std::max(x1, x2) + thickest, std::max(y1, y2) + thickest};
    shape.Holds = [=](float px, float py) {
        float along;
        const float away = DistanceToSegment(px, py, x1, y1, x2, y2, along);
        return away < r1 + (r2 - r1) * along;
    };
    shape.Faces = [=](float px, float py) {
        float along;
        DistanceToSegment(px, py, x1, y1, x2, y2, along);
        const float r = r1 + (r2 - r1) * along, dx = (px - x1 - (x2 - x1) * along) / r, dy = (py - y1 - (y2 - y1) * along) / r;
        return Direction{dx, dy, std::sqrt(std::max(0.f, 1 - dx * dx - dy * dy))};
    };
    Fill(shape, words.Text());
}

// Place, size, material, corner radius, bevel
void PixelMapsPen::Box(Words& words)
{
    Shape shape;
    const float x = words.Number(), y = words.Number(), w = words.Number(), h = words.Number();
    const std::string material = words.Text();
    const float corner = words.Number(0);
    shape.Bevel = words.Number(2);
    shape.Bounds = {x, y, x + w, y + h};
    shape.Holds = [=](float px, float py) {
        const float dx = std::max({x + corner - px, px - (x + w - corner), 0.f}),
                    dy = std::max({y + corner - py, py - (y + h - corner), 0.f});
        return px > x && py > y && px < x + w && py < y + h && (corner <= 0 || std::hypot(dx, dy) < corner);
    };
    Fill(shape, material);
}

// Material, bevel, corners as x,y; a blob's corners are rounded
void PixelMapsPen::Polygon(Words& words, bool isBlob)
{
    Shape shape;
    const std::string material = words.Text();
    shape.Bevel = words.Number();
    const std::vector<Point> corners = Path(words, isBlob, true);
    shape.Bounds = {9999, 9999, -9999, -9999};
    for (auto& [left, top, right, bottom] = shape.Bounds; const auto& [x, y] : corners)
        shape.Bounds = {std::min(left, x), std::min(top, y), std::max(right, x), std::max(bottom, y)};
    shape.Holds = [corners](float px, float py) {
        bool inside = false;
        for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
            const auto [x1, y1] = corners[i];
            const auto [x2, y2] = corners[j];
            if ((y1 > py) != (y2 > py) && px < (x2 - x1) * (py - y1) / (y2 - y1) + x1)
                inside = !inside;
        }
        return inside;
    };
    Fill(shape, material);
}

// The rest of the line as places. Rounding cuts every corner that has no "!" behind it.
std::vector<PixelMapsPen::Point> PixelMapsPen::Path(Words& words, bool isRounded, bool isClosed)
{
    std::vector<std::pair<Point, bool>> path;
    while (words.More()) {
        const bool isSharp = words.Items[words.Next].ends_with('!');
        if (isSharp)
            words.Items[words.Next].pop_back();
        path.emplace_back(words.Place(), isSharp);
    }
    if (path.size() < 2)
        throw std::runtime_error("it takes two places at least");
    if (!isClosed)
        path.front().second = path.back().second = true;
    for (int round = 0; isRounded && round < 3; ++round) {
        decltype(path) cut;
        for (size_t i = 0; i < path.size(); ++i) {
            const auto [at, isSharp] = path[i];
            if (isSharp)
                cut.push_back(path[i]);
            else
                for (const size_t other : {i + path.size() - 1, i + 1}) {
                    const Point to = path[other % path.size()].first;
                    cut.push_back({{at.X + (to.X - at.X) / 4, at.Y + (to.Y - at.Y) / 4}, false});
                }
        }
        path = cut;
    }
    std::vector<Point> places;
    for (const auto& corner : path)
        places.push_back(corner.first);
    return places;
}

// A stroke of a brush: material, width at the start, in the middle and at the end, places
void PixelMapsPen::Curve(Words& words)
{
    Shape shape;
    const std::string material = words.Text();
    const float first = words.Number(), middle = words.Number(), last = words.Number();
    const std::vector<Point> path = Path(words, true, false);
    std::vector<float> way{0};
    for (size_t i = 1; i < path.size(); ++i)
        way.push_back(way.back() + std::hypot(path[i].X - path[i - 1].X, path[i].Y - path[i - 1].Y));
    shape.Holds = [&](float px, float py) {
        for (size_t i = 1; i < path.size(); ++i) {
            float along;
            const float away = DistanceToSegment(px, py, path[i - 1].X, path[i - 1].Y, path[i].X, path[i].Y, along);
            const float side = std::lerp(way[i - 1], way[i], along) / way.back() * 2 - 1;
            if (away * 2 < std::lerp(middle, side < 0 ? first : last, side * side))
                return true;
        }
        return false;
    };
    Fill(shape, material);
}

// What follows is turned about x y by so many degrees, then moved, and stretched. Alone, it ends that.
void PixelMapsPen::Turn(Words& words)
{
    placing = {words.More(), {words.Number(0), words.Number(0)}, words.Number(0) * Degrees, {words.Number(0), words.Number(0)},
        {words.Number(1), words.Number(1)}};
}

PixelMapsPen::Point PixelMapsPen::Placing::Source(int x, int y) const
{
    if (!IsOn)
        return {x + 0.5f, y + 0.5f};
    const float dx = x + 0.5f - Shift.X - Hinge.X, dy = y + 0.5f - Shift.Y - Hinge.Y;
    return {Hinge.X + (dx * std::cos(Angle) + dy * std::sin(Angle)) / Stretch.X,
        Hinge.Y + (dy * std::cos(Angle) - dx * std::sin(Angle)) / Stretch.Y};
}

// Centre, outer and inner radius, points, turn in degrees, material, bevel
void PixelMapsPen::Star(Words& words)
{
    Shape shape;
    const float x = words.Number(), y = words.Number(), outer = words.Number(), inner = words.Number(), points = words.Number(),
                turn = words.Number();
    const std::string material = words.Text();
    shape.Bevel = words.Number(4);
    shape.Holds = [=](float px, float py) {
        const float step = 360 / points * Degrees, angle = std::atan2(py - y, px - x) - (turn - 90) * Degrees;
        const float part = std::abs(std::remainder(angle, step)) / (step / 2);
        // The straight line from a tip to the dent beside it.
        const float half = step / 2, far = outer * inner * std::sin(half);
        const float along = part * half;
        return std::hypot(px - x, py - y) < far / (inner * std::sin(half - along) + outer * std::sin(along));
    };
    if (outer > 0.5f)
        Fill(shape, material);
}

// Wedges from a point to the picture's edge: the point, their number, turn in degrees, colour
void PixelMapsPen::Beams(Words& words)
{
    Shape shape;
    const float x = words.Number(), y = words.Number(), step = 360 / words.Number() * Degrees, turn = words.Number() * Degrees;
    shape.Bevel = 0;
    shape.Holds
        = [=](float px, float py) { return std::abs(std::remainder(std::atan2(py - y, px - x) - turn, step)) < step / 4; };
    Fill(shape, words.Text());
}

// The rest of the line changes only the pixels that have this colour.
void PixelMapsPen::OnlyOver(Words& words)
{
    const auto colour = One(words.Text());
    const Picture before = picture;
    Obey(words);
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x)
            if (before.Get(x, y) != colour)
                picture.Set(x, y, before.Get(x, y));
}

// Centre, radius, thickness, (from, to in degrees, clockwise from the top,) material
void PixelMapsPen::Ring(Words& words, bool isArc)
{
    Shape shape;
    const float x = words.Number(), y = words.Number(), radius = words.Number(), thick = words.Number();
    const float from = isArc ? words.Number() : 0, to = isArc ? words.Number() : 360;
    const std::string material = words.Text();
    const float flat = words.Number(1); // a ring lying on the ground is flat
    shape.Bounds = {x - radius, y - radius * flat, x + radius, y + radius * flat};
    const float innerX = radius - thick, innerY = radius * flat - std::max(std::min(thick, 1.f), thick * std::sqrt(flat));
    shape.Holds = [=](float px, float py) {
        const float dx = px - x, dy = py - y;
        float angle = std::atan2(dx, -dy / flat) / Degrees;
        while (angle < from)
            angle += 360;
        const bool hole = innerX > 0 && innerY > 0 && std::hypot(dx / innerX, dy / innerY) < 1;
        return std::hypot(dx / radius, dy / (radius * flat)) < 1 && !hole && angle <= to;
    };
    shape.Faces = [=](float px, float py) {
        const float dx = px - x, dy = (py - y) / flat, away = std::max(0.01f, std::hypot(dx, dy)),
                    side = (away - radius + thick / 2) / (thick / 2);
        return Direction{dx / away * side, dy / away * side, std::sqrt(std::max(0.05f, 1 - side * side))};
    };
    if (radius > 0.4f && thick > 0.2f)
        Fill(shape, material);
}

void PixelMapsPen::Rectangle(Words& words)
{
    Shape shape;
    const int x = words.Whole(), y = words.Whole(), w = words.Whole(), h = words.Whole();
    shape.Holds = [=](float px, float py) { return px > x && py > y && px < x + w && py < y + h; };
    shape.Bevel = 1;
    shape.Bounds = {float(x), float(y), float(x + w), float(y + h)};
    Fill(shape, words.Text());
}

void PixelMapsPen::Frame(Words& words)
{
    Brush brush = Pencil();
    const int x = words.Whole(), y = words.Whole(), w = words.Whole(), h = words.Whole();
    brush.Frame(x, y, w, h, One(words.Text()));
}

void PixelMapsPen::Stroke(Words& words)
{
    Brush brush = Pencil();
    const int x1 = words.Whole(), y1 = words.Whole(), x2 = words.Whole(), y2 = words.Whole();
    brush.Line(x1, y1, x2, y2, One(words.Text()));
}

void PixelMapsPen::Dots(Words& words)
{
    Brush brush = Pencil();
    const Pixel colour = One(words.Text());
    while (words.More()) {
        const std::string place = words.Text();
        brush.Dot(std::stoi(place), std::stoi(place.substr(place.find(',') + 1)), colour);
    }
}

// Place, letters, colour, text, spacing; a place of -1 centres
void PixelMapsPen::Text(Words& words)
{
    Brush brush = Pencil();
    int x = words.Whole(), y = words.Whole();
    const Lettering letters = words.Text() == "small" ? Lettering::Small : Lettering::Sign;
    const Pixel colour = One(words.Text());
    const std::string text = words.Text();
    const int spacing = int(words.Number(1));
    if (x == -1)
        x = (picture.Width - TextWidth(text, letters, spacing)) / 2;
    if (edged)
        for (auto [dx, dy] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {1, 1}})
            DrawText(brush, x + dx, y + dy, text, letters, palette.At("outline"), spacing);
    DrawText(brush, x, y, text, letters, colour, spacing);
}

// Centre, radii, colour, strength, steps
void PixelMapsPen::Light(Words& words, bool isGlow)
{
    Brush brush = Pencil();
    const float x = words.Number(), y = words.Number(), rx = words.Number(), ry = words.Number();
    const Pixel colour = One(words.Text());
    const float strength = words.Number();
    const int steps = int(words.Number(4));
    if (rx > 0.5f && ry > 0.5f) {
        if (isGlow)
            brush.Glow(x - 0.5f, y - 0.5f, rx, ry, colour, strength, steps);
        else
            brush.Light(x - 0.5f, y - 0.5f, rx, ry, colour, strength, steps);
    }
}

// Place, size, colours from the top; on what is drawn with "~"
void PixelMapsPen::Fall(Words& words)
{
    const int x = words.Whole(), y = words.Whole(), w = words.Whole(), h = words.Whole();
    Ramp colours;
    while (words.More())
        colours.push_back(One(words.Text()));
    Picture patch(picture.Width, picture.Height);
    Brush(patch, origin.X, origin.Y).Fall(x, y, w, h, colours);
    for (int row = 0; row < picture.Height; ++row)
        for (int column = 0; column < picture.Width; ++column)
            if (patch.Get(column, row).a && (!kept || picture.Get(column, row).a))
                picture.Set(column, row, patch.Get(column, row));
}

void PixelMapsPen::OutlineSoFar(Words& words)
{
    ::Outline(picture, One(words.Text()));
}

void PixelMapsPen::Fade(Words& words)
{
    const float alpha = std::clamp(words.Number(), 0.f, 1.f);
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x)
            picture.Set(x, y, Faded(picture.Get(x, y), alpha));
}

// What goes up in smoke: this share of the pixels is gone
void PixelMapsPen::Thin(Words& words)
{
    const float share = words.Number();
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x)
            if (DitherAt(x, y) < share)
                picture.Set(x, y, {});
}

// The left half again on the right
void PixelMapsPen::Mirror(Words& words)
{
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width / 2; ++x)
            picture.Set(picture.Width - 1 - x, y, picture.Get(x, y));
}

// Another picture: name, place, "flip"
void PixelMapsPen::Use(Words& words)
{
    const std::string name = words.Text();
    const auto renamed = renames.find(name); // a variant may be made of other parts
    const Picture& other = finder(renamed == renames.end() ? name : renamed->second);
    const int x = words.Whole(), y = words.Whole();
    const bool flip = words.More() && words.Text() == "flip";
    Picture turned(other.Width, other.Height);
    turned.Draw(other, 0, 0, flip);
    Picture placed(picture.Width, picture.Height);
    for (int row = 0; row < placed.Height; ++row)
        for (int column = 0; column < placed.Width; ++column) {
            const Point at = Source(column, row);
            placed.Set(column, row, turned.Get(int(std::floor(at.X)) - x, int(std::floor(at.Y)) - y));
        }
    Blend(picture, placed);
}

// Figure, frame, place, then options by name. A variant may put other words in the place of any.
void PixelMapsPen::Portray(Words& words)
{
    for (std::string& word : words.Items)
        if (const auto renamed = renames.find(word); renamed != renames.end())
            word = renamed->second;
    Figure::Portrait portrait{.Name = words.Text(), .Frame = words.Text()};
    const int x = words.Whole(), y = words.Whole();
    const std::map<std::string, std::string*> texts
        = {{"with", &portrait.Changes}, {"only", &portrait.Only}, {"at", &portrait.Anchor}};
    const std::map<std::string, bool*> switches
        = {{"flip", &portrait.Flip}, {"still", &portrait.Still}, {"trimmed", &portrait.Trimmed}, {"alone", &portrait.Alone}};
    while (words.More()) {
        const std::string option = words.Text();
        if (texts.contains(option))
            *texts.at(option) = words.Text();
        else if (switches.contains(option))
            *switches.at(option) = true;
        else if (option == "size")
            portrait.Size = words.Number();
        else if (option == "row")
            portrait.Row = words.Whole();
        else if (option == "in")
            portrait.Tones = Tones(words.Text());
        else if (option == "wear") {
            std::istringstream list(words.Text());
            for (std::string piece; std::getline(list, piece, ',');)
                portrait.Worn.push_back(piece);
        } else
            throw std::runtime_error("a figure has no option \"" + option + "\"");
    }
    portrait.Draw(picture, origin.X + x, origin.Y + y, palette);
}

// Centre, distance, count, size, colour, seed
void PixelMapsPen::Sparks(Words& words)
{
    const float x = words.Number(), y = words.Number(), distance = words.Number();
    const int count = words.Whole();
    const float size = words.Number();
    const std::string colour = words.Text();
    Dice dice(uint32_t(words.Number(1)));
    for (int i = 0; i < count; ++i) {
        const float angle = (i + dice.Roll(-30, 30) / 100.f) * 6.2832f / count, far = distance * dice.Roll(60, 100) / 100;
        const float px = x + std::cos(angle) * far, py = y + std::sin(angle) * far, tail = std::min(far, size * 2.5f);
        Shape streak;
        const float tx = px - std::cos(angle) * tail, ty = py - std::sin(angle) * tail;
        streak.Holds = [=](float sx, float sy) {
            float along;
            return DistanceToSegment(sx, sy, tx, ty, px, py, along) < std::max(0.5f, size * 0.5f * along);
        };
        if (size > 0)
            Fill(streak, colour);
    }
}

// Centre, distance, count, radius, material, seed, flatness, how far each is eaten away
void PixelMapsPen::Puffs(Words& words)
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
        Shape puff;
        const float hole = eaten * r * 1.08f, aside = (1 - eaten) * r * 0.6f; // a crescent is left on the lit side
        puff.Holds = [=](float px, float py) {
            return std::hypot(px - cx, py - cy) < r && std::hypot(px - cx - aside, py - cy - aside) >= hole;
        };
        puff.Faces = [=](float px, float py) {
            const float dx = (px - cx) / r, dy = (py - cy) / r;
            return Direction{dx, dy, std::sqrt(std::max(0.f, 1 - dx * dx - dy * dy))};
        };
        if (r > 0.4f)
            Fill(puff, material);
    }
}

// Centre, radii, ramp
void PixelMapsPen::Leaves(Words& words)
{
    Brush brush = Pencil();
    const float x = words.Number(), y = words.Number(), rx = words.Number(), ry = words.Number();
    Scenery::Leaves(brush, chance, x, y, rx, ry, Tones(words.Text()));
}

// Place, size, size of a stone, bond, strength
void PixelMapsPen::Masonry(Words& words)
{
    Brush brush = Pencil();
    const Scenery::Area area = words.Area();
    const int width = words.Whole(), height = words.Whole(), bond = words.Whole();
    Scenery::Masonry(brush, chance, area, width, height, bond, words.Number(0.25f));
}

// Place, size, colour, its share at the top and at the bottom
void PixelMapsPen::Tint(Words& words)
{
    const auto [x, y, width, height] = words.Area();
    const Pixel colour = One(words.Text());
    const float top = words.Number();
    Pencil().Tint(x, y, width, height, colour, top, words.Number(top));
}

// Place, size, strength, ripples
void PixelMapsPen::Reflect(Words& words)
{
    Brush brush = Pencil();
    const Scenery::Area area = words.Area();
    const float strength = words.Number();
    Scenery::Reflection(brush, brush, area, strength, words.Number(0));
}

// Towards the light, colour
void PixelMapsPen::Rim(Words& words)
{
    const int x = words.Whole(), y = words.Whole();
    Scenery::Rim(picture, x, y, One(words.Text()));
}

// Nearest corner, length to the left and to the right, height, ramp, share of lit windows, their colour
void PixelMapsPen::House(Words& words)
{
    Brush brush = Pencil();
    Scenery::Block block{
        words.Whole(), words.Whole(), words.Whole() & ~1, words.Whole() & ~1, words.Whole(), Tones(words.Text()), {}, 0};
    block.Lit = words.Number(-1);
    block.Lamp = One(words.More() ? words.Text() : "room6");
    Scenery::House(brush, chance, block);
}

// Shears all that is drawn: to the right for each row above the middle, then up for each column right of it
void PixelMapsPen::Lean(Words& words)
{
    const float ahead = words.Number(), up = words.Number(0);
    const Picture upright = picture;
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            const int row = y + int(std::floor((x - picture.Width / 2) * up));
            picture.Set(x, y, upright.Get(x + int(std::floor((row - picture.Height / 2) * ahead)), row));
        }
}

void PixelMapsPen::Line(const std::string& line)
{
    Words words;
    words.Time = frames > 1 ? float(frame) / (frames - 1) : 0;
    for (size_t i = 0; i < line.size();) { // words are parted by blanks, quoted ones hold them
        if (std::isspace(uint8_t(line[i]))) {
            ++i;
            continue;
        }
        const bool quoted = line[i] == '"';
        const size_t end = std::min(quoted ? line.find('"', i + 1) : line.find_first_of(" \t", i), line.size());
        words.Items.push_back(line.substr(i + quoted, end - i - quoted));
        i = end + quoted;
    }
    if (!words.More() || words.Items[0][0] == '#')
        return;
    edged = kept = false;
    words.Chance = &chance;
    const auto home = origin;
    Obey(std::move(words));
    origin = home;
}

// What stands before a shape tells when, where and how often it is drawn.
void PixelMapsPen::Obey(Words words)
{
    static const std::map<std::string, std::function<void(PixelMapsPen&, Words&)>> shapes = {
        {"ball", &PixelMapsPen::Ball},
        {"limb", &PixelMapsPen::Limb},
        {"box", &PixelMapsPen::Box},
        {"poly", [](PixelMapsPen& pen, Words& words) { pen.Polygon(words, false); }},
        {"blob", [](PixelMapsPen& pen, Words& words) { pen.Polygon(words, true); }},
        {"curve", &PixelMapsPen::Curve},
        {"turn", &PixelMapsPen::Turn},
        {"edge", [](PixelMapsPen& pen, Words& words) { pen.edge = pen.One(words.Text()); }},
        {"star", &PixelMapsPen::Star},
        {"beams", &PixelMapsPen::Beams},
        {"over", &PixelMapsPen::OnlyOver},
        {"ring", [](PixelMapsPen& pen, Words& words) { pen.Ring(words, false); }},
        {"arc", [](PixelMapsPen& pen, Words& words) { pen.Ring(words, true); }},
        {"rect", &PixelMapsPen::Rectangle},
        {"frame", &PixelMapsPen::Frame},
        {"line", &PixelMapsPen::Stroke},
        {"dot", &PixelMapsPen::Dots},
        {"text", &PixelMapsPen::Text},
        {"glow", [](PixelMapsPen& pen, Words& words) { pen.Light(words, true); }},
        {"light", [](PixelMapsPen& pen, Words& words) { pen.Light(words, false); }},
        {"fall", &PixelMapsPen::Fall},
        {"outline", &PixelMapsPen::OutlineSoFar},
        {"wipe", &PixelMapsPen::Wipe},
        {"fade", &PixelMapsPen::Fade},
        {"thin", &PixelMapsPen::Thin},
        {"mirror", &PixelMapsPen::Mirror},
        {"use", &PixelMapsPen::Use},
        {"figure", &PixelMapsPen::Portray},
        {"sparks", &PixelMapsPen::Sparks},
        {"puffs", &PixelMapsPen::Puffs},
        {"bolt", &PixelMapsPen::Bolt},
        {"smoke", [](PixelMapsPen& pen, Words& words) { pen.Smoke(words, Ending::Curls); }},
        {"soot", [](PixelMapsPen& pen, Words& words) { pen.Smoke(words, Ending::Dust); }},
        {"foam", [](PixelMapsPen& pen, Words& words) { pen.Smoke(words, Ending::Holes); }},
        {"shards", &PixelMapsPen::Shards},
        {"drips", &PixelMapsPen::Drips},
        {"crystal", &PixelMapsPen::Crystal},
        {"serpent", &PixelMapsPen::Serpent},
        {"burst", &PixelMapsPen::Burst},
        {"flame", &PixelMapsPen::Flame},
        {"spray", &PixelMapsPen::Spray},
        {"splash", &PixelMapsPen::Splash},
        {"shock", &PixelMapsPen::Shock},
        {"neon", &PixelMapsPen::Neon},
        {"leaves", &PixelMapsPen::Leaves},
        {"joints", &PixelMapsPen::Masonry},
        {"tint", &PixelMapsPen::Tint},
        {"reflect", &PixelMapsPen::Reflect},
        {"rim", &PixelMapsPen::Rim},
        {"house", &PixelMapsPen::House},
        {"lean", &PixelMapsPen::Lean},
    };
    std::string verb = words.Text();
    for (;; verb = words.Text()) {
        if (verb == "+")
            edged = true;
        else if (verb == "~")
            kept = true;
        else if (verb[0] == '@') {
            const size_t dash = verb.find('-');
            const int first = std::stoi(verb.substr(1)),
                      last = dash == std::string::npos ? first : std::stoi(verb.substr(dash + 1));
            if (frame < first || frame > last)
                return;
        } else if (verb == "at") {
            origin.X += words.Whole();
            origin.Y += words.Whole();
        } else if (verb == "on") {
            if (Pencil().Get(0, 0) != One(words.Text()))
                return;
        } else if (verb[0] == '?') {
            if (!chance.Chance(std::stof(verb.substr(1))))
                return;
        } else if (verb[0] == 'x' && std::isdigit(uint8_t(verb[1]))) {
            const int stepX = words.Whole(), stepY = words.Whole();
            const auto first = origin;
            for (int i = 0; i < std::stoi(verb.substr(1)); ++i) {
                origin = {first.X + i * stepX, first.Y + i * stepY};
                Obey(words);
            }
            return;
        } else
            break;
    }

    const auto found = shapes.find(verb);
    if (found == shapes.end())
        throw std::runtime_error("no shape is called \"" + verb + "\"");
    found->second(*this, words);
}

void PixelMapsPen::Letters(const std::string& rows, const std::map<char, std::string>& legend)
{
    int x = 0, y = 0;
    for (char letter : rows) {
        if (letter == '\n') {
            x = 0;
            ++y;
            continue;
        }
        const auto found = legend.find(letter);
        if (found == legend.end() && letter != '.' && letter != ' ')
            throw std::runtime_error(std::string("the legend has no letter \"") + letter + "\"");
        if (found != legend.end())
            picture.Set(x, y, Tones(found->second).back());
        ++x;
    }
}

void PixelMapsPen::Outline(const std::string& colour)
{
    ::Outline(picture, Tones(colour).back());
}
