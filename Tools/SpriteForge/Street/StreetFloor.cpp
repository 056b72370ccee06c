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
    StreetFloor(Picture& picture, const StreetColours& colours, const YAML::Node& source)
        : brush(picture, 0, Headroom)
        , colours(colours)
        , source(source)
        , width(picture.Width)
    {
    }

    void Paint();

private:
    void Pavement();
    void KerbStones();
    void Asphalt();
    void Meadow();

    void Manhole(const YAML::Node& mark);
    void Drain(const YAML::Node& mark);
    void Puddle(const YAML::Node& mark);
    void Crack(const YAML::Node& mark);
    void Patch(const YAML::Node& mark);
    void Crossing(const YAML::Node& mark);

    Brush brush;
    const StreetColours& colours;
    const YAML::Node& source;
    const int width;
    Dice dice{source["seed"].as<uint32_t>(1)};
    const Ramp stone = colours.Ramp(source["stone"].as<std::string>("plum")), road = colours.Ramp("road");
    const Pixel dark = colours("plum1");
    const Pixel joint = stone[2], slab = Mix(stone[2], stone[3], 0.45f), lit = Mix(stone[3], stone[4], 0.15f);
};

void StreetFloor::Paint()
{
    static const std::map<std::string, void (StreetFloor::*)()> roads = {
        {"asphalt", &StreetFloor::Asphalt},
        {"meadow", &StreetFloor::Meadow},
    };
    static const std::map<std::string, void (StreetFloor::*)(const YAML::Node&)> marks = {
        {"manhole", &StreetFloor::Manhole},
        {"drain", &StreetFloor::Drain},
        {"puddle", &StreetFloor::Puddle},
        {"crack", &StreetFloor::Crack},
        {"patch", &StreetFloor::Patch},
        {"crossing", &StreetFloor::Crossing},
    };
    Pavement();
    KerbStones();
    (this->*roads.at(source["road"].as<std::string>("asphalt")))();
    for (const YAML::Node& mark : source["marks"]) {
        const auto found = marks.find(mark["is"].as<std::string>());
        if (found == marks.end())
            throw std::runtime_error("no mark on the floor is called \"" + mark["is"].as<std::string>() + "\"");
        (this->*found->second)(mark);
    }
}

void StreetFloor::Pavement()
{
    static const int rows[] = {Foot, Foot + 4, Foot + 10, Foot + 18, Kerb};
    for (int row = 0; row < 4; ++row) {
        const int top = rows[row], height = rows[row + 1] - top;
        for (int cell = -1; cell * 32 < width + 32; ++cell) { // slabs of slightly different stone
            const int roll = dice.Roll(0, 9);
            const Pixel face = roll < 2 ? Mix(slab, lit, 0.5f) : roll < 4 ? Mix(slab, joint, 0.35f) : slab;
            for (int y = 0; y < height; ++y) {
                const int lean = (top + y - Foot) * 3 / 4 + (row & 1 ? 16 : 0);
                for (int x = 0; x < 32; ++x) {
                    const int column = (((cell * 32 + x + lean) % width) + width) % width;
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
        const int x = dice.Roll(0, width - 1), y = dice.Roll(Foot + 5, Kerb - 2);
        brush.Dot(x, y, dice.Chance(0.5f) ? joint : lit);
    }
}

void StreetFloor::KerbStones()
{
    brush.Rect(0, Kerb, width, 1, stone[4]);
    brush.Rect(0, Kerb + 1, width, 1, stone[3]);
    brush.Rect(0, Kerb + 2, width, 3, stone[2]);
    for (int x = 14; x < width; x += 40)
        brush.Rect(x, Kerb, 1, 5, stone[1]);
}

void StreetFloor::Asphalt()
{
    brush.Rect(0, RoadTop, width, Bottom - RoadTop, road[0]);
    brush.Rect(0, RoadTop, width, 2, dark);
    for (int speck = width * 2 / 3; speck > 0; --speck) {
        const int x = dice.Roll(0, width - 3), y = dice.Roll(RoadTop + 3, Bottom - 1);
        brush.Rect(x, y, dice.Roll(1, 3), 1, dice.Chance(0.6f) ? road[1] : dark);
    }
    for (int x = 20; x < width; x += 80) { // the middle line, worn
        brush.Rect(x, 174, 34, 2, Mix(colours("line"), road[0], 0.25f));
        for (int hole = 0; hole < 6; ++hole)
            brush.Dot(x + dice.Roll(0, 33), 174 + dice.Roll(0, 1), road[1]);
    }
}

void StreetFloor::Meadow()
{
    const Ramp leaf = colours.Ramp("bush");
    const Pixel light = Mix(leaf[1], leaf[2], 0.35f);
    brush.Fall(0, RoadTop, width, Bottom - RoadTop, {light, leaf[1], leaf[1], leaf[0]}, 0.3f);
    brush.Rect(0, RoadTop, width, 2, dark);
    for (int tuft = width / 4; tuft > 0; --tuft) { // three blades each
        const int x = dice.Roll(1, width - 3), y = dice.Roll(RoadTop + 5, Bottom - 1);
        const Pixel blade = Mix(leaf[2], leaf[1], float(y - RoadTop) / (Bottom - RoadTop));
        brush.Rect(x - 1, y - 1, 1, 2, blade);
        brush.Rect(x, y - 3, 1, 4, blade);
        brush.Rect(x + 1, y - 2, 1, 3, leaf[0]);
        if (dice.Chance(0.1f))
            brush.Dot(x, y - 4, colours(dice.Chance(0.5f) ? "love3" : "room6"));
    }
}

void StreetFloor::Manhole(const YAML::Node& mark)
{
    const int x = mark["x"].as<int>();
    brush.Disc(x, 165, 15, 4, dark);
    brush.Disc(x, 164.5f, 14, 3.4f, road[1]);
    for (int bar = -9; bar <= 9; bar += 3)
        brush.Rect(x + bar, 163, 2, 3, colours("plum2"));
}

void StreetFloor::Drain(const YAML::Node& mark)
{
    const int x = mark["x"].as<int>();
    brush.Rect(x, Kerb + 4, 22, 5, dark);
    for (int bar = 1; bar < 22; bar += 3)
        brush.Rect(x + bar, Kerb + 5, 1, 3, stone[3]);
}

// Holds a piece of the sky.
void StreetFloor::Puddle(const YAML::Node& mark)
{
    const Ramp sky = {colours("dusk05"), colours("dusk07"), colours("dusk09")};
    const int x = mark["x"].as<int>(), length = mark["length"].as<int>(40);
    for (int y = -4; y <= 4; ++y)
        for (int column = -length; column <= length; ++column) {
            const float edge = float(column * column) / (length * length) + y * y / 14.f + 0.16f * std::sin(column * 0.45f + y);
            if (edge < 0.86f)
                brush.Dot(
                    x + column, 167 + y, Mix(road[0], sky[size_t(std::clamp((y + 4) / 3, 0, 2))], edge > 0.7f ? 0.2f : 0.42f));
        }
    brush.Rect(x - length / 3, 165, length / 2, 1, Mix(road[0], colours("dusk11"), 0.6f));
}

void StreetFloor::Crack(const YAML::Node& mark)
{
    for (int x = mark["x"].as<int>(), y = Foot + 8; y < Kerb - 1; y += dice.Roll(0, 1), x += dice.Roll(-1, 2))
        brush.Dot(x, y, stone[1]);
}

void StreetFloor::Patch(const YAML::Node& mark)
{
    brush.Rect(mark["x"].as<int>(), 160, 44, 9, Mix(road[0], dark, 0.5f));
    brush.Rect(mark["x"].as<int>(), 160, 44, 1, road[1]);
}

void StreetFloor::Crossing(const YAML::Node& mark)
{
    for (int stripe = 0; stripe < 5; ++stripe)
        for (int y = RoadTop + 4; y < Bottom; ++y)
            brush.Rect(mark["x"].as<int>() + stripe * 16 + (y - RoadTop) / 2, y, 8, 1,
                Mix(stone[4], road[0], dice.Chance(0.1f) ? 0.8f : 0.45f));
}

}

Picture PaintFloor(const StreetColours& colours, int width, const YAML::Node& floor)
{
    Picture picture(width, Headroom + ViewHeight + Footroom);
    StreetFloor(picture, colours, floor).Paint();
    return picture;
}
