/*
 * Paints the three layers of scenery furthest from the viewer: the sky, the distant towers, and
 * the next street's houses or trees. Each has its own picture of the same size, with a brush whose
 * y = 0 lies Headroom rows down, so negative heights reach into the headroom. YAML settings choose
 * colours, heights and amounts. Every function owns dice seeded from its node, so equal settings
 * repeat the picture, while an added, removed or reordered roll changes whatever is drawn after
 * it.
 */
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
    // A length of 45 gives 45 / 9 + 2 = 7 puffs. They write into one height per column, so
    // overlapping puffs merge into a single outline.
    const int puffs = int(cloud.Length / 9) + 2;
    std::vector<float> top(size_t(cloud.Length) + 1, 0.f);
    for (int i = 0; i < puffs; ++i) {
        const float centre = cloud.Length * (i + 0.5f) / puffs + dice.Roll(-4, 4);
        // About 1 in the middle of the cloud and 0 at its ends, so the end puffs keep only a
        // quarter of the height.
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
        // The belly hangs below the base by 35% of the rise. A column 20 high gets a belly of 7,
        // so 28 rows in all, and takes the edge tone from y = 3 down, where 23 / 28 passes 0.8.
        // Dither only roughens the border between body and lit.
        const int belly = int(std::lround(top[x] * 0.35f));
        for (int y = -rise; y <= belly; ++y) {
            const float place = float(y + rise) / (rise + belly + 1);
            const Pixel tone = place > 0.8f ? edge : place + (DitherAt(left, base + y) - 0.5f) * 0.35f > 0.52f ? lit : body;
            sky.Dot(left, base + y, tone);
        }
    }
}

}

Picture PaintSky(const StreetTheme& theme, int width, const YAML::Node& sky)
{
    const StreetColours& colours = theme.Colours;
    Picture picture(width, Headroom + ViewHeight - 40);
    Brush brush(picture, 0, Headroom);
    Dice dice(sky["seed"].as<int>(1));
    const std::string first = sky["colours"].as<std::string>("dusk");
    Ramp tones;
    for (const char* number : {"01", "02", "03", "04", "05", "06", "07", "08", "09", "10", "11", "12"})
        tones.push_back(colours(first + number));
    brush.Rect(0, -Headroom, width, 12, tones[0]);
    // The fall covers rows -28 to 68, exactly where the flat rectangle of its last tone takes
    // over.
    brush.Fall(0, -28, width, 96,
        {tones[1], tones[2], tones[3], tones[4], tones[5], tones[6], tones[7], tones[8], tones[9], tones[10], tones[11]}, 0.3f);
    brush.Rect(0, 68, width, 72, tones[11]);

    // Stars come before sun, moon and clouds, so that those are painted over them. The second,
    // brightening roll happens only above row 10.
    for (int star = width / 9; star > 0; --star) {
        const int x = dice.Roll(2, width - 3), y = dice.Roll(-Headroom, 34);
        brush.Dot(x, y, Mix(brush.Get(x, y), colours("white"), y < 10 && dice.Chance(0.3f) ? 0.75f : 0.35f));
    }
    if (const YAML::Node sun = sky["sun"])
        PaintPiece(picture, theme, dice, "Sun", {sun[0].as<int>(), sun[1].as<int>(), 0, 0}, {{"sky", first}});
    if (const YAML::Node moon = sky["moon"])
        PaintPiece(picture, theme, dice, "Moon", {moon[0].as<int>(), moon[1].as<int>(), moon[2].as<int>(15), 0}, {});
    const int clouds = sky["clouds"].as<int>(width / 55);
    for (int i = 0; i < clouds; ++i) {
        // Clouds are spread evenly from top to bottom, then shifted by up to 5 rows. Lower ones
        // come later and overlap higher ones; they are also longer and flatter.
        const float y = 6 + 78.f * (i + 0.5f) / clouds + dice.Roll(-5, 5);
        const float length = std::min<float>(width - 8, 34 + y * 0.9f + dice.Roll(0, 50));
        // Finds the step of the fall at this height: it starts at -28 and its 11 tones take about
        // 8.7 rows each. For y = 50 this is 78 / 8.7, cut to 8, so the body starts from tones[7],
        // lit is tones[10] and edge is held at tones[11].
        const size_t tone = size_t(std::clamp((y + 28) / 8.7f, 0.f, 10.f));
        // The lower limit of 4 keeps the roll's range valid when a cloud is nearly as wide as the
        // picture.
        PaintCloud(brush, dice, {float(dice.Roll(3, std::max(4, int(width - length) - 4))), y, length, 4 + (90 - y) * 0.07f},
            Mix(tones[std::max<size_t>(tone, 1) - 1], tones[4], 0.4f), tones[std::min<size_t>(tone + 2, 10)],
            tones[std::min<size_t>(tone + 4, 11)]);
    }
    return picture;
}

// Towers in the haze, two rows deep.
Picture PaintSkyline(const StreetTheme& theme, int width, const YAML::Node& skyline)
{
    Picture picture(width, Headroom + ViewHeight - 40);
    Brush brush(picture, 0, Headroom);
    Dice dice(skyline["seed"].as<int>(1));
    const std::string far = skyline["colours"].as<std::string>("far"), lamps = skyline["lamps"].as<std::string>("dusk11");
    const Pixel haze = theme.Colours(skyline["haze"].as<std::string>("dusk09"));
    const int base = skyline["height"].as<int>(44);
    // Row 0 is the far one. Haze follows each row and skips empty pixels, so whatever still shows
    // of row 0 is hazed twice.
    for (int row = 0; row < 2; ++row) {
        const StreetWords said = {{"body", far + (row ? "1" : "3")}, {"edge", far + (row ? "3" : "4")}, {"lamps", lamps},
            {"glow", row ? "0.6" : "0.4"}};
        for (int x = 0; x < width;) {
            int tower = dice.Roll(13, 27);
            // A remainder too narrow for another tower goes to this one, so the row ends exactly
            // at the right edge. With 35 columns left and a roll of 25, the tower becomes 35 wide.
            if (width - x - tower < 13)
                tower = width - x;
            // At the default height the far tops lie between 20 and 64 and the near ones between
            // 58 and 84, which leaves the far row visible above.
            const int top = 108 - base - dice.Roll(0, row ? 26 : 44) + row * 20;
            PaintPiece(picture, theme, dice, "FarTower", {x, top, tower, 140 - top}, said);
            x += tower;
        }
        // Haze in front of the row: the lower, the more of the horizon's colour.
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
static void PaintTreeLine(Brush& brush, Dice& dice, int width, int top, const Ramp& leaf)
{
    for (int row = 0; row < 3; ++row) {
        const int height = top + row * 16;
        // Fills the wood below the crowns in their own body tone, so that they grow out of one
        // mass. The ramp needs at least four tones, as row 0 reads leaf[3] for its light.
        brush.Rect(0, height + 14, width, 140 - height - 14, leaf[size_t(2 - row)]);
        const Pixel body = leaf[size_t(2 - row)], lit = leaf[size_t(3 - row)];
        for (int x = 14; x < width + 8; x += dice.Roll(12, 24)) {
            const int size = dice.Roll(12, 19), y = height + dice.Roll(4, 16);
            // The clamp needs its low bound no higher than its high one: with the largest size,
            // 19, the width must be at least 30.
            Scenery::Leaves(brush, dice, std::clamp(x, size - 4, width - size + 4), y, size, size * 0.9f,
                {body, body, Mix(body, lit, 0.45f), lit});
        }
    }
}

// The next street's houses, seen over the roofs and through the gaps.
Picture PaintBackRow(const StreetTheme& theme, int width, const YAML::Node& row)
{
    Picture picture(width, Headroom + ViewHeight - 40);
    Brush brush(picture, 0, Headroom);
    Dice dice(row["seed"].as<int>(1));
    const std::string wall = row["colours"].as<std::string>("near");
    if (row["trees"])
        PaintTreeLine(brush, dice, width, row["height"].as<int>(58), theme.Colours.Ramp(wall));
    // With trees the loop starts at the right edge, so no house is painted.
    for (int x = row["trees"] ? width : 0; x < width;) {
        int house = dice.Roll(36, 72);
        // As with the towers, the last house takes any remainder under 36 and can so become up to
        // 107 wide.
        if (width - x - house < 36)
            house = width - x;
        const int top = row["height"].as<int>(48) + dice.Roll(-16, 22);
        const std::string body = wall + (dice.Chance(0.5f) ? "2:" + wall + "3:0.6" : "2");
        PaintPiece(picture, theme, dice, "FarHouse", {x, top, house, 140 - top}, {{"wall", wall}, {"body", body}});
        x += house;
    }
    // The tint grows from nothing at row 40 to 0.35 at the bottom, over trees and houses alike.
    brush.Tint(0, 40, width, 100, theme.Colours(row["haze"].as<std::string>("dusk05")), 0.f, 0.35f);
    return picture;
}
