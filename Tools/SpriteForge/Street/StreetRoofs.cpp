/*
 * Paints what stands on a house's roof: masts, vents, a washing line, a billboard, or a picture
 * from the theme. PaintRoof builds a Roof for a single call and hands it the kind by name; the
 * kind picks the method, and the methods draw upwards from y, the roof's edge. Walls, dice and
 * lights belong to the caller, so rolls made here move the caller's dice on. Only the billboard
 * adds lights, and they are collected in the list, not painted here.
 */
#include "StreetParts.h"

#include <cmath>

using namespace Forge;

namespace {

// What stands on a roof whose edge is at y.
class Roof {
public:
    Roof(Brush& walls, const StreetTheme& theme, Dice& dice, std::vector<StreetLight>& lights, int x, int y, int width)
        : walls(walls)
        , theme(theme)
        , dice(dice)
        , lights(lights)
        , x(x)
        , y(y)
        , width(width)
    {
    }

    void Paint(const std::string& kind);

private:
    void Stand(const Picture& thing);
    void Aerials();
    void Vents();
    void Washing();
    void Billboard();

    Brush& walls;
    const StreetTheme& theme;
    // Members are initialised in the order of their declaration: colours needs theme, middle needs
    // x and width, and the ramps need colours. Keep that order when adding or moving one.
    const StreetColours& colours = theme.Colours;
    Dice& dice;
    std::vector<StreetLight>& lights;
    const int x, y, width, middle = x + width / 2;
    const Ramp iron = colours.Ramp("iron"), wood = colours.Ramp("ochre");
};

void Roof::Paint(const std::string& kind)
{
    static const std::map<std::string, void (Roof::*)()> kinds = {
        {"aerials", &Roof::Aerials},
        {"vents", &Roof::Vents},
        {"washing", &Roof::Washing},
        {"billboard", &Roof::Billboard},
    };
    // A kind that isn't in the table is taken for the name of a picture, so a misspelt one ends in
    // the error that theme.Picture raises.
    const auto found = kinds.find(kind);
    if (found == kinds.end())
        Stand(theme.Picture(kind));
    else
        (this->*found->second)();
}

// In the middle.
void Roof::Stand(const Picture& thing)
{
    for (int row = 0; row < thing.Height; ++row)
        for (int column = 0; column < thing.Width; ++column)
            walls.Lay(middle - thing.Width / 2 + column, y - thing.Height + row, thing.Get(column, row));
}

void Roof::Aerials()
{
    for (int mast : {middle - 14, middle + 9}) {
        const int height = dice.Roll(14, 24);
        walls.Rect(mast, y - height, 1, height, iron[2]);
        // Four bars, 9, 7, 5 and 3 pixels wide from the top down. Each starts one pixel further
        // right than the last, which keeps them centred on the mast.
        for (int bar = 0; bar < 4; ++bar)
            walls.Rect(mast - 4 + bar, y - height + 1 + bar * 2, 9 - bar * 2, 1, iron[2]);
    }
    walls.Rect(middle - 4, y - 8, 9, 8, iron[2]);
    walls.Rect(middle - 4, y - 8, 9, 1, iron[4]);
    walls.Rect(middle + 3, y - 7, 2, 7, iron[1]);
}

void Roof::Vents()
{
    // The cap spans vent - 1 to vent + 10, so stopping 14 pixels short keeps the last vent within
    // the roof.
    for (int vent = x + 8; vent < x + width - 14; vent += dice.Roll(20, 30)) {
        const int height = dice.Roll(6, 11);
        walls.Rect(vent, y - height, 10, height, iron[2]);
        walls.Rect(vent, y - height, 10, 1, iron[4]);
        walls.Rect(vent + 8, y - height + 1, 2, height - 1, iron[1]);
        walls.Rect(vent - 1, y - height - 2, 12, 2, iron[3]);
        for (int slot = 2; slot < height - 1; slot += 2)
            walls.Rect(vent + 2, y - height + slot, 5, 1, iron[1]);
    }
}

void Roof::Washing()
{
    walls.Rect(x + 6, y - 16, 1, 16, iron[2]);
    walls.Rect(x + width - 8, y - 16, 1, 16, iron[2]);
    for (int column = 0; column < width - 14; ++column) {
        // Half a sine wave: no sag at the posts, 3 pixels in the middle. At a width of 14 or less
        // the loop doesn't run, so the divisor is never zero.
        const int sag = int(std::lround(3 * std::sin(column * 3.14159 / (width - 14))));
        walls.Dot(x + 7 + column, y - 15 + sag, iron[3]);
    }
    static const std::vector<std::string> cloths = {"rag3", "jeans3", "cloth1", "red2", "mauve4", "teal4"};
    for (int cloth = x + 12; cloth < x + width - 20; cloth += dice.Roll(10, 14)) {
        const Pixel colour = colours(dice.Pick(cloths));
        const int drop = dice.Roll(6, 9);
        walls.Rect(cloth, y - 13, 7, drop, colour);
        walls.Rect(cloth + 5, y - 13, 2, drop, Mix(colour, iron[0], 0.4f));
    }
}

void Roof::Billboard()
{
    // The board is 60 by 26 pixels whatever the house's width. Its lower edge lies at y - 8, one
    // row below the tops of the legs, which are painted first so that it covers them.
    const int left = middle - 30, top = y - 34;
    for (int leg = left + 5; leg < left + 60; leg += 16)
        walls.Rect(leg, y - 9, 2, 9, iron[1]);
    walls.Rect(left, top, 60, 26, iron[1]);
    walls.Fall(left + 2, top + 2, 56, 22, {colours("night3"), colours("night2"), colours("night2")});
    walls.Disc(left + 15, top + 13, 10, 10, colours("sun1"));
    walls.Rect(left + 14, top + 3, 3, 7, colours("brown1")); // the bottle
    walls.Rect(left + 13, top + 8, 5, 2, colours("brown1"));
    walls.Rect(left + 12, top + 10, 7, 14, colours("brown1"));
    walls.Rect(left + 13, top + 10, 1, 13, colours("brown3"));
    walls.Rect(left + 12, top + 14, 7, 5, colours("ivory3"));
    walls.Rect(left + 14, top + 15, 3, 3, colours("love2"));
    walls.Rect(left + 14, top + 2, 3, 1, colours("gold3"));
    DrawText(walls, left + 29, top + 5, "VELVET", Lettering::Small, colours("sun3"));
    DrawText(walls, left + 29, top + 13, "COLA", Lettering::Small, colours("neonPink"));
    walls.Frame(left, top, 60, 26, iron[3]);
    for (int lamp : {left + 12, left + 30, left + 47}) {
        walls.Rect(lamp, top - 3, 2, 3, iron[2]);
        walls.Rect(lamp - 1, top - 3, 4, 1, colours("room6"));
        lights.push_back({float(lamp), float(top), 14, 14, colours("room6"), 0.45f, 0});
    }
}

}

void PaintRoof(Brush& walls, const StreetTheme& theme, Dice& dice, std::vector<StreetLight>& lights, int x, int y, int width,
    const std::string& kind)
{
    Roof(walls, theme, dice, lights, x, y, width).Paint(kind);
}
