#include "StreetParts.h"

#include <algorithm>
#include <cmath>

using namespace Forge;
using namespace StreetLine;

namespace {

struct Cloud {
    float X, Y, Length, Height;
};

// Flat evening clouds: puffs on a level base, the underside lit by the sun that has nearly gone.
void PaintCloud(Brush& sky, Dice& dice, const Cloud& cloud, Pixel body, Pixel lit, Pixel edge)
{
    const int puffs = int(cloud.Length / 9) + 2;
    std::vector<float> top(size_t(cloud.Length) + 1, 0.f);
    for (int i = 0; i < puffs; ++i) {
        const float centre = cloud.Length * (i + 0.5f) / puffs + dice.Roll(-4, 4);
        const float middle = 1 - std::abs(centre / cloud.Length * 2 - 1);
        const float radius = cloud.Length / puffs * (0.8f + dice.Roll(0, 8) * 0.1f),
                    height = cloud.Height * (0.25f + 0.75f * middle) * (0.6f + dice.Roll(0, 4) * 0.1f);
        for (size_t x = 0; x < top.size(); ++x) {
            const float away = (x - centre) / radius;
            if (std::abs(away) < 1)
                top[x] = std::max(top[x], height * std::sqrt(1 - away * away));
        }
    }
    for (size_t x = 0; x < top.size(); ++x) {
        const int rise = int(std::lround(top[x])), left = int(cloud.X + x), base = int(cloud.Y);
        if (rise < 1)
            continue;
        const int belly = int(std::lround(top[x] * 0.35f));
        for (int y = -rise; y <= belly; ++y) {
            const float place = float(y + rise) / (rise + belly + 1);
            const Pixel tone = place > 0.8f ? edge : place + (DitherAt(left, base + y) - 0.5f) * 0.35f > 0.52f ? lit : body;
            sky.Dot(left, base + y, tone);
        }
    }
}

}

Picture PaintSky(const StreetColours& colours, int width, const YAML::Node& sky)
{
    Picture picture(width, Headroom + ViewHeight - 40);
    Brush brush(picture, 0, Headroom);
    Dice dice(sky["seed"].as<int>(1));
    const std::string first = sky["colours"].as<std::string>("dusk");
    Ramp tones;
    for (const char* number : {"01", "02", "03", "04", "05", "06", "07", "08", "09", "10", "11", "12"})
        tones.push_back(colours(first + number));
    brush.Rect(0, -Headroom, width, 12, tones[0]);
    brush.Fall(0, -28, width, 96,
        {tones[1], tones[2], tones[3], tones[4], tones[5], tones[6], tones[7], tones[8], tones[9], tones[10], tones[11]}, 0.3f);
    brush.Rect(0, 68, width, 72, tones[11]);

    for (int star = width / 9; star > 0; --star) {
        const int x = dice.Roll(2, width - 3), y = dice.Roll(-Headroom, 34);
        brush.Dot(x, y, Mix(brush.Get(x, y), colours("white"), y < 10 && dice.Chance(0.3f) ? 0.75f : 0.35f));
    }
    if (sky["sun"]) {
        const int x = sky["sun"][0].as<int>(), y = sky["sun"][1].as<int>();
        for (int ring = 4; ring > 0; --ring)
            brush.Light(x, y, 34 + ring * 13, 34 + ring * 11, tones[10], 0.13f, 3);
        brush.Disc(x, y, 25, 25, colours("sun2"));
        brush.Disc(x, y - 1, 23.5f, 23.5f, colours("sun3"));
        brush.Disc(x - 2, y - 5, 17, 16, colours("room7"));
        for (int bar = 0; bar < 4; ++bar) // thin clouds across its lower half
            brush.Rect(x - 30 + bar * 3, y + 6 + bar * 5, 60 - bar * 7, 1 + bar / 2, tones[size_t(9 - bar / 2)]);
    }
    if (const YAML::Node moon = sky["moon"]) {
        const int x = moon[0].as<int>(), y = moon[1].as<int>(), size = moon[2].as<int>(15);
        for (int ring = 4; ring > 0; --ring)
            brush.Light(x, y, size + ring * 12, size + ring * 10, colours("moon3"), 0.16f, 4);
        brush.Disc(x, y, size, size, colours("moon2"));
        brush.Disc(x - 1, y - 1, size - 1.5f, size - 1.5f, colours("moon3"));
        for (auto [dx, dy, crater] : {std::tuple{5, 4, 4}, {-6, 5, 3}, {2, -7, 3}, {-5, -4, 2}})
            brush.Disc(x + dx * size / 15.f, y + dy * size / 15.f, crater * size / 15.f, crater * size / 15.f, colours("moon2"));
    }
    const int clouds = sky["clouds"].as<int>(width / 55);
    for (int i = 0; i < clouds; ++i) {
        const float y = 6 + 78.f * (i + 0.5f) / clouds + dice.Roll(-5, 5);
        const float length = std::min<float>(width - 8, 34 + y * 0.9f + dice.Roll(0, 50));
        const size_t tone = size_t(std::clamp((y + 28) / 8.7f, 0.f, 10.f));
        PaintCloud(brush, dice, {float(dice.Roll(3, std::max(4, int(width - length) - 4))), y, length, 4 + (90 - y) * 0.07f},
            Mix(tones[std::max<size_t>(tone, 1) - 1], tones[4], 0.4f), tones[std::min<size_t>(tone + 2, 10)],
            tones[std::min<size_t>(tone + 4, 11)]);
    }
    return picture;
}

// Towers in the haze, two rows deep.
Picture PaintSkyline(const StreetColours& colours, int width, const YAML::Node& skyline)
{
    Picture picture(width, Headroom + ViewHeight - 40);
    Brush brush(picture, 0, Headroom);
    Dice dice(skyline["seed"].as<int>(1));
    const Ramp far = colours.Ramp(skyline["colours"].as<std::string>("far"));
    const Pixel haze = colours(skyline["haze"].as<std::string>("dusk09")),
                lamp = colours(skyline["lamps"].as<std::string>("dusk11"));
    const int base = skyline["height"].as<int>(44);
    for (int row = 0; row < 2; ++row) {
        const Pixel body = row ? far[0] : far[2], edge = row ? far[2] : far[3];
        for (int x = 0; x < width;) {
            int tower = dice.Roll(13, 27);
            if (width - x - tower < 13)
                tower = width - x;
            const int top = 108 - base - dice.Roll(0, row ? 26 : 44) + row * 20;
            brush.Rect(x, top, tower, 140 - top, body);
            brush.Rect(x, top, 1, 140 - top, edge);
            brush.Rect(x, top, tower, 1, edge);
            const int hat = dice.Roll(0, 5);
            if (hat == 0) { // a spire
                for (int step = 0; step < 5; ++step)
                    brush.Rect(x + 2 + step * tower / 12, top - 2 - step * 2, tower - 4 - step * tower / 6, 2, body);
                brush.Rect(x + tower / 2, top - 20, 1, 10, body);
            } else if (hat == 1) {
                brush.Rect(x + 3, top - 5, tower - 6, 5, body);
                brush.Rect(x + 3, top - 5, tower - 6, 1, edge);
            } else if (hat == 2)
                brush.Rect(x + tower / 3, top - 9, 1, 9, body);
            for (int y = top + 4; y < 116; y += 4)
                for (int window = x + 3; window < x + tower - 2; window += 3)
                    if (dice.Chance(0.2f))
                        brush.Rect(window, y, 1, 2, Mix(body, lamp, row ? 0.6f : 0.4f));
            x += tower;
        }
        // The air between: the lower, the more of the horizon's colour.
        for (int y = 40; y < 140; ++y)
            for (int x = 0; x < width; ++x)
                if (const Pixel old = brush.Get(x, y); old.a)
                    brush.Dot(x, y,
                        Mix(old, haze,
                            std::floor(std::clamp((y - 40) / 100.f, 0.f, 1.f) * 6 + DitherAt(x, y)) / 6 * (row ? 0.35f : 0.5f)));
    }
    return picture;
}

// The edge of a wood: crowns in three rows, the nearest the darkest.
void PaintTreeLine(Brush& brush, Dice& dice, int width, int top, const Ramp& leaf)
{
    for (int row = 0; row < 3; ++row) {
        const int height = top + row * 16;
        brush.Rect(0, height + 14, width, 140 - height - 14, leaf[size_t(2 - row)]);
        const Pixel body = leaf[size_t(2 - row)], lit = leaf[size_t(3 - row)];
        for (int x = 14; x < width + 8; x += dice.Roll(12, 24)) {
            const int size = dice.Roll(12, 19), y = height + dice.Roll(4, 16);
            Scenery::Leaves(brush, dice, std::clamp(x, size - 4, width - size + 4), y, size, size * 0.9f,
                {body, body, Mix(body, lit, 0.45f), lit});
        }
    }
}

// The next street's houses, seen over the roofs and through the gaps.
Picture PaintBackRow(const StreetColours& colours, int width, const YAML::Node& row)
{
    Picture picture(width, Headroom + ViewHeight - 40);
    Brush brush(picture, 0, Headroom);
    Dice dice(row["seed"].as<int>(1));
    const Ramp wall = colours.Ramp(row["colours"].as<std::string>("near"));
    const Pixel lamp = colours("room5"), bulb = colours("room6");
    if (row["trees"])
        PaintTreeLine(brush, dice, width, row["height"].as<int>(58), wall);
    for (int x = row["trees"] ? width : 0; x < width;) {
        int house = dice.Roll(36, 72);
        if (width - x - house < 36)
            house = width - x;
        const int top = row["height"].as<int>(48) + dice.Roll(-16, 22);
        const bool light = dice.Chance(0.5f);
        const Pixel body = light ? Mix(wall[1], wall[2], 0.6f) : wall[1];
        brush.Rect(x, top, house, 140 - top, body);
        brush.Rect(x, top, house, 1, wall[4]);
        brush.Rect(x, top + 1, house, 2, wall[3]);
        brush.Rect(x, top + 3, house, 1, wall[0]);
        brush.Rect(x, top, 1, 140 - top, wall[3]);
        brush.Rect(x + house - 2, top + 3, 2, 140 - top, wall[0]);
        for (int y = top + 9; y < 128; y += 13)
            for (int window = x + 6; window + 6 < x + house; window += 11) {
                const bool lit = dice.Chance(0.27f);
                brush.Rect(window, y, 6, 8, lit ? Mix(lamp, body, 0.3f) : wall[0]);
                if (lit) {
                    brush.Rect(window, y, 6, 3, Mix(bulb, body, 0.3f));
                    brush.Rect(window + 3, y, 1, 8, body);
                } else
                    brush.Rect(window, y, 6, 1, Mix(wall[0], wall[2], 0.7f));
                brush.Rect(window - 1, y + 8, 8, 1, wall[3]);
            }
        const int kind = dice.Roll(0, 5), middle = x + house / 2;
        if (kind <= 1) { // water tower
            for (int leg : {-7, 0, 6})
                brush.Rect(middle + leg, top - 9, 1, 9, wall[1]);
            brush.Rect(middle - 8, top - 23, 16, 14, wall[1]);
            brush.Rect(middle - 8, top - 23, 5, 14, wall[2]);
            brush.Rect(middle - 8, top - 23, 1, 14, wall[3]);
            for (int step = 0; step < 5; ++step)
                brush.Rect(middle - 8 + step * 2 - (step == 0), top - 24 - step, 16 - step * 4 + 2 * (step == 0), 1,
                    step == 0 ? wall[3] : wall[2]);
        } else if (kind == 2) {
            brush.Rect(x + 6, top - 9, 8, 9, wall[2]);
            brush.Rect(x + 6, top - 9, 8, 1, wall[4]);
            brush.Rect(x + 18, top - 6, 5, 6, wall[1]);
        } else if (kind == 3) {
            brush.Rect(middle, top - 22, 1, 22, wall[2]);
            for (int bar = 0; bar < 4; ++bar)
                brush.Rect(middle - 4 + bar, top - 20 + bar * 3, 9 - bar * 2, 1, wall[2]);
        } else if (kind == 4) {
            brush.Rect(middle - 9, top - 11, 18, 11, wall[1]);
            brush.Rect(middle - 9, top - 11, 18, 1, wall[3]);
            brush.Rect(middle - 5, top - 7, 4, 7, wall[0]);
        }
        x += house;
    }
    brush.Tint(0, 40, width, 100, colours(row["haze"].as<std::string>("dusk05")), 0.f, 0.35f);
    return picture;
}
