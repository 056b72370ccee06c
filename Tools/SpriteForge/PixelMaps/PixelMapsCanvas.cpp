/*
 * Lays shapes on a picture and decides which colour each pixel gets. A material's name becomes a
 * ramp of tones in Tones. Fill samples a solid into a Mask, derives heights and slopes from it
 * unless the solid tells its own directions, and picks tones by the light. Shade asks a function
 * for a colour index instead. Both go through Source, which leads from a pixel back to the shape's
 * own coordinates, and through Takes, which can confine a shape to what is painted already.
 */
#include "PixelMapsCanvas.h"

using namespace Forge;

namespace PixelMaps {

namespace {

// Returns how much light a surface gets. The light comes from the upper left, in front of the picture.
float Lit(Direction normal)
{
    const float length = std::sqrt(normal.X * normal.X + normal.Y * normal.Y + normal.Z * normal.Z);
    // The light's direction has a length of about 1, so the result lies between about -1 and 1. A
    // normal of length 0 isn't allowed, because of the division.
    return (normal.X * -0.48f + normal.Y * -0.62f + normal.Z * 0.62f) / length;
}

// A surface that faces the viewer has the last tone but one. The last tone is left to surfaces that face the light.
Pixel ToneFor(float light, const Ramp& tones)
{
    // Each limit that the light falls short of goes one tone down from the lightest. A surface
    // facing the viewer gets 0.62, which is below 0.9 but not 0.52: one step down. Short ramps
    // stop at their darkest tone.
    static const float limits[] = {0.9f, 0.52f, 0.2f, -0.12f, -0.4f};
    size_t down = 0;
    while (down < 5 && light < limits[down])
        ++down;
    return tones[tones.size() - 1 - std::min(down, tones.size() - 1)];
}

// With {red: blue}, "red" becomes "blue" and "red3" becomes "blue3".
std::string Renamed(const std::string& material, const Renames& renames)
{
    // The full name is tried first, so an entry for "red3" wins over the one for "red".
    if (const auto renamed = renames.find(material); renamed != renames.end())
        return renamed->second;
    if (!material.empty() && std::isdigit(material.back())) {
        const size_t number = material.find_last_not_of("0123456789") + 1;
        if (const auto ramp = renames.find(material.substr(0, number)); ramp != renames.end())
            return ramp->second + material.substr(number);
    }
    return material;
}

}

// The pixels that a solid covers.
struct Canvas::Mask {
    int Width, Height;
    int Left, Top, Right, Bottom; // it covers nothing outside
    std::vector<char> Covered;

    // Places outside the picture count as empty, so neighbours of border pixels can be asked for.
    bool Holds(int x, int y) const { return x >= 0 && y >= 0 && x < Width && y < Height && Covered[size_t(y) * Width + x]; }
    void ForEach(const std::function<void(int x, int y)>& visit) const
    {
        for (int y = Top; y < Bottom; ++y)
            for (int x = Left; x < Right; ++x)
                visit(x, y);
    }
    std::vector<float> Heights(float bevel) const;
    Direction Slope(const std::vector<float>& heights, int x, int y) const;
};

// Returns how far each pixel stands out, if the solid rises from its edge like a quarter of a circle.
std::vector<float> Canvas::Mask::Heights(float bevel) const
{
    // The search below visits a square around each covered pixel, so the cap of 14 limits its
    // cost. With a reach of 3, a pixel 1 away from the nearest empty one rises to about 2.45, and
    // from 3 on the surface is level at about 3.46.
    const int reach = int(std::min(bevel, 14.f));
    std::vector<float> heights(Covered.size());
    ForEach([&](int x, int y) {
        if (!Holds(x, y))
            return;
        float nearest = reach + 0.5f;
        for (int dy = -reach; dy <= reach; ++dy)
            for (int dx = -reach; dx <= reach; ++dx)
                if (!Holds(x + dx, y + dy))
                    nearest = std::min(nearest, std::hypot(float(dx), float(dy)));
        const float share = 1 - std::min(nearest, float(reach)) / (reach + 0.5f);
        heights[size_t(y) * Width + x] = std::sqrt(std::max(0.f, 1 - share * share)) * (reach + 0.5f);
    });
    return heights;
}

Direction Canvas::Mask::Slope(const std::vector<float>& heights, int x, int y) const
{
    const auto at = [&](int column, int row) { return Holds(column, row) ? heights[size_t(row) * Width + column] : 0.f; };
    // The height differences span two pixels, hence the 2 for Z. At a left edge the empty
    // neighbour counts as 0, so X is negative and the surface faces left, towards the light.
    return {at(x - 1, y) - at(x + 1, y), at(x, y - 1) - at(x, y + 1), 2};
}

Point Placing::Source(int x, int y) const
{
    if (!IsOn)
        return {x + 0.5f, y + 0.5f};
    // Undoes the placing in reverse: first the shift, then the turn, then the stretch, of which
    // neither part may be 0. With the hinge at 10, 10 and a quarter turn, pixel 10, 14 shows the
    // place 14.5, 9.5.
    const float dx = x + 0.5f - Shift.X - Hinge.X, dy = y + 0.5f - Shift.Y - Hinge.Y;
    return {Hinge.X + (dx * std::cos(Angle) + dy * std::sin(Angle)) / Stretch.X,
        Hinge.Y + (dy * std::cos(Angle) - dx * std::sin(Angle)) / Stretch.Y};
}

// The palette and the renames are held by reference and must outlive the canvas.
Canvas::Canvas(const Forge::Palette& palette, int width, int height, const Renames& renames, Finder finder)
    : Painted(width, height)
    , Palette(palette)
    , Swaps(renames)
    , Find(std::move(finder))
    , Extent{width, height}
    , Edge(palette.At("outline"))
{
}

Brush Canvas::PencilFor(Picture& picture) const
{
    return Whole ? Brush(picture, OriginX, OriginY, OriginX - Whole->X, OriginY - Whole->Y) : Brush(picture, OriginX, OriginY);
}

Ramp Canvas::Tones(const std::string& asked) const
{
    // Splitting at the last two colons lets the first colour be a mix itself. This test comes
    // before the one for "*", so a mixed colour may be a faded one.
    if (const size_t last = asked.rfind(':'); last != std::string::npos) { // "red3:white:0.3"
        const size_t first = asked.rfind(':', last - 1);
        if (first == std::string::npos)
            throw std::runtime_error("a mixed colour is written red3:white:0.3");
        const Pixel one = One(asked.substr(0, first)), other = One(asked.substr(first + 1, last - first - 1));
        return {Mix(one, other, std::stof(asked.substr(last + 1)))};
    }
    if (const size_t star = asked.find('*'); star != std::string::npos) { // "white*0.3"
        Ramp tones = Tones(asked.substr(0, star));
        for (Pixel& tone : tones)
            tone = Faded(tone, std::stof(asked.substr(star + 1)));
        return tones;
    }
    if (asked == "dipped")
        return {Dipped};
    std::string material = asked;
    int shift = 0; // "red-", "red++"
    // The signs are taken off before renaming, so "red-" still finds an entry for "red". They move
    // ramps; a single colour is returned as it is.
    while (material.size() > 1 && (material.back() == '-' || material.back() == '+')) {
        shift += material.back() == '+' ? 1 : -1;
        material.pop_back();
    }
    material = Renamed(material, Swaps);
    if (material == "clear" || Palette.All().contains(material))
        return {Palette.At(material)};
    Ramp ramp;
    for (int tone = 1; Palette.All().contains(material + std::to_string(tone)); ++tone)
        ramp.push_back(Palette.At(material + std::to_string(tone)));
    // The ramp is asked for five tones, so the overload below adds a lighter fifth one.
    const size_t number = material.find_last_not_of("12345") + 1;
    if (ramp.empty() && number + 1 == material.size()) { // "brick5" of a ramp with only four tones
        const size_t tone = size_t(material.back() - '0');
        return {Tones(material.substr(0, number), tone)[tone - 1]};
    }
    if (ramp.empty())
        throw std::runtime_error("no colour and no ramp is called \"" + material + "\"");
    // The ramp keeps its length: "red-" drops the lightest tone and puts a darker one in front. A
    // single tone is left alone, as nothing would remain to mix from.
    for (; shift < 0 && ramp.size() > 1; ++shift) {
        ramp.pop_back();
        ramp.insert(ramp.begin(), Mix(ramp.front(), Palette.At("outline"), 0.4f));
    }
    for (; shift > 0 && ramp.size() > 1; --shift) {
        ramp.erase(ramp.begin());
        ramp.push_back(Mix(ramp.back(), Palette.At("white"), 0.5f));
    }
    return ramp;
}

Ramp Canvas::Tones(const std::string& material, size_t count) const
{
    Ramp tones = Tones(material);
    while (tones.size() < count)
        tones.push_back(Mix(tones.back(), Palette.At("white"), 0.35f));
    return tones;
}

Canvas::Mask Canvas::Cover(const Solid& solid) const
{
    const int width = Painted.Width, height = Painted.Height;
    // The bounds are in the shape's coordinates and say nothing once it is turned, so the whole
    // picture is searched. The margins leave room for the dark edge, which lies just outside the
    // solid.
    const Solid::Box bounds = Turned.IsOn ? Solid::Box() : solid.Bounds;
    Mask mask{width, height, std::max(0, int(bounds.Left) + OriginX - 2), std::max(0, int(bounds.Top) + OriginY - 2),
        std::min(width, int(bounds.Right) + OriginX + 3), std::min(height, int(bounds.Bottom) + OriginY + 3),
        std::vector<char>(size_t(width) * height)};
    mask.ForEach([&](int x, int y) {
        const Point at = Source(x, y);
        mask.Covered[size_t(y) * width + x] = solid.Holds(at.X, at.Y);
    });
    return mask;
}

void Canvas::DrawEdge(const Mask& mask)
{
    mask.ForEach([&](int x, int y) {
        const bool isBeside = mask.Holds(x - 1, y) || mask.Holds(x + 1, y) || mask.Holds(x, y - 1) || mask.Holds(x, y + 1);
        if (!mask.Holds(x, y) && isBeside && Takes(x, y))
            Painted.Set(x, y, Edge);
    });
}

void Canvas::Fill(const Solid& solid, const std::string& material)
{
    const Ramp tones = Tones(material);
    const Mask mask = Cover(solid);
    if (IsEdged)
        DrawEdge(mask);
    const bool isFlat = tones.size() == 1;
    // The costly search for heights is skipped where no slope will be asked for.
    const std::vector<float> heights = isFlat || solid.Faces ? std::vector<float>() : mask.Heights(solid.Bevel);
    const auto toneAt = [&](int x, int y) {
        if (isFlat)
            return tones[0];
        const Point at = Source(x, y);
        return ToneFor(Lit(solid.Faces ? solid.Faces(at.X, at.Y) : mask.Slope(heights, x, y)), tones);
    };
    mask.ForEach([&](int x, int y) {
        if (!mask.Holds(x, y) || !Takes(x, y))
            return;
        const Pixel tone = toneAt(x, y);
        // A fully clear tone replaces the pixel and so erases it; a half clear one is blended over
        // it.
        Painted.Set(x, y, tone.a && tone.a < 255 ? Over(Painted.Get(x, y), tone) : tone);
    });
}

void Canvas::Shade(Words& words, const std::function<float(float x, float y)>& tone)
{
    Ramp colours;
    do {
        const Ramp more = Tones(words.Text());
        colours.insert(colours.end(), more.begin(), more.end());
    } while (words.More());
    // A layer of its own lets the outline follow this shape alone, and leaves Painted unchanged
    // for Takes until the end.
    Picture layer(Painted.Width, Painted.Height);
    for (int y = 0; y < layer.Height; ++y)
        for (int x = 0; x < layer.Width; ++x) {
            const Point at = Source(x, y);
            if (const float value = tone(at.X, at.Y); value >= 0 && Takes(x, y))
                layer.Set(x, y, colours[std::min(size_t(value), colours.size() - 1)]);
        }
    if (IsEdged)
        Outline(layer, Edge);
    Blend(Painted, layer);
}

}
