#include "StreetParts.h"

#include <cmath>

using namespace Forge;
using namespace StreetLine;

namespace {

// What stands on the pavement and gives light or is grown by chance; all else is a picture of the kit. Its left foot is at
// (x, y).
class PavementThing {
public:
    PavementThing(
        Brush& things, const StreetColours& colours, Dice& dice, std::vector<StreetLight>& lights, const YAML::Node& source)
        : things(things)
        , colours(colours)
        , dice(dice)
        , lights(lights)
        , source(source)
    {
    }

    bool Paint(); // false: it is not one of these

private:
    void Lamp();
    void Phone();
    void Machine();
    void Barrier();
    void Plant();
    void Papers();
    void Tree();
    void Subway();
    void Footprint(int left, int bottom, int width) { PaintFootprint(things, colours, left, bottom, width); }

    Brush& things;
    const StreetColours& colours;
    Dice& dice;
    std::vector<StreetLight>& lights;
    const YAML::Node& source;
    const int x = source["x"].as<int>(), y = source["y"].as<int>(Foot + 7);
    const Ramp iron = colours.Ramp("iron");
};

bool PavementThing::Paint()
{
    static const std::map<std::string, void (PavementThing::*)()> kinds = {
        {"lamp", &PavementThing::Lamp},
        {"phone", &PavementThing::Phone},
        {"machine", &PavementThing::Machine},
        {"barrier", &PavementThing::Barrier},
        {"plant", &PavementThing::Plant},
        {"papers", &PavementThing::Papers},
        {"tree", &PavementThing::Tree},
        {"subway", &PavementThing::Subway},
    };
    const auto found = kinds.find(source["is"].as<std::string>());
    if (found == kinds.end())
        return false;
    (this->*found->second)();
    return true;
}

void PavementThing::Lamp()
{
    const Pixel glow = colours(source["light"].as<std::string>("room6"));
    const int head = x + 12, top = 34;
    // A cone of light in the evening haze, and its pool on the pavement.
    for (int row = top + 4; row < Foot + 12; ++row) {
        const float half = 4 + (row - top) * 0.36f;
        for (int column = int(-half); column <= half; ++column) {
            const float side = 1 - std::abs(column) / half, fall = 1 - float(row - top) / (Foot + 60 - top);
            const float share = std::floor(side * fall * 4 + DitherAt(head + column, row)) / 4 * 0.17f;
            if (share > 0)
                things.Lay(head + column, row, Faded(glow, share));
        }
    }
    things.Glow(head + 0.5f, top + 4, 17, 15, glow, 0.5f, 5);
    lights.push_back({float(head), 58, 58, 70, glow, 0.5f, 1.5f});
    Footprint(x - 2, y, 6);
    things.Rect(x - 2, y - 7, 6, 8, iron[1]);
    things.Rect(x - 2, y - 7, 1, 8, iron[3]);
    things.Rect(x - 1, y - 10, 4, 3, iron[1]);
    things.Rect(x, top, 2, y - top - 9, iron[1]);
    things.Rect(x, top, 1, y - top - 9, iron[3]);
    for (int ring : {top + 26, top + 50})
        things.Rect(x - 1, ring, 4, 2, iron[2]);
    for (int step = 0; step < 10; ++step)
        things.Rect(x + step, top - int(std::lround(3 * std::sin(step * 0.32f))), 1, 2, step < 5 ? iron[3] : iron[2]);
    things.Rect(head - 5, top, 11, 2, iron[2]);
    things.Rect(head - 4, top - 1, 9, 1, iron[4]);
    things.Rect(head - 4, top + 2, 9, 2, colours("room7"));
    things.Rect(head - 3, top + 4, 7, 1, glow);
}

void PavementThing::Phone()
{
    const Ramp box = colours.Ramp("teal"), glass = colours.Ramp("glass");
    Footprint(x, y, 22);
    things.Rect(x, y - 54, 22, 55, box[1]);
    things.Rect(x, y - 54, 2, 55, box[3]);
    things.Rect(x + 20, y - 54, 2, 55, box[0]);
    things.Rect(x - 1, y - 57, 24, 4, box[2]);
    things.Rect(x - 1, y - 57, 24, 1, box[4]);
    things.Rect(x + 3, y - 52, 16, 5, colours("room6"));
    DrawText(things, x + 6, y - 52, "TEL", Lettering::Small, iron[0], 1);
    things.Fall(x + 3, y - 45, 16, 36, {colours("room4"), colours("room3"), glass[1], glass[0]});
    things.Rect(x + 8, y - 40, 7, 12, iron[1]);
    things.Rect(x + 9, y - 38, 2, 6, iron[3]);
    things.Rect(x + 3, y - 26, 16, 1, box[1]);
    things.Rect(x + 3, y - 8, 16, 6, box[2]);
    lights.push_back({x + 11.f, y - 50.f, 24, 24, colours("room6"), 0.4f, 0.4f});
}

// Drinks, with a lit front
void PavementThing::Machine()
{
    const Pixel shine = colours(source["light"].as<std::string>("neonCyan"));
    const Ramp tin = colours.Ramp("cherry");
    Footprint(x, y, 28);
    things.Rect(x + 24, y - 53, 4, 53, tin[0]);
    things.Fall(x, y - 54, 24, 55, {tin[2], tin[1], tin[1], tin[0]});
    things.Rect(x + 2, y - 52, 20, 9, colours("room7"));
    DrawText(things, x + 5, y - 50, "FIZZ", Lettering::Small, tin[2]);
    things.Fall(x + 2, y - 41, 15, 28, {colours("white"), shine, Mix(shine, iron[0], 0.4f)});
    for (int bottle = 0; bottle < 9; ++bottle) {
        const int left = x + 3 + bottle % 3 * 5, top = y - 40 + bottle / 3 * 9;
        const Pixel drink = colours(bottle & 1 ? "red2" : "orange2");
        things.Rect(left + 1, top, 1, 2, drink);
        things.Rect(left, top + 2, 3, 5, drink);
        things.Rect(left - 1, top + 7, 5, 1, iron[1]);
    }
    things.Rect(x + 18, y - 40, 4, 14, iron[1]);
    for (int button = 0; button < 4; ++button)
        things.Rect(x + 19, y - 39 + button * 3, 2, 1, colours("neonGold"));
    things.Rect(x + 3, y - 10, 14, 5, iron[0]);
    things.Rect(x + 3, y - 5, 14, 1, tin[3]);
    lights.push_back({x + 10.f, y - 34.f, 32, 36, shine, 0.5f, 1});
}

void PavementThing::Barrier()
{
    Footprint(x, y, 40);
    for (int leg : {x + 4, x + 33})
        things.Rect(leg, y - 18, 3, 19, iron[2]);
    for (int column = 0; column < 40; ++column)
        for (int row = 0; row < 6; ++row)
            things.Dot(x + column, y - 18 + row, (column + row) / 5 & 1 ? colours("cloth2") : colours("red3"));
    things.Rect(x, y - 12, 40, 1, iron[1]);
    things.Rect(x + 5, y - 21, 3, 3, colours("neonGold"));
    things.Glow(x + 6.5f, y - 20, 9, 8, colours("neonGold"), 0.5f);
}

void PavementThing::Plant()
{
    const Ramp pot = colours.Ramp("wine"), leaf = colours.Ramp("rot");
    Footprint(x, y, 12);
    things.Rect(x + 1, y - 7, 10, 8, pot[2]);
    things.Rect(x, y - 8, 12, 2, pot[3]);
    things.Rect(x + 8, y - 6, 3, 7, pot[1]);
    for (int i = 0; i < 26; ++i) {
        const int dx = dice.Roll(-6, 6), dy = dice.Roll(0, 12);
        things.Rect(x + 5 + dx * (14 - dy) / 14, y - 10 - dy, 2, 2, leaf[dx + dy > 4 ? 1 : dice.Roll(0, 1)]);
        if (i % 5 == 0)
            things.Dot(x + 4 + dx / 2, y - 10 - dy, leaf[2]);
    }
}

void PavementThing::Papers()
{
    for (int i = 0; i < 3; ++i) {
        const int left = x + i * 9 + dice.Roll(-2, 2), top = y + dice.Roll(-2, 4);
        things.Rect(left, top, 5, 2, colours(i ? "plum5" : "cloth1"));
        things.Rect(left + 1, top + 2, 5, 1, colours("plum2"));
    }
}

// A slender trunk, leaves above the fighters' heads
void PavementThing::Tree()
{
    const Ramp leaf = colours.Ramp("bush"), bark = colours.Ramp("ochre");
    Footprint(x - 3, y, 14);
    for (int bar = x - 5; bar <= x + 11; bar += 4)
        things.Rect(bar, y - 1, 2, 2, iron[1]);
    for (int row = 0; row < 62; ++row) {
        const int lean = int(std::lround(2 * std::sin(row * 0.07f)));
        things.Rect(x + 1 + lean, y - row, row < 6 ? 6 : 4, 1, bark[0]);
        things.Rect(x + 1 + lean, y - row, 2, 1, bark[row % 7 ? 1 : 2]);
    }
    things.Line(x + 4, y - 44, x + 16, y - 62, bark[0]);
    things.Line(x + 2, y - 48, x - 9, y - 64, bark[1]);
    for (const auto& [side, up, size] : {std::tuple{16, 68, 15}, {-12, 70, 16}, {10, 84, 16}, {-3, 88, 17}})
        Scenery::Leaves(things, dice, x + side + dice.Roll(-3, 3), y - up + dice.Roll(-2, 2), size, size * 0.75f, leaf);
    for (int i = 0; i < 5; ++i)
        things.Rect(x + dice.Roll(-18, 24), y + dice.Roll(1, 6), 2, 1, leaf[2]);
}

// Stairs going down behind a railing
void PavementThing::Subway()
{
    Footprint(x, y, 58);
    things.Rect(x, y - 16, 58, 17, iron[0]);
    things.Fall(x + 2, y - 14, 54, 14, {colours("room2"), colours("room1"), iron[0]});
    for (int post = x; post <= x + 57; post += 6)
        things.Rect(post, y - 20, 1, 21, colours("teal3"));
    things.Rect(x - 1, y - 21, 60, 2, colours("teal4"));
    things.Rect(x - 1, y - 21, 60, 1, colours("teal5"));
    things.Rect(x + 1, y - 52, 2, 52, iron[2]);
    things.Disc(x + 1.5f, y - 56, 8, 8, colours("teal2"));
    things.Disc(x + 1, y - 56.5f, 6.5f, 6.5f, colours("teal4"));
    DrawText(things, x - 1, y - 59, "M", Lettering::Sign, colours("white"));
    things.Glow(x + 1.5f, y - 56, 18, 18, colours("neonGreen"), 0.3f);
    lights.push_back({x + 1.f, y - 56.f, 34, 34, colours("neonGreen"), 0.4f, 0});
}

}

void PaintFootprint(Brush& things, const StreetColours& colours, int left, int bottom, int width)
{
    for (int row = 0; row < 3; ++row)
        for (int column = -2; column < width + 4 - row; ++column)
            things.Lay(left + column, bottom + row, Faded(colours("plum1"), row == 2 ? 0.25f : 0.5f));
}

void StreetPainter::Thing(const YAML::Node& thing)
{
    const std::string kind = thing["is"].as<std::string>();
    const int x = thing["x"].as<int>(), y = thing["y"].as<int>(Foot + 7);
    if (kind == "steam")
        Steam(x, y);
    else if (!PavementThing(things, colours, dice, front.Lights, thing).Paint())
        PictureThing(kind, x, y, thing["flip"].as<bool>(false));
}
