/*
 * Paints the fronts of a street: the walls and shops, and the lights, movers and marks that belong
 * to them. House builds one front from back to front and hands the street level to Shop, Marquee
 * or BlankWall, or the whole house to Dojo; Alley and Court paint the open places. Painting a lamp
 * or sign only records its light. Finish lays the lights on once the walls are complete and gives
 * the front away, so it has to be the last call. One seeded dice serves the painter, so an added
 * roll changes what follows.
 */
#include "StreetParts.h"

#include <algorithm>
#include <cmath>

using namespace Forge;
using namespace StreetLine;

// Collects name1, name2 and so on up to the first number that is missing, so tone n ends up at
// index n - 1 and a gap cuts the ramp short: with 1, 2 and 4 in the palette, two tones come back.
// Callers index the ramp without asking for its size. Window reads room[5], for example, so that
// family needs at least six tones.
Ramp StreetColours::Ramp(const std::string& name) const
{
    Forge::Ramp ramp;
    for (int tone = 1; palette.All().contains(name + std::to_string(tone)); ++tone)
        ramp.push_back(palette.At(name + std::to_string(tone)));
    if (ramp.empty())
        throw std::runtime_error("no colours are called \"" + name + "1\" and so on");
    return ramp;
}

// The two brushes paint straight into the pictures of front and shift the origin, so that 0, 0 is
// the upper left corner of the view in both. Things is wider by Overhang on either side, which
// leaves room for what crosses the edge. Because the brushes take front's pictures, front has to
// be declared before them in the class: members are set up in that order, not in the order of this
// list.
StreetPainter::StreetPainter(const StreetColours& colours, int width, uint32_t seed)
    : colours(colours)
    , dice(seed)
    , front{Picture(width, Headroom + ViewHeight), Picture(width + 2 * Overhang, Headroom + ViewHeight), {}, {}, {}}
    , walls(front.Walls, 0, Headroom)
    , things(front.Things, Overhang, Headroom)
{
}

// Brick, plaster or panels, lit from the upper left.
void StreetPainter::Wall(int x, int y, int width, int height, const Ramp& wall, const std::string& texture)
{
    const Pixel base = wall[2], joint = Mix(wall[2], wall[1], 0.5f);
    walls.Rect(x, y, width, height, base);
    if (texture == "brick") {
        // Bricks are 8 by 4, and odd rows are moved by half a brick. Counting from -1 fills the
        // left end of those rows: in row 1 that brick starts at x - 4, and its columns left of the
        // wall are skipped below.
        for (int row = 0; row * 4 < height; ++row)
            for (int brick = -1; brick * 8 < width; ++brick) {
                // Dividing by 21 and 13 puts neighbouring bricks into one block with one answer,
                // so a calm place spans several of them. With x at 0, a brick at 0, 52 gives 0 + 4
                // * 5 = 20, which divides by 4, so its joints are faint.
                const int left = x + brick * 8 + (row & 1 ? 4 : 0), top = y + row * 4;
                // Old walls have calm places where the joints can't be seen.
                const bool calm = ((left / 21) * 7 + (top / 13) * 5 + x) % 4 == 0;
                // One roll for a brick, not for a pixel, keeps its face in one colour: 0 to 6 is
                // lighter, 7 to 14 darker and the rest plain. The roll comes before the clipping,
                // so even bricks that end up outside the wall use one.
                const int roll = dice.Roll(0, 99);
                const Pixel face = roll < 7 ? Mix(base, wall[3], 0.55f) : roll < 15 ? Mix(base, wall[1], 0.45f) : base;
                for (int i = 0; i < 8; ++i)
                    for (int j = 0; j < 4; ++j) {
                        const int column = left + i, line = top + j;
                        if (column < x || column >= x + width || line >= y + height)
                            continue;
                        const bool seam = i == 7 || j == 3;
                        walls.Dot(column, line, seam ? (calm ? Mix(base, wall[1], 0.15f) : joint) : face);
                    }
            }
    } else if (texture == "panel") {
        // Panels are 12 rows high and 20 columns wide, and the upright joints start at 4 or 14, so
        // that they are staggered by half a panel. The last row may be cut off, hence the test
        // before the light line and the min for the joint.
        for (int row = 0; row * 12 < height; ++row) {
            walls.Rect(x, y + row * 12, width, 1, joint);
            if (row * 12 + 1 < height)
                walls.Rect(x, y + row * 12 + 1, width, 1, Mix(base, wall[3], 0.3f));
            for (int column = row & 1 ? 14 : 4; column < width; column += 20)
                walls.Rect(x + column, y + row * 12, 1, std::min(12, height - row * 12), joint);
        }
    } else { // plaster: stains, and bricks where it has come off
        for (int stain = width / 9; stain > 0; --stain)
            walls.Dither(x + dice.Roll(1, width - 4), y + dice.Roll(0, height / 2), dice.Roll(1, 3), dice.Roll(6, 18), joint, 0.5f);
        // One bare patch for every 2600 pixels, so a wall of 130 by 60 gets three and a small one
        // none. The max keeps the range for top from turning round when the wall is low.
        for (int patch = width * height / 2600; patch > 0; --patch) {
            const int left = x + dice.Roll(4, width - 16), top = y + dice.Roll(4, std::max(5, height - 12));
            for (int row = 0; row < 3; ++row)
                for (int brick = 0; brick < 2; ++brick) {
                    const int column = left + brick * 5 + (row & 1 ? 2 : 0);
                    if (row != 1 && dice.Chance(0.3f))
                        continue;
                    walls.Rect(column, top + row * 3, 5, 3, wall[1]);
                    walls.Rect(column, top + row * 3, 4, 2, Mix(wall[2], wall[3], 0.4f));
                }
        }
    }
    // The edges come last, as the texture would paint over them: light on the left, two columns of
    // shade on the right, the outer one darkest.
    walls.Rect(x, y, 1, height, wall[3]);
    walls.Rect(x + width - 2, y, 2, height, wall[1]);
    walls.Rect(x + width - 1, y, 1, height, wall[0]);
}

// Fills seven solid rows and three dithered rows of shade below them, and sticks out by one pixel
// on both sides. House reserves seven rows for it above the uppermost storey, so a taller cornice
// needs a change there too. It reads wall[4], so the wall's ramp needs five tones.
void StreetPainter::Cornice(int x, int y, int width, const Ramp& wall)
{
    walls.Rect(x - 1, y, width + 2, 1, wall[4]);
    walls.Rect(x - 1, y + 1, width + 2, 2, wall[3]);
    walls.Rect(x, y + 3, width, 1, wall[1]);
    for (int column = x + 2; column < x + width - 3; column += 6) {
        walls.Rect(column, y + 4, 3, 2, wall[3]);
        walls.Dot(column + 2, y + 5, wall[2]);
    }
    walls.Rect(x, y + 6, width, 1, wall[0]);
    walls.Dither(x, y + 7, width, 3, wall[1], 0.5f);
}

// x, y, width and height are those of the glass; the frame reaches two pixels further to both
// sides, three rows up and five down, shade included. The look picks what is behind the glass:
// dark and tv are painted on their own, and any other word gives a lit room with curtains, with a
// figure if it is person, plant or cat. Only the lit rooms add a light.
void StreetPainter::Window(int x, int y, int width, int height, const Ramp& wall, const std::string& look)
{
    const Ramp glass = colours.Ramp("glass"), room = colours.Ramp("room");
    walls.Rect(x - 1, y - 2, width + 2, height + 3, wall[1]);
    walls.Rect(x - 2, y - 3, width + 4, 2, wall[3]); // lintel
    walls.Rect(x - 2, y - 1, width + 4, 1, wall[0]);
    const int middle = x + width / 2, half = y + height / 2;
    if (look == "dark") {
        walls.Fall(x, y, width, height, {glass[1], glass[0]});
        for (int i = 0; i < height / 2; ++i) { // the sky in the pane
            walls.Dot(x + width - 3 - i / 2, y + i, glass[2]);
            walls.Dot(x + width - 4 - i / 2, y + i, glass[2]);
        }
        if (dice.Chance(0.4f))
            walls.Rect(x, y, width, dice.Roll(4, height / 2), Mix(glass[1], wall[2], 0.5f)); // a blind, half down
    } else if (look == "tv") {
        walls.Fall(x, y, width, height, {glass[2], glass[1], glass[0]});
        walls.Rect(x + 2, y + height - 6, 5, 4, glass[3]);
    } else {
        walls.Fall(x, y, width, height, {room[5], room[4], room[4], room[3]});
        const Pixel cloth = Mix(room[3], wall[3], 0.4f);
        for (int row = 0; row < height; ++row) { // curtains, drawn aside
            // The curtains are 3 wide at the top and the bottom and 2 in the middle: in a pane of
            // 22 rows, row 0 has open 2 and row 10 has open 4, so 4 - open / 2 gives 3 and 2. The
            // max keeps at least one column if the pane is tall.
            const int open = 2 + (row < height / 2 ? row / 4 : (height - row) / 5);
            walls.Rect(x, y + row, std::max(1, 4 - open / 2), 1, cloth);
            walls.Rect(x + width - std::max(1, 4 - open / 2), y + row, std::max(1, 4 - open / 2), 1, Mix(cloth, room[1], 0.4f));
        }
        if (look == "person") {
            const int head = middle + dice.Roll(-2, 1);
            walls.Rect(head - 1, y + height - 11, 4, 5, room[0]);
            walls.Rect(head - 3, y + height - 6, 8, 6, room[0]);
            walls.Rect(head - 1, y + height - 11, 1, 4, room[2]);
        } else if (look == "plant") {
            walls.Rect(middle - 2, y + height - 3, 5, 3, room[1]);
            for (int leaf = -3; leaf <= 3; ++leaf)
                walls.Line(middle, y + height - 4, middle + leaf, y + height - 9 + std::abs(leaf), room[1]);
        } else if (look == "cat") {
            walls.Rect(middle - 2, y + height - 5, 5, 5, room[0]);
            walls.Rect(middle - 2, y + height - 8, 4, 3, room[0]);
            walls.Dot(middle - 2, y + height - 9, room[0]);
            walls.Dot(middle + 1, y + height - 9, room[0]);
            walls.Line(middle + 3, y + height - 2, middle + 5, y + height - 5, room[0]);
        }
        // The last number is the reflection. It is 0 here, so Finish puts none of this light on
        // the pavement.
        front.Lights.push_back({x + width / 2.f, y + height / 2.f, width * 1.25f, height * 0.95f, colours("room5"), 0.35f, 0});
    }
    // The bars cross the room and whoever stands in it, so they follow the figure. The line below
    // the crossbar takes its colour from the pane already painted there, which is why it can't be
    // moved up.
    walls.Rect(middle, y, 1, height, wall[0]);
    walls.Rect(x, half, width, 1, wall[0]);
    walls.Rect(x, half + 1, width, 1, Mix(wall[2], walls.Get(x + 1, half + 2), 0.5f));
    walls.Rect(x - 2, y + height, width + 4, 1, wall[4]); // sill, and its shade
    walls.Rect(x - 2, y + height + 1, width + 4, 1, wall[2]);
    walls.Rect(x - 1, y + height + 2, width + 3, 1, wall[0]);
    walls.Dither(x, y + height + 3, width + 2, 2, wall[1], 0.5f);
}

// Divides the wall into equal steps and centres a pane in each. A width of 120 with panes of 14
// gives 112 / 25 = 4 windows, 114 / 4 = 28 columns apart, the first at x + 10. A wall too narrow
// for that still gets one. The panes are 22 rows high and begin 8 rows below y, and the air
// conditioner and the flower box count on both numbers.
void StreetPainter::WindowRow(int x, int y, int width, const Ramp& wall, const YAML::Node& house)
{
    const float lit = house["lit"].as<float>(0.4f);
    const int paneWidth = house["pane"].as<int>(14), paneHeight = 22;
    const int count = std::max(1, (width - 8) / (paneWidth + 11));
    const int step = (width - 6) / count;
    for (int i = 0; i < count; ++i) {
        const int left = x + 3 + i * step + (step - paneWidth) / 2;
        // Repeated words raise the odds: three of seven are plain lit rooms, two have a person.
        // With lit at 0.4, about 7 in 100 windows show a television and 53 are dark.
        static const std::vector<std::string> looks = {"lit", "lit", "person", "plant", "lit", "cat", "person"};
        const std::string look = dice.Chance(lit) ? dice.Pick(looks) : dice.Chance(0.12f) ? "tv" : "dark";
        Window(left, y + 8, paneWidth, paneHeight, wall, look);
        const int extra = dice.Roll(0, 9);
        if (extra == 0) { // air conditioner
            const Ramp iron = colours.Ramp("iron");
            walls.Rect(left + 1, y + 23, 11, 8, iron[3]);
            walls.Rect(left + 1, y + 23, 11, 1, iron[4]);
            for (int slot = 0; slot < 3; ++slot)
                walls.Rect(left + 2, y + 25 + slot * 2, 6, 1, iron[1]);
            walls.Rect(left + 10, y + 25, 1, 4, iron[1]);
            walls.Rect(left + 1, y + 31, 11, 1, iron[0]);
        } else if (extra <= 2) { // flower box
            walls.Rect(left - 1, y + 28, paneWidth + 2, 3, colours("ochre2"));
            walls.Rect(left - 1, y + 28, paneWidth + 2, 1, colours("ochre4"));
            for (int flower = left; flower < left + paneWidth; ++flower) {
                walls.Dot(flower, y + 27, colours(dice.Chance(0.5f) ? "rot2" : "rot1"));
                if (dice.Chance(0.4f))
                    walls.Dot(flower, y + 26, colours(dice.Chance(0.5f) ? "red4" : "rot3"));
            }
        }
    }
}

void StreetPainter::FireEscape(int x, int y, int width, int storeys)
{
    const Ramp iron = colours.Ramp("iron");
    for (int storey = 0; storey < storeys; ++storey) {
        const int floor = y + storey * Storey + 33;
        walls.Dither(x + 1, floor + 2, width, 4, iron[0], 0.5f);
        for (int post = 0; post <= width; post += 4)
            walls.Rect(x + post, floor - 9, 1, 10, post % 8 ? iron[1] : iron[2]);
        walls.Rect(x, floor - 9, width + 1, 1, iron[4]);
        walls.Rect(x, floor - 8, width + 1, 1, iron[1]);
        walls.Rect(x - 1, floor, width + 3, 1, iron[3]);
        walls.Rect(x - 1, floor + 1, width + 3, 1, iron[0]);
        if (storey + 1 == storeys)
            break;
        const int run = width - 8; // stairs down to the next landing, turning at each
        // The stairs take Storey - 10 rows, and the last one meets the top rail of the next
        // landing, which lies at floor + Storey - 9. Multiplying before dividing spreads the run
        // evenly over the steps in whole numbers. Even storeys run down to the left, odd ones to
        // the right.
        for (int step = 0; step < Storey - 10; ++step) {
            const int along = step * run / (Storey - 10);
            const int column = storey & 1 ? x + 4 + along : x + width - 4 - along;
            walls.Rect(column, floor + 2 + step, 2, 1, iron[2]);
            if (step % 3 == 0)
                walls.Rect(column - 1, floor + 2 + step, 5, 1, iron[3]);
        }
    }
}

// Puts one kind of rooftop object on the wall, whose top row is y; a word that isn't handled here
// leaves the roof bare. The objects are built upwards from y, so a change of height means a change
// of the offsets from y. House calls this before Wall, so whatever reached down to y or below
// would be covered.
void StreetPainter::Roof(int x, int y, int width, const std::string& kind)
{
    const Ramp iron = colours.Ramp("iron"), wood = colours.Ramp("ochre");
    const int middle = x + width / 2;
    if (kind == "tank") {
        const int left = middle - 12, top = y - 38;
        for (int leg : {left + 2, left + 11, left + 20})
            walls.Rect(leg, y - 13, 2, 13, iron[1]);
        walls.Line(left + 3, y - 2, left + 20, y - 11, iron[1]);
        walls.Line(left + 3, y - 11, left + 20, y - 2, iron[1]);
        walls.Rect(left, y - 14, 24, 2, iron[2]);
        for (int column = 0; column < 22; ++column) {
            const Pixel stave = column < 2 ? wood[3] : column < 9 ? wood[2] : column < 16 ? wood[1] : wood[0];
            walls.Rect(left + 1 + column, top + 8, 1, 16, column % 4 == 3 ? Mix(stave, wood[0], 0.5f) : stave);
        }
        walls.Rect(left + 1, top + 12, 22, 1, iron[1]);
        walls.Rect(left + 1, top + 19, 22, 1, iron[1]);
        // The cone grows by three columns a row, from 2 at left + 11 to 23 at left + 1, where it
        // covers the 22 columns of the barrel. The lighter strip follows its left edge.
        for (int row = 0; row < 8; ++row) {
            walls.Rect(left + 11 - row * 3 / 2, top + row, 2 + row * 3, 1, iron[2]);
            walls.Rect(left + 11 - row * 3 / 2, top + row, 1 + row, 1, iron[4]);
        }
    } else if (kind == "aerials") {
        for (int mast : {middle - 14, middle + 9}) {
            const int height = dice.Roll(14, 24);
            walls.Rect(mast, y - height, 1, height, iron[2]);
            for (int bar = 0; bar < 4; ++bar)
                walls.Rect(mast - 4 + bar, y - height + 1 + bar * 2, 9 - bar * 2, 1, iron[2]);
        }
        walls.Rect(middle - 4, y - 8, 9, 8, iron[2]);
        walls.Rect(middle - 4, y - 8, 9, 1, iron[4]);
        walls.Rect(middle + 3, y - 7, 2, 7, iron[1]);
    } else if (kind == "vents") {
        for (int vent = x + 8; vent < x + width - 14; vent += dice.Roll(20, 30)) {
            const int height = dice.Roll(6, 11);
            walls.Rect(vent, y - height, 10, height, iron[2]);
            walls.Rect(vent, y - height, 10, 1, iron[4]);
            walls.Rect(vent + 8, y - height + 1, 2, height - 1, iron[1]);
            walls.Rect(vent - 1, y - height - 2, 12, 2, iron[3]);
            for (int slot = 2; slot < height - 1; slot += 2)
                walls.Rect(vent + 2, y - height + slot, 5, 1, iron[1]);
        }
    } else if (kind == "washing") {
        walls.Rect(x + 6, y - 16, 1, 16, iron[2]);
        walls.Rect(x + width - 8, y - 16, 1, 16, iron[2]);
        for (int column = 0; column < width - 14; ++column) {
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
    } else if (kind == "billboard") {
        const int left = middle - 30, top = y - 34;
        for (int leg = left + 5; leg < left + 60; leg += 16)
            walls.Rect(leg, y - 9, 2, 9, iron[1]);
        walls.Rect(left, top, 60, 26, iron[1]);
        walls.Fall(left + 2, top + 2, 56, 22, {colours("night3"), colours("night2"), colours("night2")});
        walls.Disc(left + 16, top + 15, 9, 9, colours("sun1"));
        walls.Rect(left + 3, top + 18, 28, 6, colours("night2"));
        DrawText(walls, left + 29, top + 5, "VELVET", Lettering::Small, colours("sun3"));
        DrawText(walls, left + 29, top + 13, "COLA", Lettering::Small, colours("neonPink"));
        walls.Frame(left, top, 60, 26, iron[3]);
        for (int lamp : {left + 12, left + 30, left + 47}) {
            walls.Rect(lamp, top - 3, 2, 3, iron[2]);
            walls.Rect(lamp - 1, top - 3, 4, 1, colours("room6"));
            front.Lights.push_back({float(lamp), float(top), 14, 14, colours("room6"), 0.45f, 0});
        }
    }
}

// Stripes are 6 columns wide: columns 0 to 5 take the first colour, 6 to 11 the second. The cloth
// has nine rows that get darker downwards, from 0.125 in row 1 to 0.44 in row 8, and a fringe
// below. It hangs over the upper part of the shop window, so Shop calls this after Interior.
void StreetPainter::Awning(int x, int y, int width, Pixel one, Pixel two)
{
    const Pixel shade = colours("plum1");
    for (int column = 0; column < width; ++column) {
        const Pixel stripe = (column / 6) & 1 ? two : one;
        for (int row = 0; row < 9; ++row) {
            // The negative number only marks the top row, which is mixed with light instead of
            // shade; its size isn't used.
            const float dark = row == 0 ? -0.25f : 0.08f + row * 0.045f;
            walls.Dot(x + column, y + row, dark < 0 ? Mix(stripe, colours("sun3"), 0.25f) : Mix(stripe, shade, dark));
        }
        const int place = column % 6;
        walls.Dot(x + column, y + 9, Mix(stripe, shade, 0.45f));
        if (place != 0 && place != 5)
            walls.Dot(x + column, y + 10, Mix(stripe, shade, 0.5f));
    }
    walls.Tint(x, y + 11, width, 4, shade, 0.6f, 0.2f);
}

// Tubes on a dark board. The light goes to the walls around it and to the wet pavement.
void StreetPainter::Neon(int x, int y, int width, const std::string& text, Pixel colour, const std::string& way)
{
    const Ramp iron = colours.Ramp("iron");
    const Pixel core = Mix(colour, colours("white"), 0.45f);
    // Paints the text four times in the halo colour, moved by one pixel each way, and then once in
    // the tube colour. The tube has to come last, or the halo would cover it. On a blade each
    // letter is drawn alone, 9 rows below the one before; otherwise the text is drawn in one go.
    const auto letters = [&](Brush& brush, int left, int top, Pixel tube, Pixel halo) {
        const auto each = [&](int dx, int dy, Pixel pixel) {
            if (way == "blade")
                for (size_t i = 0; i < text.size(); ++i)
                    DrawText(brush, left + dx, top + int(i) * 9 + dy, text.substr(i, 1), Lettering::Sign, pixel);
            else
                DrawText(brush, left + dx, top + dy, text, Lettering::Sign, pixel, 2);
        };
        for (auto [dx, dy] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}})
            each(dx, dy, halo);
        each(0, 0, tube);
    };
    // A blade's size follows from its text, not from width: the box is 13 wide and 9 rows a letter
    // plus 5 high, so four letters make 41. It returns early, as the board below is for signs that
    // lie flat on the wall.
    if (way == "blade") { // sticks out from the wall, letters one below the other
        const int height = int(text.size()) * 9 + 5;
        walls.Rect(x - 3, y + 4, 3, 2, iron[1]);
        walls.Rect(x - 3, y + height - 7, 3, 2, iron[1]);
        walls.Rect(x, y, 13, height, iron[0]);
        walls.Frame(x, y, 13, height, Mix(colour, iron[0], 0.25f));
        walls.Frame(x + 1, y + 1, 11, height - 2, iron[1]);
        letters(walls, x + 4, y + 4, core, Mix(iron[0], colour, 0.4f));
        front.Lights.push_back({x + 6.f, y + height / 2.f, 34, height * 0.8f, colour, 0.7f, 0.5f});
        return;
    }
    walls.Rect(x, y, width, 13, iron[0]);
    walls.Rect(x, y, width, 1, iron[3]);
    walls.Rect(x, y + 12, width, 1, iron[1]);
    const int left = x + (width - TextWidth(text, Lettering::Sign, 2)) / 2;
    letters(walls, left, y + 3, core, Mix(iron[0], colour, 0.4f));
    if (way == "framed")
        walls.Frame(x + 2, y + 1, width - 4, 11, Mix(colour, iron[0], 0.2f));
    front.Lights.push_back({x + width / 2.f, y + 7.f, width * 0.75f, 30, colour, 0.75f, 0.6f});
}

// Works from the outside in: frame, leaf, pane, then the panel and the handle, each over the one
// before. The pane is width - 8 by height - 16, so a door has to be clearly larger than that. The
// threshold lies one row below the given height. lit only changes the glass; a light that shines
// on the street has to be added by the caller, as Shop does.
void StreetPainter::Door(int x, int y, int width, int height, const Ramp& wall, bool lit)
{
    const Ramp room = colours.Ramp("room"), glass = colours.Ramp("glass");
    walls.Rect(x, y, width, height, wall[0]);
    walls.Rect(x + 1, y + 1, width - 2, height - 1, wall[2]);
    walls.Rect(x + 1, y + 1, 1, height - 1, wall[3]);
    if (lit)
        walls.Fall(x + 4, y + 4, width - 8, height - 16, {room[4], room[3], room[2], room[2]});
    else
        walls.Fall(x + 4, y + 4, width - 8, height - 16, {glass[2], glass[1], glass[0]});
    walls.Frame(x + 3, y + 3, width - 6, height - 14, wall[0]);
    walls.Rect(x + 4, y + height - 9, width - 8, 6, wall[1]);
    walls.Rect(x + 4, y + height - 9, width - 8, 1, wall[0]);
    walls.Rect(x + width - 5, y + height / 2 + 2, 1, 4, colours("room6"));
    walls.Rect(x - 1, y + height, width + 2, 1, wall[0]);
}

void StreetPainter::Shutter(int x, int y, int width, int height, const std::string& paint)
{
    const Ramp iron = colours.Ramp("iron");
    walls.Rect(x, y, width, height, iron[2]);
    for (int row = 0; row < height; row += 3) {
        walls.Rect(x, y + row, width, 1, Mix(iron[2], iron[3], 0.6f));
        walls.Rect(x, y + row + 2, width, 1, iron[1]);
    }
    walls.Rect(x, y + height - 3, width, 3, iron[1]);
    walls.Rect(x, y + height - 3, width, 1, iron[3]);
    if (paint.empty())
        return;
    // Sprayed letters: fat, outlined, a little faded, so that they don't fight with the fighters.
    const int left = x + std::max(2, (width - TextWidth(paint, Lettering::Sign, 3)) / 2), top = y + height / 2 - 5;
    // The outline is the text drawn at 16 offsets from -1 to 2. The fill then goes over it at 0
    // and 1, which thickens the letters and leaves one pixel of outline around them.
    const Pixel fill = Mix(colours("neonCyan"), iron[2], 0.55f), edge = Mix(colours("neonPink"), iron[1], 0.6f);
    for (int dx = -1; dx <= 2; ++dx)
        for (int dy = -1; dy <= 2; ++dy)
            DrawText(walls, left + dx, top + dy, paint, Lettering::Sign, edge, 3);
    DrawText(walls, left + 1, top + 1, paint, Lettering::Sign, fill, 3);
    DrawText(walls, left, top, paint, Lettering::Sign, fill, 3);
}

// Light comes from the ceiling: bright above, and dark where the fighters' heads and fists will be.
void StreetPainter::Interior(int x, int y, int width, int height, const std::string& kind)
{
    // Fills the pane with light, then puts in what belongs to the kind of shop. Hanging things are
    // placed down from y, standing ones up from floor, the first row below the pane. Shop passes
    // 31 rows; with much less, the two groups would run into each other. A kind that has no branch
    // gets the dressed window at the end.
    const Ramp room = colours.Ramp("room"), glass = colours.Ramp("glass"), iron = colours.Ramp("iron");
    const bool cold = kind == "laundry" || kind == "arcade" || kind == "gym";
    const Pixel night = room[0];
    if (cold) {
        const Ramp air = colours.Ramp(kind == "gym" ? "teal" : "near");
        walls.Fall(x, y, width, height, {air[4], air[3], air[2], air[1], air[1], air[0]});
    } else
        walls.Fall(x, y, width, height, {room[5], room[4], room[3], room[2], room[1], room[1], room[1]});
    const int floor = y + height;
    if (kind == "noodles") {
        for (int cloth = x + 1; cloth + 8 < x + width; cloth += 10) { // short curtain over the counter
            walls.Rect(cloth, y, 9, 7, colours("red2"));
            walls.Rect(cloth, y, 9, 1, colours("red3"));
            walls.Rect(cloth + 7, y, 2, 7, colours("red1"));
            walls.Rect(cloth + 3, y + 2, 3, 3, colours("room6"));
        }
        walls.Rect(x, floor - 11, width, 2, room[3]);
        walls.Rect(x, floor - 9, width, 9, room[0]);
        for (int bowl = x + 4; bowl < x + width - 8; bowl += 13) {
            walls.Rect(bowl, floor - 14, 7, 2, room[1]);
            walls.Rect(bowl + 1, floor - 12, 5, 1, room[0]);
        }
        const int cook = x + width * 2 / 3;
        walls.Rect(cook, floor - 22, 6, 6, night);
        walls.Rect(cook - 1, floor - 24, 8, 3, room[2]);
        walls.Rect(cook - 3, floor - 16, 12, 6, night);
    } else if (kind == "gym") {
        for (int bag = x + 9; bag < x + width - 6; bag += 21) {
            walls.Rect(bag + 2, y, 1, 6, iron[0]);
            walls.Rect(bag, y + 6, 6, 14, colours("red1"));
            walls.Rect(bag, y + 6, 2, 14, colours("red2"));
            walls.Rect(bag, y + 10, 6, 1, iron[0]);
        }
        walls.Rect(x, floor - 7, width, 1, colours("teal3"));
        walls.Rect(x, floor - 12, width, 1, colours("teal3"));
    } else if (kind == "records") {
        static const std::vector<std::string> sleeves = {"red1", "teal3", "night3", "ochre3", "slate3", "mauve3", "rot1", "night2"};
        for (int row = 0; row < 2; ++row)
            for (int sleeve = x + 3; sleeve + 7 < x + width; sleeve += 10) {
                const Pixel colour = colours(dice.Pick(sleeves));
                walls.Rect(sleeve, y + 3 + row * 10, 8, 8, colour);
                walls.Rect(sleeve, y + 3 + row * 10, 8, 1, Mix(colour, room[5], 0.4f));
                if (dice.Chance(0.5f))
                    walls.Disc(sleeve + 3.5f, y + 6.5f + row * 10, 2.3f, 2.3f, iron[0]);
            }
        walls.Rect(x, floor - 6, width, 6, room[0]);
        for (int disc = x + 2; disc < x + width - 1; disc += 2)
            walls.Rect(disc, floor - 9, 1, 4, dice.Chance(0.5f) ? room[1] : room[2]);
    } else if (kind == "arcade") {
        static const std::vector<std::string> screens = {"neonCyan", "neonPink", "neonGreen", "neonGold"};
        // The first screen colour is rolled and the next ones follow in turn, so that two machines
        // side by side don't match. The & 3 wraps the index at the four colours, so a fifth colour
        // would need another way to wrap.
        int which = dice.Roll(0, 3);
        for (int box = x + 3; box + 13 < x + width; box += 16) {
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
    } else if (kind == "laundry") {
        for (int drum = x + 3; drum + 12 < x + width; drum += 15) {
            walls.Rect(drum, floor - 18, 13, 18, colours("near4"));
            walls.Rect(drum, floor - 18, 13, 1, colours("near5"));
            walls.Rect(drum + 12, floor - 18, 1, 18, colours("near1"));
            walls.Disc(drum + 6, floor - 8, 5, 5, colours("near2"));
            walls.Disc(drum + 6, floor - 8, 3.6f, 3.6f, glass[2]);
            walls.Dot(drum + 5, floor - 10, glass[3]);
            walls.Dot(drum + 10, floor - 16, colours("neonGreen"));
        }
    } else if (kind == "diner" || kind == "bar") {
        for (int lamp = x + 8; lamp < x + width - 4; lamp += 18) {
            walls.Rect(lamp, y, 1, 3, night);
            walls.Rect(lamp - 2, y + 3, 5, 2, colours(kind == "bar" ? "rot2" : "red2"));
            walls.Rect(lamp - 1, y + 5, 3, 1, colours("room7"));
        }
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
        // The max keeps the upper bound above the lower one in a narrow pane. At a width of 60 the
        // guest is placed between x + 10 and x + 44.
        const int guest = x + dice.Roll(10, std::max(11, width - 16));
        walls.Rect(guest, floor - 20, 5, 5, night);
        walls.Rect(guest - 2, floor - 15, 9, 6, night);
    } else if (kind == "pawn") {
        walls.Rect(x, y + 14, width, 1, room[1]);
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
        for (int bar = x + 3; bar < x + width; bar += 6)
            walls.Rect(bar, y, 1, height, iron[1]);
    } else { // a dressed window: two dolls and a lamp
        for (int doll = x + 9; doll < x + width - 8; doll += 22) {
            const Pixel coat = colours(dice.Chance(0.5f) ? "night3" : "teal3");
            walls.Rect(doll, floor - 24, 4, 4, room[2]);
            walls.Rect(doll - 2, floor - 19, 8, 10, coat);
            walls.Rect(doll - 2, floor - 19, 2, 10, Mix(coat, room[4], 0.35f));
            walls.Rect(doll + 1, floor - 9, 2, 7, night);
        }
        walls.Rect(x, floor - 3, width, 3, room[0]);
    }
    // Panes reflect the street: two slanting streaks.
    for (int row = 0; row < height; ++row)
        for (int streak : {width / 5, width / 5 + 2, width / 5 + 3, width * 3 / 4})
            if (const int column = x + streak + (height - row) / 2; column < x + width)
                walls.Dot(column, y + row, Mix(walls.Get(column, y + row), glass[3], 0.16f));
}

// Lays out the street level between ShopTop and Foot: a pillar of 6 on each side, the door of 21,
// the pane in what is left, and the sign on top. With a width of 120 the inner part has 108
// columns and the pane 108 - 29 = 79; with the door on the right, the pane covers left + 3 to left
// + 81 and the door begins at left + 85. The order matters, as awning and lanterns overlap what is
// painted before them.
void StreetPainter::Shop(int x, int width, const Ramp& wall, const YAML::Node& house)
{
    const std::string kind = house["shop"].as<std::string>("closed");
    const std::string sign = house["sign"].as<std::string>("");
    const Ramp trim = colours.Ramp(house["trim"].as<std::string>("iron"));
    const Ramp iron = colours.Ramp("iron");
    const Pixel neon = colours(house["neon"].as<std::string>("neonPink"));
    const int doorWidth = 21, top = ShopTop + 14;

    walls.Rect(x, ShopTop, width, Foot - ShopTop, wall[1]);
    for (int pillar : {x, x + width - 6}) {
        walls.Rect(pillar, ShopTop, 6, Foot - ShopTop, wall[2]);
        walls.Rect(pillar, ShopTop, 1, Foot - ShopTop, wall[3]);
        walls.Rect(pillar + 5, ShopTop, 1, Foot - ShopTop, wall[0]);
        walls.Rect(pillar, Foot - 5, 6, 5, wall[1]);
        walls.Rect(pillar, Foot - 5, 6, 1, wall[3]);
    }
    const int left = x + 6, inner = width - 12;
    const bool doorLeft = house["door"].as<std::string>("right") == "left";
    const int door = doorLeft ? left + 2 : left + inner - doorWidth - 2;
    const int pane = doorLeft ? left + doorWidth + 5 : left + 3;
    const int paneWidth = inner - doorWidth - 8;

    walls.Rect(left, top, inner, Foot - top, trim[1]);
    if (kind == "closed") {
        Shutter(left + 2, top + 2, inner - 4, Foot - top - 2, house["spray"].as<std::string>(""));
    } else {
        Door(door, top + 1, doorWidth, Foot - top - 1, trim, true);
        walls.Rect(pane - 1, top + 1, paneWidth + 2, 33, trim[0]);
        Interior(pane, top + 2, paneWidth, 31, kind);
        walls.Rect(pane + paneWidth / 2, top + 2, 1, 31, trim[1]);
        walls.Rect(pane - 1, top + 33, paneWidth + 2, 1, trim[4]);
        walls.Rect(pane - 1, top + 34, paneWidth + 2, Foot - top - 34, trim[2]);
        walls.Rect(pane - 1, top + 34, paneWidth + 2, 1, trim[1]);
        front.Lights.push_back({pane + paneWidth / 2.f, top + 6.f, paneWidth * 0.7f, 16, colours("room5"), 0.25f, 0.8f});
    }
    // Only the place is noted here. Blinks darkens a copy of the sign, and that copy has to
    // include the shade and light which Finish adds later.
    if (house["blinks"])
        blinking.push_back({x + 6, ShopTop + 1, width - 12, 11});
    if (house["awning"])
        Awning(x + 3, top - 1, width - 6, colours(house["awning"].as<std::string>()), colours("mauve5"));
    if (!sign.empty())
        Neon(x + 4, ShopTop, width - 8, sign, neon, house["frame"].as<bool>(false) ? "framed" : "board");
    else {
        walls.Rect(x + 2, ShopTop + 1, width - 4, 11, trim[2]);
        walls.Rect(x + 2, ShopTop + 1, width - 4, 1, trim[4]);
        walls.Rect(x + 2, ShopTop + 11, width - 4, 1, trim[0]);
    }
    if (kind == "noodles" || house["lanterns"].as<bool>(false)) {
        for (int lantern = x + 12; lantern < x + width - 8; lantern += 17) {
            walls.Rect(lantern + 2, top + 9, 1, 2, iron[0]);
            walls.Disc(lantern + 2, top + 14, 3.6f, 4.2f, colours("red3"));
            walls.Disc(lantern + 2, top + 14, 2.2f, 3.2f, colours("red4"));
            walls.Rect(lantern + 1, top + 13, 2, 2, colours("room7"));
            walls.Rect(lantern + 1, top + 10, 3, 1, iron[0]);
            walls.Rect(lantern + 1, top + 18, 3, 1, iron[0]);
            front.Lights.push_back({lantern + 2.f, top + 14.f, 13, 13, colours("red4"), 0.5f, 0.15f});
        }
    }
}

// The lowest two bits choose the colours, so any number picks one of the four pairs, and the
// lowest bit chooses the picture: 2 gives mauve5 paper with a night3 disc, 3 gives a fist.
void StreetPainter::Poster(int x, int y, int which)
{
    static const char* papers[][2] = {{"ochre4", "red2"}, {"teal4", "plum1"}, {"mauve5", "night3"}, {"red2", "room6"}};
    const Pixel paper = Mix(colours(papers[which & 3][0]), colours("plum2"), 0.35f), ink = colours(papers[which & 3][1]);
    walls.Rect(x, y, 13, 18, paper);
    walls.Rect(x, y, 13, 1, Mix(paper, colours("white"), 0.2f));
    walls.Rect(x + 12, y + 1, 1, 17, Mix(paper, colours("plum1"), 0.4f));
    if (which & 1) { // a fist
        walls.Rect(x + 4, y + 3, 6, 5, ink);
        walls.Rect(x + 5, y + 8, 4, 4, ink);
    } else
        walls.Disc(x + 6, y + 6, 3.5f, 3.5f, ink);
    walls.Rect(x + 2, y + 13, 9, 1, ink);
    walls.Rect(x + 3, y + 15, 7, 1, ink);
    walls.Dot(x, y + 17, colours("plum1"));
}

// A picture house: a lit board over the doors, bulbs running round it, posters behind glass.
void StreetPainter::Marquee(int x, int width, const YAML::Node& house)
{
    const Ramp iron = colours.Ramp("iron"), room = colours.Ramp("room"), red = colours.Ramp("wine");
    walls.Rect(x, ShopTop, width, Foot - ShopTop, red[1]);
    walls.Fall(x + 2, ShopTop + 16, width - 4, Foot - ShopTop - 16, {room[4], room[3], room[2], room[1], room[1], room[0]});
    // Four doors of 17 make 68 columns, centred: a house of 160 has them from x + 46 to x + 113.
    // The posters take 16 columns at either side, so the house has to be wide enough for both.
    const int doors = 4, doorWidth = 17, left = x + (width - doors * doorWidth) / 2;
    for (int door = 0; door < doors; ++door)
        Door(left + door * doorWidth, ShopTop + 18, doorWidth, Foot - ShopTop - 18, colours.Ramp("ochre"), true);
    for (int side : {x + 3, x + width - 19}) {
        walls.Rect(side, ShopTop + 24, 16, 25, iron[1]);
        walls.Frame(side, ShopTop + 24, 16, 25, colours("ochre4"));
        Poster(side + 2, ShopTop + 27, side == x + 3 ? 1 : 2);
    }
    // The board leans out over the pavement.
    const int top = ShopTop - 10, bottom = ShopTop + 13;
    // The board spans 23 rows, from 10 above ShopTop to 13 below, and 3 columns beyond the house
    // on both sides. It covers the foot of the storey above, so House has to paint the windows
    // before it.
    walls.Rect(x - 3, top, width + 6, bottom - top, iron[1]);
    walls.Fall(x + 1, top + 4, width - 2, bottom - top - 8, {room[5], room[5], room[4]});
    const std::string title = house["title"].as<std::string>("RUMBLE 3"), line = house["line"].as<std::string>("TONIGHT");
    DrawText(walls, x + (width - TextWidth(line, Lettering::Small, 1)) / 2, top + 5, line, Lettering::Small, colours("red2"), 1);
    DrawText(walls, x + (width - TextWidth(title, Lettering::Small, 2)) / 2, top + 12, title, Lettering::Small, iron[0], 2);
    walls.Rect(x - 3, bottom, width + 6, 1, iron[0]);
    walls.Tint(x, bottom + 1, width, 5, colours("plum1"), 0.5f, 0.1f);
    StreetMover bulbs{x - 3, top, {}, {0.18f, 0.18f, 0.18f}, "Background_1", 1};
    for (int phase = 0; phase < 3; ++phase) {
        Picture ring(width + 6, bottom - top);
        Brush brush(ring);
        // A bulb is white when its place modulo 3 equals the phase, gold when it is one ahead and
        // dim otherwise. The white ones move on by one place from frame to frame: places 0, 3, 6,
        // then 1, 4, 7, then 2, 5, 8.
        const auto bulb = [&](int place, int column, int row) {
            brush.Rect(column, row, 2, 2, place % 3 == phase ? colours("white") : place % 3 == (phase + 1) % 3 ? colours("neonGold") : colours("gold1"));
        };
        int place = 0;
        for (int column = 1; column < width + 4; column += 4)
            bulb(place++, column, 1);
        place = 0;
        for (int column = 1; column < width + 4; column += 4)
            bulb(place++ + 1, column, bottom - top - 3);
        bulbs.Frames.push_back(std::move(ring));
    }
    walls.Rect(x - 3, top, width + 6, 1, iron[3]);
    front.Movers.push_back(std::move(bulbs));
    front.Lights.push_back({x + width / 2.f, bottom + 4.f, width * 0.8f, 44, colours("room6"), 0.6f, 0.9f});
}

// The school: paper screens, a heavy tiled roof with lifted corners, two lanterns.
void StreetPainter::Dojo(int x, int width, const YAML::Node& house)
{
    // The fence of an alley is painted first and shows where the building leaves it free. House
    // returns right after this method, so its own wall, windows and cornice are not painted here.
    Alley(x, width, YAML::Load("{top: 92, wires: 0}"));
    const Ramp wood = colours.Ramp("ochre"), tile = colours.Ramp("teal"), iron = colours.Ramp("iron"), room = colours.Ramp("room");
    const int eaves = ShopTop + 8, ridge = eaves - 34;
        // The division gives the number of bays, and | 1 makes it odd, so that one bay is in the
        // middle for the door: a width of 160 gives 134 / 23 = 5, and an even 6 would become 7.
        const int middle = x + width / 2, bays = (width - 26) / 23 | 1, first = middle - bays * 23 / 2;
    walls.Rect(first - 1, eaves, bays * 23 + 3, Foot - eaves, wood[1]);
    walls.Rect(first - 1, Foot - 7, bays * 23 + 3, 7, wood[0]);
    for (int bay = 0; bay < bays; ++bay) {
        const int screen = first + bay * 23 + 2;
        // Bays are 23 apart, so only the middle one has its centre within 14 columns of the
        // house's middle. It gets the taller opening.
        const bool door = std::abs(screen + 10 - middle) < 14;
        const int height = door ? 37 : 30;
        walls.Rect(screen - 1, eaves + 7, 22, height + 2, iron[0]);
        walls.Fall(screen, eaves + 8, 20, height, {room[5], room[4], room[3], room[3], room[2], room[2]});
        for (int bar = 0; bar <= 20; bar += 5)
            walls.Rect(screen + bar - (bar == 20), eaves + 8, 1, height, wood[0]);
        for (int bar = 7; bar < height; bar += 8)
            walls.Rect(screen, eaves + 8 + bar, 20, 1, wood[0]);
        if (!door && dice.Chance(0.6f)) { // somebody trains inside
            const int head = screen + 7;
            walls.Rect(head, eaves + 17, 5, 5, room[1]);
            walls.Rect(head - 2, eaves + 22, 9, 10, room[1]);
            walls.Rect(head + 7, eaves + 23, 6, 2, room[1]);
        }
    }
    for (int post = first - 1; post <= first + bays * 23; post += 23) {
        walls.Rect(post, eaves, 3, Foot - eaves, wood[2]);
        walls.Rect(post, eaves, 1, Foot - eaves, wood[3]);
    }
    for (int step = 0; step < 3; ++step) {
        walls.Rect(middle - 20 - step * 3, Foot - 6 + step * 2, 40 + step * 6, 2, colours("slate3"));
        walls.Rect(middle - 20 - step * 3, Foot - 6 + step * 2, 40 + step * 6, 1, colours("slate5"));
    }
    // The roof: rows of tiles, corners turned up.
    for (int column = 0; column < width; ++column) {
        // side runs from about 0 in the middle to almost 1 at the ends. The sixth power keeps the
        // eaves level for most of the width and lifts only the corners: 0.5 gives 0 rows, 0.9
        // gives 5 and the very end 9. The upper edge stays at the ridge up to 0.55 and slopes down
        // from there.
        const float side = std::abs(column - (width - 1) / 2.f) / (width / 2.f);
        const int lift = int(std::lround(9 * std::pow(side, 6.f)));
        const int top = ridge + int(std::max(0.f, side - 0.55f) * 58);
        const int bottom = eaves + 3 - lift;
        for (int row = top; row <= bottom; ++row) {
            const bool seam = (column + (row / 4 & 1) * 2) % 5 == 0;
            const float down = float(row - ridge) / (eaves - ridge);
            walls.Dot(x + column, row, seam ? tile[0] : row % 4 == 0 ? tile[2] : down < 0.2f ? tile[2] : tile[1]);
        }
        walls.Dot(x + column, top, tile[4]);
        walls.Dot(x + column, top + 1, tile[3]);
        walls.Dot(x + column, bottom, wood[3]);
        walls.Dot(x + column, bottom + 1, wood[1]);
        walls.Dot(x + column, bottom + 2, iron[0]);
    }
    walls.Rect(x + width / 5, ridge - 3, width - 2 * (width / 5), 4, tile[2]);
    walls.Rect(x + width / 5, ridge - 3, width - 2 * (width / 5), 1, tile[4]);
    walls.Tint(x + 10, eaves + 6, width - 20, 6, colours("plum1"), 0.5f, 0.1f);
    const std::string name = house["sign"].as<std::string>("DOJO");
    const int board = TextWidth(name, Lettering::Sign, 2) + 12;
    walls.Rect(middle - board / 2, eaves - 15, board, 13, wood[0]);
    walls.Frame(middle - board / 2, eaves - 15, board, 13, colours("gold2"));
    DrawText(walls, middle - board / 2 + 6, eaves - 12, name, Lettering::Sign, colours("gold3"), 2);
    for (int lantern : {middle - 30, middle + 30}) {
        walls.Rect(lantern, eaves + 4, 1, 4, iron[0]);
        walls.Disc(lantern, eaves + 14, 5, 6, colours("red3"));
        walls.Disc(lantern, eaves + 14, 3, 4.6f, colours("red4"));
        walls.Rect(lantern - 1, eaves + 12, 3, 4, colours("room7"));
        walls.Rect(lantern - 2, eaves + 8, 5, 1, iron[0]);
        walls.Rect(lantern - 2, eaves + 20, 5, 1, iron[0]);
        front.Lights.push_back({float(lantern), eaves + 14.f, 26, 26, colours("red4"), 0.6f, 0.7f});
    }
    front.Lights.push_back({float(middle), eaves + 14.f, width * 0.5f, 34, colours("room5"), 0.35f, 0.8f});
}

// No shop: a wall with barred windows, a steel door and whatever was stuck or sprayed on it.
void StreetPainter::BlankWall(int x, int width, const Ramp& wall, const YAML::Node& house)
{
    const Ramp iron = colours.Ramp("iron");
    walls.Rect(x, ShopTop, width, 2, wall[3]);
    walls.Rect(x, ShopTop + 2, width, 1, wall[0]);
    walls.Rect(x, Foot - 8, width, 8, wall[1]);
    walls.Rect(x, Foot - 8, width, 1, wall[3]);
    // The door and the lamp over it keep to the right end, 12 columns from the edge, and the
    // windows fill what is left: at a width of 120 the door is at x + 86 and there is room for
    // two, at x + 9 and x + 40.
    const int door = x + width - 34;
    Door(door, ShopTop + 13, 22, Foot - ShopTop - 13, colours.Ramp("teal"), false);
    walls.Rect(door + 8, ShopTop + 7, 6, 3, colours("room6"));
    front.Lights.push_back({door + 11.f, ShopTop + 10.f, 24, 34, colours("room6"), 0.6f, 0.5f});
    for (int window = x + 9; window + 18 < door; window += 31) {
        walls.Rect(window - 1, ShopTop + 11, 20, 15, wall[0]);
        walls.Fall(window, ShopTop + 12, 18, 13, {colours("glass2"), colours("glass1")});
        for (int bar = window + 2; bar < window + 18; bar += 4)
            walls.Rect(bar, ShopTop + 12, 1, 13, iron[3]);
        walls.Rect(window - 2, ShopTop + 26, 22, 2, wall[3]);
    }
    if (const std::string spray = house["spray"].as<std::string>(""); !spray.empty()) {
        const Pixel fill = Mix(colours("neonPink"), wall[2], 0.5f), edge = Mix(colours("plum1"), wall[1], 0.4f);
        for (int dx = -1; dx <= 2; ++dx)
            for (int dy = -1; dy <= 2; ++dy)
                DrawText(walls, x + 12 + dx, Foot - 20 + dy, spray, Lettering::Sign, edge, 2);
        DrawText(walls, x + 12, Foot - 20, spray, Lettering::Sign, fill, 2);
        DrawText(walls, x + 13, Foot - 20, spray, Lettering::Sign, fill, 2);
    }
}

// The sign goes dark for a moment now and then. Taken from the finished wall, so that it keeps its light and shade.
void StreetPainter::Blinks(int x, int y, int width, int height)
{
    Picture dark(width, height);
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column)
            dark.Set(column, row, Mix(walls.Get(x + column, y + row), colours("iron2"), 0.72f));
    const float long1 = dice.Roll(20, 45) / 10.f;
    // An empty picture leaves the painted sign visible, so the frames alternate between lit and
    // dark. With 3.0 rolled, the holds are 3.0 lit, 0.07 dark, 0.09 lit, 0.05 dark, 1.8 lit and
    // 0.12 dark. The roll keeps two signs from blinking in step.
    front.Movers.push_back({x, y, {{}, dark, {}, dark, {}, dark}, {long1, 0.07f, 0.09f, 0.05f, long1 * 0.6f, 0.12f}, "Background_1", 1});
}

void StreetPainter::Steam(int x, int y)
{
    StreetMover steam{x - 16, y - 46, {}, {}, "Midground", 11};
    const int frames = 10;
    for (int frame = 0; frame < frames; ++frame) {
        Picture cloud(32, 48);
        Brush brush(cloud);
        for (int puff = 0; puff < 4; ++puff) {
            // Each frame adds a tenth of a life, and fmod sends a puff that is through back to the
            // start: 0.75 + 0.4 becomes 0.15. As the strength is 0 at age 0 and falls to nothing
            // towards 1, the jump back down can't be seen.
            const float age = std::fmod(puff / 4.f + frame / float(frames), 1.f);
            brush.Glow(16 + 5 * std::sin(age * 5 + puff * 2), 44 - age * 36, 3 + age * 9, 3 + age * 8, colours("cloth2"), 0.34f * (1 - age) * std::min(1.f, age * 6), 3);
        }
        steam.Frames.push_back(std::move(cloud));
        steam.Holds.push_back(0.12f);
    }
    front.Movers.push_back(std::move(steam));
}

// Paints a house from back to front: roof objects, wall, windows, cornice, fire escape, then the
// street level and the posters on it. Each step may cover part of the one before, so the order has
// to stay. The words of house are optional: without any of them the result is a brick house in
// wine with one upper storey and a closed shop.
void StreetPainter::House(int x, int width, const YAML::Node& house)
{
    if (house["shop"].as<std::string>("") == "dojo")
        return Dojo(x, width, house);
    const Ramp wall = colours.Ramp(house["wall"].as<std::string>("wine"));
    const int storeys = house["upper"].as<int>(1);
    // The height is counted up from ShopTop. The 7 rows on top are those that Cornice fills; a
    // house without storeys has 9 there.
    const int top = ShopTop - storeys * Storey - (storeys ? 7 : 9);
    if (const std::string roof = house["roof"].as<std::string>(""); !roof.empty())
        Roof(x, top, width, roof);
    Wall(x, top, width, Foot - top, wall, house["texture"].as<std::string>("brick"));
    for (int storey = 0; storey < storeys; ++storey) {
        // Storeys are numbered from the top: with two of them, number 0 starts two times Storey
        // above ShopTop and number 1 once. The ledge is left out at number 0, where the cornice
        // is.
        const int y = ShopTop - (storeys - storey) * Storey;
        if (storey) {
            walls.Rect(x, y - 1, width, 1, wall[3]);
            walls.Rect(x, y, width, 1, wall[1]);
        }
        WindowRow(x, y + 2, width, wall, house);
    }
    Cornice(x, top, width, wall);
    // The value of escape is the column where it starts, not just a yes or no. top + 7 is the row
    // where the first storey begins, so this 7 has to agree with the one used for top.
    if (house["escape"])
        FireEscape(x + house["escape"].as<int>(), top + 7, std::min(44, width - 20), storeys);
    const std::string kind = house["shop"].as<std::string>("closed");
    if (kind == "cinema")
        Marquee(x, width, house);
    else if (kind == "none")
        BlankWall(x, width, wall, house);
    else
        Shop(x, width, wall, house);
    // Posters are 13 wide and 16 apart, so that a roll of one column either way can't make them
    // overlap.
    if (house["posters"])
        for (int i = 0; i < house["posters"].as<int>(); ++i)
            Poster(x + 10 + i * 16 + dice.Roll(-1, 1), Foot - 30 + dice.Roll(-2, 2), dice.Roll(0, 3));
}

// Open above: the rooftops behind show through. A fence and the dark close it behind the fighters.
void StreetPainter::Alley(int x, int width, const YAML::Node& alley)
{
    const Ramp wood = colours.Ramp("mauve"), iron = colours.Ramp("iron");
    const int top = alley["top"].as<int>(86);
    walls.Fall(x, top, width, Foot - top, {wood[1], wood[1], wood[0]});
    for (int board = x; board < x + width; board += 6) {
        const int jag = dice.Roll(0, 3);
        walls.Rect(board, top - jag, 5, jag + 1, wood[1]);
        walls.Rect(board, top - jag, 1, Foot - top + jag, Mix(wood[1], wood[2], 0.6f));
        walls.Rect(board + 5, top, 1, Foot - top, iron[0]);
        if (dice.Chance(0.3f))
            walls.Dot(board + 2, top + 5, wood[2]);
    }
    walls.Rect(x, top + 6, width, 1, wood[0]);
    walls.Rect(x, Foot - 9, width, 1, wood[0]);
    // Each wire starts 13 rows below the one before and sags more: wire 0 hangs from row 24 to 29
    // and wire 1 from 37 to 44. The rows are fixed in the view and don't follow top.
    for (int wire = 0; wire < alley["wires"].as<int>(2); ++wire)
        for (int column = 0; column < width; ++column) {
            const int sag = int(std::lround((5 + wire * 2) * std::sin(column * 3.14159 / width)));
            walls.Dot(x + column, 24 + wire * 13 + sag, iron[0]);
        }
    if (const std::string lamp = alley["lamp"].as<std::string>(""); !lamp.empty()) {
        walls.Rect(x + width / 2 - 2, top + 3, 5, 3, colours("room6"));
        front.Lights.push_back({x + width / 2.f, top + 6.f, 26, 34, colours(lamp), 0.9f, 0.7f});
    }
}

// A sign that sticks out from a wall, over whatever stands beside it.
void StreetPainter::Blade(const YAML::Node& sign)
{
    // x, y and text have no fallback, so an entry without one of them throws. The 13 is the width
    // of a blade's box; Neon doesn't read width for this kind of sign.
    Neon(sign["x"].as<int>(), sign["y"].as<int>(), 13, sign["text"].as<std::string>(), colours(sign["neon"].as<std::string>("neonCyan")), "blade");
}

// A basketball court behind a wall with a mural, low enough for spectators to look over it.
void StreetPainter::Court(int x, int width, const YAML::Node& court)
{
    const Ramp wall = colours.Ramp("slate"), iron = colours.Ramp("iron");
    const int top = Ground - 49;
    // Two sets of diagonals, 6 columns apart, cross each other. Adding 600, a multiple of 6, keeps
    // the second sum from going negative at the left end of the street without moving the pattern.
    for (int column = x; column < x + width; ++column) // wire netting
        for (int y = 52; y < top; ++y)
            if ((column + y) % 6 == 0 || (column - y + 600) % 6 == 0)
                walls.Dot(column, y, Faded(iron[4], 0.4f));
    for (int post = x + 1; post < x + width; post += 52) {
        walls.Rect(post, 48, 2, top - 48, iron[3]);
        walls.Rect(post, 48, 1, top - 48, iron[4]);
    }
    walls.Rect(x, 51, width, 1, iron[4]);
    Wall(x, top, width, Foot - top, wall, "panel");
    walls.Rect(x, top, width, 1, wall[4]);
    walls.Rect(x, top + 1, width, 2, wall[3]);
    walls.Rect(x, top + 3, width, 1, wall[0]);
    // The mural: a sun, waves, a word. Kept close to the wall's own tones.
    const auto faded = [&](const char* name, float share) { return Mix(wall[2], colours(name), share); };
    const int centre = x + width / 2;
    for (int column = x + 10; column < x + width - 10; ++column) {
        // crest runs between about -5 and 5, and the height of the column makes up for it, so that
        // the water ends at Foot: a crest of 3 starts at Foot - 9 with 9 rows, one of -2 at Foot -
        // 14 with 14.
        const int crest = int(3 * std::sin(column * 0.11f) + 2 * std::sin(column * 0.05f));
        walls.Rect(column, Foot - 12 + crest, 1, 12 - crest, faded("teal3", 0.6f));
        walls.Dot(column, Foot - 12 + crest, faded("teal5", 0.6f));
    }
    walls.Disc(centre - 60, Foot - 13, 11, 11, faded("night4", 0.45f));
    const std::string word = court["word"].as<std::string>("RUMBLE");
    for (int dx = 0; dx <= 1; ++dx)
        for (int dy = 0; dy <= 1; ++dy)
            DrawText(walls, centre - 30 + dx, top + 9 + dy, word, Lettering::Sign, faded("neonPink", 0.4f), 4);
    walls.Rect(x, Foot - 2, width, 2, wall[0]);
    Hoop(x + court["hoop"].as<int>(width / 2));
}

// A thrown ball passes between the far rim and the near one, so these are pictures of their own.
void StreetPainter::Hoop(int x)
{
    const Ramp iron = colours.Ramp("iron"), red = colours.Ramp("red");
    // Both pictures share one corner, left and top, chosen so that their column 18, row 26 lies on
    // x and the rim. If the rim is moved in one, it has to move in the other, or its two halves
    // come apart.
    const int rim = Ground - 62, left = x - 18, top = rim - 26;
    things.Rect(x - 1, rim - 4, 4, Foot + 5 - rim, iron[1]);
    things.Rect(x - 1, rim - 4, 1, Foot + 5 - rim, iron[3]);
    things.Rect(x - 4, Foot + 1, 10, 2, iron[1]);
    Picture far(36, 30), near(36, 40);
    Brush back(far), front1(near);
    back.Rect(1, 0, 34, 23, iron[1]);
    back.Fall(2, 1, 32, 21, {colours("cloth3"), colours("cloth2"), colours("cloth2")});
    back.Frame(2, 1, 32, 21, colours("cloth1"));
    back.Frame(11, 8, 14, 11, red[2]);
    back.Rect(14, 20, 8, 4, red[1]);
    back.Rect(9, 24, 18, 1, red[1]);
    back.Rect(8, 25, 1, 2, red[1]);
    back.Rect(27, 25, 1, 2, red[1]);
    front1.Rect(9, 27, 18, 1, red[2]);
    front1.Rect(8, 26, 2, 1, red[3]);
    front1.Rect(26, 26, 2, 1, red[2]);
    for (int row = 0; row < 11; ++row) {
        const int inset = row * 4 / 11;
        for (int column = 9 + inset; column < 27 - inset; ++column)
            if ((column + row) % 4 == 0 || (column - row + 40) % 4 == 0)
                front1.Dot(column, 28 + row, colours("cloth2"));
    }
    front.Marks.push_back({"Hoop", "BallTarget", x, rim, std::move(far), left, top, 12});
    front.Marks.push_back({"Net", "", x, rim, std::move(near), left, top, 14}); // the ball and a jumper come between
    front.Marks.push_back({"Ball", "BasketBall", x - 70, Ground - 8});
}

// Completes the street and moves it out of the painter, so nothing can be painted afterwards. The
// order is: shade on the walls, light over the shade, the blinking signs copied from the lit
// walls, and last the things laid over the reflections.
StreetFront StreetPainter::Finish()
{
    // The street is a canyon: the lower, the deeper the shade, so that figures stand out before it.
    walls.Tint(0, 30, front.Walls.Width, Foot - 30, colours("plum1"), 0.f, 0.34f);
    Picture shine(front.Things.Width, front.Things.Height);
    Brush pavement(shine, Overhang, Headroom);
    // Each light goes to the wall, and to the pavement if it has a reflection. There its reach is
    // capped at 44 and its centre is 9 rows below Foot, so a wide sign makes a flat pool of light:
    // a reflection of 0.5 gives a strength of 0.14.
    for (const StreetLight& light : front.Lights) {
        walls.Light(light.X, light.Y, light.RadiusX, light.RadiusY, light.Colour, light.Strength);
        if (light.Reflection > 0) {
            const float reach = std::min(light.RadiusX, 44.f);
            pavement.Glow(light.X, Foot + 9, reach, 9, light.Colour, 0.28f * light.Reflection);
        }
    }
    for (const auto& [x, y, width, height] : blinking)
        Blinks(x, y, width, height);
    for (int y = 0; y < Foot + Headroom; ++y) // nothing of it on the walls
        for (int x = 0; x < shine.Width; ++x)
            shine.Set(x, y, {});
    // The things go onto the reflections and not the other way round, so that a pole stands in
    // front of the light at its foot.
    Blend(shine, front.Things);
    front.Things = std::move(shine);
    return std::move(front);
}
