#include "StreetParts.h"

#include <algorithm>
#include <cmath>

using namespace Forge;
using namespace StreetLine;

void PaintSnow(Picture& picture, const StreetColours& colours, int depth)
{
    const Picture bare = picture;
    const auto solid = [&](int x, int y) { return bare.Get(x, y).a > 200; };
    for (int x = 0; x < picture.Width; ++x)
        for (int y = 1; y < picture.Height; ++y)
            if (solid(x, y) && !solid(x, y - 1) && (solid(x - 1, y) || solid(x + 1, y))) {
                for (int fall = 0; fall < depth && solid(x, y + fall); ++fall)
                    picture.Set(x, y + fall, colours(fall + 1 < depth || depth == 1 ? "drift5" : "drift4"));
                y += 12; // twigs and rails below stay bare
            }
}

// Behind the fighters nothing may be as bright or as colourful as they are.
static void Calm(Picture& picture)
{
    constexpr float Knee = 96;
    constexpr int Begins = Ground - 62, Whole = Ground - 48;
    for (int y = Begins; y < Ground; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            const Pixel pixel = picture.Get(x, y + Headroom);
            const float peak = std::max({pixel.r, pixel.g, pixel.b});
            if (peak <= Knee)
                continue;
            const float capped = Knee + (peak - Knee) * 0.55f;
            const Pixel dimmed = Mix({0, 0, 0, pixel.a}, pixel, capped / peak);
            const Pixel calm = Mix(dimmed, {104, 88, 124, pixel.a}, 0.25f * (peak - Knee) / (255 - Knee));
            picture.Set(x, y + Headroom, Mix(pixel, calm, std::min(1.f, float(y - Begins) / (Whole - Begins))));
        }
}

// Paints a lamp's light on the ground: a pool that reaches the fighters' feet, upright streaks in a polished floor, and a torn
// reflection beyond the kerb of a wet street.
void StreetPainter::LightGround(Brush& ground, const StreetLight& light)
{
    const float reach = std::min(light.RadiusX * 1.15f, 58.f), depth = std::min(reach * 0.36f, 17.f);
    ground.Glow(light.X, Foot + 3 + depth * 0.7f, reach, depth, light.Colour, 0.42f * light.Reflection, 5);
    if (light.Reflection > 1) // the pool of a street lamp is brighter in the middle
        ground.Glow(light.X, Foot + 3 + depth * 0.7f, reach * 0.62f, depth * 0.55f, light.Colour, 0.2f * light.Reflection, 2);
    for (int x = -int(reach * 0.4f); theme.Gloss > 0 && x < reach * 0.4f; x += dice.Roll(4, 8)) {
        const int width = dice.Roll(1, 3), length = dice.Roll(34, 50) - std::abs(x);
        for (int row = 0; row < length; ++row)
            for (int column = 0; column < width; ++column)
                ground.Lay(int(light.X) + x + column, Foot + 3 + row,
                    Faded(light.Colour, theme.Gloss * light.Reflection * (4 - row * 4 / length) * 0.14f));
    }
    for (int y = Kerb + 7; theme.IsWet && y < ViewHeight + 4; y += dice.Roll(1, 2)) {
        const float left = 1 - float(y - Kerb) / 44;
        const int half = int(reach * left * dice.Roll(8, 46) / 100), middle = int(light.X) + dice.Roll(-3, 3);
        for (int x = -half; x <= half; ++x)
            ground.Lay(middle + x, y, Faded(light.Colour, light.Reflection * left * (std::abs(x) * 2 < half ? 0.34f : 0.17f)));
    }
}

// Whatever stands on the pavement gets an edge of the nearest lamp's colour, and a dark side away from it.
static void LightThings(Picture& things, const std::vector<StreetLight>& lights, Pixel shade)
{
    const Picture unlit = things;
    const auto isAir = [&](int x, int y) { return unlit.Get(x, y).a < 255; };
    for (int y = 0; y < Headroom + Foot + 6 && !lights.empty(); ++y)
        for (int x = 0; x < things.Width; ++x) {
            if (isAir(x, y))
                continue;
            const auto distance = [&](const StreetLight& light) {
                return std::hypot(x - Overhang - light.X, y - Headroom - light.Y) / (light.RadiusX + 20);
            };
            const StreetLight& lamp = *std::ranges::min_element(lights, {}, distance);
            const int side = lamp.X < x - Overhang ? -1 : 1;
            const float near = std::clamp(1.5f - distance(lamp) * 0.6f, 0.4f, 1.f);
            const Pixel pixel = unlit.Get(x, y);
            const bool isSideLit = isAir(x + side, y) && !isAir(x - side, y), isTopLit = isAir(x, y - 1) && !isAir(x, y + 1);
            if (isSideLit || isTopLit)
                things.Set(x, y, Mix(pixel, lamp.Colour, (isSideLit ? 0.42f : 0.26f) * near));
            else if (!isAir(x + side, y) && (isAir(x - side, y) || isAir(x - 2 * side, y)))
                things.Set(x, y, Mix(pixel, shade, 0.34f));
        }
}

// Makes a sign go dark for a moment now and then. Its dark picture is made from the finished wall, and so keeps light and shade.
void StreetPainter::Blinks(int x, int y, int width, int height)
{
    Picture dark(width, height);
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column)
            dark.Set(column, row, Mix(walls.Get(x + column, y + row), colours("iron2"), 0.72f));
    const float lit = dice.Roll(20, 45) / 10.f;
    front.Movers.push_back(
        {x, y, {{}, dark, {}, dark, {}, dark}, {lit, 0.07f, 0.09f, 0.05f, lit * 0.6f, 0.12f}, "Background_1", 1});
}

StreetFront StreetPainter::Finish()
{
    // The walls get darker towards the ground, so that figures stand out in front of them.
    walls.Tint(0, 30, front.Walls.Width, Foot - 30, colours("plum1"), 0.f, 0.34f);
    Picture shine(front.Things.Width, front.Things.Height);
    Brush pavement(shine, Overhang, Headroom);
    for (const StreetLight& light : front.Lights) {
        walls.Light(light.X, light.Y, light.RadiusX, light.RadiusY, light.Colour, light.Strength);
        LightGround(pavement, light);
    }
    if (theme.IsSnowy) {
        PaintSnow(front.Walls, colours, 3);
        PaintSnow(front.Things, colours, 2);
    }
    Calm(front.Walls);
    Calm(front.Things);
    LightThings(front.Things, front.Lights, colours("plum1"));
    if (theme.Gloss > 0)
        Scenery::Reflection(walls, pavement, {0, Foot, front.Walls.Width, ViewHeight - Foot}, theme.Gloss, 0);
    for (const auto& [x, y, width, height] : front.Flickering)
        Blinks(x, y, width, height);
    for (int y = 0; y < Foot + Headroom; ++y) // the light on the ground must not cover the walls
        for (int x = 0; x < shine.Width; ++x)
            shine.Set(x, y, {});
    Blend(shine, front.Things);
    front.Things = std::move(shine);
    return std::move(front);
}
