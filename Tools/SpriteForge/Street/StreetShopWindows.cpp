/*
 * Paints the inside of a lit shop as seen through its window pane. PaintShopWindow builds a
 * ShopWindow for one call, and Paint works from back to front: the lit air, then the goods and
 * figures that the kind asks for, then reflections on the glass. The scenes repeat their items at
 * fixed steps until the width runs out, so a wider pane shows more of them, not larger ones. Some
 * scenes roll the caller's dice, so a change in the number of rolls also changes what the caller
 * draws afterwards.
 */
#include "StreetParts.h"

using namespace Forge;

namespace {

// What is seen through a shop's window.
class ShopWindow {
public:
    ShopWindow(
        Brush& walls, const StreetColours& colours, Dice& dice, int x, int y, int width, int height, const std::string& kind)
        : walls(walls)
        , colours(colours)
        , dice(dice)
        , x(x)
        , y(y)
        , width(width)
        , height(height)
        , kind(kind)
    {
    }

    void Paint();

private:
    void Noodles();
    void Gym();
    void Records();
    void Arcade();
    void Laundry();
    void Counter();
    void Pawn();
    void DressedWindow();
    void Air();
    void Pane();

    Brush& walls;
    const StreetColours& colours;
    Dice& dice;
    // The floor is the first row below the pane, so floor - 1 is the last one inside. Scenes
    // measure hanging things from y and standing things from floor. StreetPainter::Shop asks for a
    // height of 31; at much less than that the two groups run into each other.
    const int x, y, width, height, floor = y + height;
    const std::string kind;
    // These need colours, and night needs room, so they have to stay declared after them.
    const Ramp room = colours.Ramp("room"), glass = colours.Ramp("glass"), iron = colours.Ramp("iron");
    const Pixel night = room[0];
};

void ShopWindow::Paint()
{
    static const std::map<std::string, void (ShopWindow::*)()> kinds = {
        {"noodles", &ShopWindow::Noodles},
        {"gym", &ShopWindow::Gym},
        {"records", &ShopWindow::Records},
        {"arcade", &ShopWindow::Arcade},
        {"laundry", &ShopWindow::Laundry},
        {"diner", &ShopWindow::Counter},
        {"bar", &ShopWindow::Counter},
        {"pawn", &ShopWindow::Pawn},
        {"dress", &ShopWindow::DressedWindow},
    };
    // An unknown kind raises an error before anything is painted. A new kind needs a line in the
    // table, and one in Air too if it shouldn't have the warm room tones.
    const auto found = kinds.find(kind);
    if (found == kinds.end())
        throw std::runtime_error("no shop is called \"" + kind + "\"");
    Air();
    (this->*found->second)();
    // This comes last because it mixes glass into the pixels that are already there; whatever were
    // painted later would seem to lie in front of the pane.
    Pane();
}

// Light comes from the ceiling: bright above, and dark where the fighters' heads and fists will be.
void ShopWindow::Air()
{
    if (kind == "laundry" || kind == "arcade" || kind == "gym") {
        const Ramp air = colours.Ramp(kind == "gym" ? "teal" : "near");
        walls.Fall(x, y, width, height, {air[4], air[3], air[2], air[1], air[1], air[0]});
    } else
        walls.Fall(x, y, width, height, {room[5], room[4], room[3], room[2], room[1], room[1], room[1]});
}

// Two slanting streaks of the street.
void ShopWindow::Pane()
{
    for (int row = 0; row < height; ++row)
        for (int streak : {width / 5, width / 5 + 2, width / 5 + 3, width * 3 / 4})
            if (const int column = x + streak + (height - row) / 2; column < x + width)
                walls.Dot(column, y + row, Mix(walls.Get(column, y + row), glass[3], 0.16f));
}

void ShopWindow::Noodles()
{
    for (int cloth = x + 1; cloth + 8 < x + width; cloth += 10) { // short curtain over the counter
        walls.Rect(cloth, y, 9, 7, colours("red2"));
        walls.Rect(cloth, y, 9, 1, colours("red3"));
        walls.Rect(cloth + 7, y, 2, 7, colours("red1"));
        walls.Rect(cloth + 3, y + 2, 3, 3, colours("room6"));
    }
    walls.Rect(x, floor - 11, width, 2, room[3]);
    walls.Rect(x, floor - 9, width, 9, room[0]);
    // A bowl's foot ends at floor - 12, right on top of the counter that starts at floor - 11.
    for (int bowl = x + 4; bowl < x + width - 8; bowl += 13) {
        walls.Rect(bowl, floor - 14, 7, 2, room[1]);
        walls.Rect(bowl + 1, floor - 12, 5, 1, room[0]);
    }
    const int cook = x + width * 2 / 3;
    walls.Rect(cook, floor - 22, 6, 6, night);
    walls.Rect(cook - 1, floor - 24, 8, 3, room[2]);
    walls.Rect(cook - 3, floor - 16, 12, 6, night);
}

void ShopWindow::Gym()
{
    for (int bag = x + 9; bag < x + width - 6; bag += 21) {
        walls.Rect(bag + 2, y, 1, 6, iron[0]);
        walls.Rect(bag, y + 6, 6, 14, colours("red1"));
        walls.Rect(bag, y + 6, 2, 14, colours("red2"));
        walls.Rect(bag, y + 10, 6, 1, iron[0]);
    }
    // The two lines go over the bags, so they seem to be nearer. In a pane of 31 rows the upper
    // one covers the lowest row of each bag.
    walls.Rect(x, floor - 7, width, 1, colours("teal3"));
    walls.Rect(x, floor - 12, width, 1, colours("teal3"));
}

void ShopWindow::Records()
{
    static const std::vector<std::string> sleeves = {"red1", "teal3", "night3", "ochre3", "slate3", "mauve3", "rot1", "night2"};
    // Two rows of sleeves, 10 pixels apart. Each sleeve takes one pick for its colour and one
    // chance for a disc on its cover.
    for (int row = 0; row < 2; ++row)
        for (int sleeve = x + 3; sleeve + 7 < x + width; sleeve += 10) {
            const Pixel colour = colours(dice.Pick(sleeves));
            walls.Rect(sleeve, y + 3 + row * 10, 8, 8, colour);
            walls.Rect(sleeve, y + 3 + row * 10, 8, 1, Mix(colour, room[5], 0.4f));
            if (dice.Chance(0.5f))
                walls.Disc(sleeve + 3.5f, y + 6.5f + row * 10, 2.3f, 2.3f, iron[0]);
        }
    walls.Rect(x, floor - 6, width, 6, room[0]);
    // Records on edge, one every second pixel. They reach one row into the box, so they must be
    // painted after it.
    for (int disc = x + 2; disc < x + width - 1; disc += 2)
        walls.Rect(disc, floor - 9, 1, 4, dice.Chance(0.5f) ? room[1] : room[2]);
}

void ShopWindow::Arcade()
{
    static const std::vector<std::string> screens = {"neonCyan", "neonPink", "neonGreen", "neonGold"};
    int which = dice.Roll(0, 3);
    for (int box = x + 3; box + 13 < x + width; box += 16) {
        // The mask wraps the count round the four colours, so neighbouring machines always differ:
        // a start at 2 gives green, gold, cyan, pink.
        const Pixel screen = colours(screens[which++ & 3]);
        walls.Rect(box, y + 5, 13, height - 5, iron[1]);
        walls.Rect(box, y + 5, 13, 3, Mix(screen, iron[1], 0.45f));
        walls.Rect(box + 2, y + 10, 9, 7, Mix(screen, iron[1], 0.6f));
        walls.Rect(box + 3, y + 11, 3, 2, Mix(screen, iron[1], 0.2f));
        walls.Dot(box + 8, y + 15, colours("white"));
        walls.Rect(box + 1, y + 18, 11, 2, iron[3]);
        walls.Dot(box + 3, y + 17, colours("red3"));
        walls.Rect(box + 12, y + 5, 1, height - 5, iron[0]);
    }
}

void ShopWindow::Laundry()
{
    for (int drum = x + 3; drum + 12 < x + width; drum += 15) {
        walls.Rect(drum, floor - 18, 13, 18, colours("near4"));
        walls.Rect(drum, floor - 18, 13, 1, colours("near5"));
        walls.Rect(drum + 12, floor - 18, 1, 18, colours("near1"));
        walls.Disc(drum + 6, floor - 8, 5, 5, colours("near2"));
        // The smaller disc leaves a ring of the larger one around it as the rim of the door.
        walls.Disc(drum + 6, floor - 8, 3.6f, 3.6f, glass[2]);
        walls.Dot(drum + 5, floor - 10, glass[3]);
        walls.Dot(drum + 10, floor - 16, colours("neonGreen"));
    }
}

void ShopWindow::Counter()
{
    for (int lamp = x + 8; lamp < x + width - 4; lamp += 18) {
        walls.Rect(lamp, y, 1, 3, night);
        walls.Rect(lamp - 2, y + 3, 5, 2, colours(kind == "bar" ? "rot2" : "red2"));
        walls.Rect(lamp - 1, y + 5, 3, 1, colours("room7"));
    }
    // Only a bar has bottles, and only a bar rolls for them. Their bases all end at y + 17 while
    // their heights differ, so they seem to stand on one shelf.
    if (kind == "bar")
        for (int bottle = x + 3; bottle < x + width - 3; bottle += 4) {
            const int tall = dice.Roll(5, 8);
            walls.Rect(bottle, y + 18 - tall, 2, tall, colours(dice.Chance(0.5f) ? "rot1" : "red1"));
            walls.Dot(bottle, y + 17 - tall, room[1]);
        }
    walls.Rect(x, floor - 10, width, 2, room[2]);
    walls.Rect(x, floor - 8, width, 8, night);
    for (int stool = x + 6; stool < x + width - 6; stool += 14) {
        walls.Rect(stool, floor - 7, 6, 2, colours("red1"));
        walls.Rect(stool + 2, floor - 5, 2, 5, iron[2]);
    }
    // The max keeps the upper limit above the lower one in narrow windows: at a width of 20 the
    // range is 10 to 11, not 10 to 4. At 60 it is 10 to 44.
    const int guest = x + dice.Roll(10, std::max(11, width - 16));
    walls.Rect(guest, floor - 20, 5, 5, night);
    walls.Rect(guest - 2, floor - 15, 9, 6, night);
}

void ShopWindow::Pawn()
{
    walls.Rect(x, y + 14, width, 1, room[1]);
    // The three kinds take turns from a random start, so no two neighbours are alike. Televisions
    // and cups end at y + 13, right on the shelf, while guitars hang past it.
    for (int thing = x + 4, which = dice.Roll(0, 2); thing + 11 < x + width; thing += 15, ++which)
        if (which % 3 == 0) { // television
            walls.Rect(thing, y + 5, 11, 9, night);
            walls.Rect(thing + 1, y + 6, 7, 6, glass[2]);
            walls.Rect(thing + 2, y + 7, 3, 2, glass[3]);
        } else if (which % 3 == 1) { // guitar
            walls.Line(thing + 8, y + 2, thing + 4, y + 16, room[1]);
            walls.Disc(thing + 4, y + 18, 3.5f, 4, colours("red1"));
            walls.Disc(thing + 4, y + 18, 1.2f, 1.2f, night);
        } else { // cup
            walls.Rect(thing + 2, y + 7, 6, 4, colours("gold2"));
            walls.Rect(thing + 4, y + 11, 2, 2, colours("gold1"));
            walls.Rect(thing + 3, y + 13, 4, 1, colours("gold1"));
        }
    // The bars are painted after the goods, since they stand in front of them.
    for (int bar = x + 3; bar < x + width; bar += 6)
        walls.Rect(bar, y, 1, height, iron[1]);
}

// A dressed window: two dolls and a lamp
void ShopWindow::DressedWindow()
{
    // One doll every 22 pixels: a pane of 60 has them at 9 and 31, and from 62 on there is room
    // for a third.
    for (int doll = x + 9; doll < x + width - 8; doll += 22) {
        const Pixel coat = colours(dice.Chance(0.5f) ? "night3" : "teal3");
        walls.Rect(doll, floor - 24, 4, 4, room[2]);
        walls.Rect(doll - 2, floor - 19, 8, 10, coat);
        walls.Rect(doll - 2, floor - 19, 2, 10, Mix(coat, room[4], 0.35f));
        walls.Rect(doll + 1, floor - 9, 2, 7, night);
    }
    // The base covers the lowest row of each stand, so it goes last.
    walls.Rect(x, floor - 3, width, 3, room[0]);
}

}

void PaintShopWindow(
    Brush& walls, const StreetColours& colours, Dice& dice, int x, int y, int width, int height, const std::string& kind)
{
    ShopWindow(walls, colours, dice, x, y, width, height, kind).Paint();
}
