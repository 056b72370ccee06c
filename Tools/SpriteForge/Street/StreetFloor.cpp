/*
 * Paints the ground of a street: paving slabs, a kerb, then a road or meadow, with puddles, cracks
 * and other marks on top. PaintFloor builds one painter and uses it for a single picture. All
 * steps draw through the same brush and dice, and later ones cover earlier ones, so their order
 * decides both what stays visible and which random details appear.
 */
#include "StreetParts.h"

#include <algorithm>
#include <cmath>

using namespace Forge;
using namespace StreetLine;

namespace {

constexpr int RoadTop = Kerb + 5, Bottom = ViewHeight + Footroom;

// Pavement, kerb, and what lies beyond it. Joints lean, as they would for somebody standing in the middle of the view.
class StreetFloor {
public:
    StreetFloor(const StreetTheme& theme, int width, const YAML::Node& source)
        : theme(theme)
        , source(source)
        , width(width)
        , said(WordsOf(source, theme.Pieces.at("Floor")))
    {
    }

    Picture Paint();

private:
    void Pavement();
    void Meadow();
    void Mark(const YAML::Node& mark);
    void Puddle(int x, int length);
    void Crack(int x);
    // Each piece gets the floor's full width and height, whatever its x, and the same words as the
    // floor itself.
    void Piece(const std::string& name, int x) { PaintPiece(picture, theme, dice, name, {x, 0, width, Bottom}, said); }

    // Only references to theme and source are kept, so both must outlive the painter.
    const StreetTheme& theme;
    const StreetColours& colours = theme.Colours;
    const YAML::Node& source;
    const int width;
    StreetWords said;
    // Members are initialised in the order of declaration: picture must precede the brush that
    // draws on it, and said must precede stone, which looks up its ramp there.
    Picture picture{width, Headroom + Bottom};
    Brush brush{picture, 0, Headroom};
    Dice dice{source["seed"].as<uint32_t>(1)};
    const Ramp stone = colours.Ramp(said.at("stone")), road = colours.Ramp("road");
    const Pixel dark = colours("plum1");
    // These tones need a stone ramp of at least five entries.
    const Pixel joint = stone[2], slab = Mix(stone[2], stone[3], 0.45f), lit = Mix(stone[3], stone[4], 0.15f);
};

Picture StreetFloor::Paint()
{
    Pavement();
    Piece("Kerb", 0);
    if (said["road"] == "meadow")
        Meadow();
    else
        Piece(said["road"], 0);
    for (const YAML::Node& mark : source["marks"])
        Mark(mark);
    // A member is not moved on return by itself. The move leaves the painter without its picture,
    // so Paint works once.
    return std::move(picture);
}

// Draws a mark on the floor. Puddles and cracks are drawn here, all others are pieces of the kit.
void StreetFloor::Mark(const YAML::Node& mark)
{
    // The kind and x have no fallback, so a mark lacking either throws.
    const std::string kind = mark["is"].as<std::string>();
    const int x = mark["x"].as<int>();
    if (kind == "puddle")
        Puddle(x, mark["length"].as<int>(40));
    else if (kind == "crack")
        Crack(x);
    else
        Piece(kind, x);
}

void StreetFloor::Pavement()
{
    // The rows of slabs get deeper towards the viewer: 4, 6 and 8 pixels, then the rest down to
    // the kerb.
    static const int rows[] = {Foot, Foot + 4, Foot + 10, Foot + 18, Kerb};
    for (int row = 0; row < 4; ++row) {
        const int top = rows[row], height = rows[row + 1] - top;
        for (int cell = -1; cell * 32 < width + 32; ++cell) { // slabs of slightly different stone
            const int roll = dice.Roll(0, 9);
            const Pixel face = roll < 2 ? Mix(slab, lit, 0.5f) : roll < 4 ? Mix(slab, joint, 0.35f) : slab;
            for (int y = 0; y < height; ++y) {
                // Joints shift 3 columns for every 4 rows, and odd rows are set off by half a
                // slab.
                const int lean = (top + y - Foot) * 3 / 4 + (row & 1 ? 16 : 0);
                for (int x = 0; x < 32; ++x) {
                    // Wraps slabs round the picture's edges, so both sides join up. The second
                    // remainder handles negative columns: -32 in a width of 320 becomes 288.
                    const int column = (((cell * 32 + x + lean) % width) + width) % width;
                    // Only the left column and bottom row are joints, so neighbouring slabs share
                    // one line instead of doubling it.
                    const bool seam = x == 0 || y == height - 1;
                    brush.Dot(column, top + y, seam ? joint : y == 0 && row ? Mix(face, lit, 0.6f) : face);
                }
            }
        }
    }
    for (int y = 0; y < 5; ++y) // shade at the foot of the walls
        for (int x = 0; x < width; ++x)
            brush.Dot(x, Foot + y, Mix(brush.Get(x, Foot + y), dark, 0.6f - y * 0.12f));
    for (int speck = width / 3; speck > 0; --speck) {
        // Keeps specks below the five shaded rows and above the last joint at Kerb - 1.
        const int x = dice.Roll(0, width - 1), y = dice.Roll(Foot + 5, Kerb - 2);
        brush.Dot(x, y, dice.Chance(0.5f) ? joint : lit);
    }
}

void StreetFloor::Meadow()
{
    const Ramp leaf = colours.Ramp("bush");
    const Pixel light = Mix(leaf[1], leaf[2], 0.35f);
    brush.Fall(0, RoadTop, width, Bottom - RoadTop, {light, leaf[1], leaf[1], leaf[0]}, 0.3f);
    brush.Rect(0, RoadTop, width, 2, dark);
    for (int tuft = width / 4; tuft > 0; --tuft) { // three blades each
        // These limits keep all three blades inside the picture and the tallest just below the
        // dark strip at the top.
        const int x = dice.Roll(1, width - 3), y = dice.Roll(RoadTop + 5, Bottom - 1);
        const Pixel blade = Mix(leaf[2], leaf[1], float(y - RoadTop) / (Bottom - RoadTop));
        brush.Rect(x - 1, y - 1, 1, 2, blade);
        brush.Rect(x, y - 3, 1, 4, blade);
        brush.Rect(x + 1, y - 2, 1, 3, leaf[0]);
        if (dice.Chance(0.1f))
            brush.Dot(x, y - 4, colours(dice.Chance(0.5f) ? "love3" : "room6"));
    }
}

// Draws a puddle that mirrors the sky.
void StreetFloor::Puddle(int x, int length)
{
    const Ramp sky = {colours("dusk05"), colours("dusk07"), colours("dusk09")};
    for (int y = -4; y <= 4; ++y)
        for (int column = -length; column <= length; ++column) {
            // An ellipse with a rippled rim: a sine moves the border by up to 0.16. At y = 4 the
            // value is at least 16 / 14 - 0.16 = 0.98, so the outermost rows stay dry.
            const float edge = float(column * column) / (length * length) + y * y / 14.f + 0.16f * std::sin(column * 0.45f + y);
            if (edge < 0.86f)
                brush.Dot(
                    x + column, 167 + y, Mix(road[0], sky[size_t(std::clamp((y + 4) / 3, 0, 2))], edge > 0.7f ? 0.2f : 0.42f));
        }
    brush.Rect(x - length / 3, 165, length / 2, 1, Mix(road[0], colours("dusk11"), 0.6f));
}

void StreetFloor::Crack(int x)
{
    // A step may stay on its row while x moves, so the crack also runs sideways, on the whole to
    // the right.
    for (int y = Foot + 8; y < Kerb - 1; y += dice.Roll(0, 1), x += dice.Roll(-1, 2))
        brush.Dot(x, y, stone[1]);
}

}

Picture PaintFloor(const StreetTheme& theme, int width, const YAML::Node& floor)
{
    return StreetFloor(theme, width, floor).Paint();
}
