/*
 * Paints the ground floors of houses: shops, a cinema, a dojo and blank walls, with the awnings,
 * neon signs, doors and shutters they are put together from. Everything is drawn from back to
 * front with the walls brush, in the view's coordinates, so the order of calls decides what covers
 * what. The light of a sign or lantern isn't painted here: the methods add it to front.Lights,
 * with its reach, strength and share of reflection. Running bulbs go to front.Movers as clips of
 * their own. Most heights hang on ShopTop and Foot, so moving either changes the room that the
 * fixed sizes in between must fit.
 */
#include "StreetParts.h"

#include <algorithm>
#include <cmath>

using namespace Forge;
using namespace StreetLine;

void StreetPainter::Awning(int x, int y, int width, Pixel one, Pixel two)
{
    const Pixel shade = colours("plum1");
    for (int column = 0; column < width; ++column) {
        const Pixel stripe = (column / 6) & 1 ? two : one;
        for (int row = 0; row < 9; ++row) {
            // A negative value marks the top row, which catches light instead of shade. Below it
            // the shade grows from 0.125 in row 1 to 0.44 in row 8.
            const float dark = row == 0 ? -0.25f : 0.08f + row * 0.045f;
            walls.Dot(x + column, y + row, dark < 0 ? Mix(stripe, colours("sun3"), 0.25f) : Mix(stripe, shade, dark));
        }
        const int place = column % 6;
        walls.Dot(x + column, y + 9, Mix(stripe, shade, 0.45f));
        // The last row leaves out the first and last pixel of every stripe, which gives the cloth
        // a scalloped hem.
        if (place != 0 && place != 5)
            walls.Dot(x + column, y + 10, Mix(stripe, shade, 0.5f));
    }
    // The awning's shadow falls on what is already there, so the shop front has to be painted
    // before it.
    walls.Tint(x, y + 11, width, 4, shade, 0.6f, 0.2f);
}

// Tubes on a dark board. The light goes to the walls around it and to the wet pavement.
void StreetPainter::Neon(int x, int y, int width, const std::string& text, Pixel colour, const std::string& way)
{
    const Ramp iron = colours.Ramp("iron");
    const Pixel core = Mix(colour, colours("white"), 0.45f);
    // Draws the text four times in the halo colour, one pixel off to each side, and then once in
    // the tube's colour on top. The halo must come first, or it would eat into the tubes.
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
    if (way == "blade") { // sticks out from the wall, letters one below the other
        // Nine pixels a letter and five for the margins: three letters make a board 32 high. Each
        // char counts as one letter, so the text should keep to characters of a single byte.
        const int height = int(text.size()) * 9 + 5;
        walls.Rect(x - 3, y + 4, 3, 2, iron[1]);
        walls.Rect(x - 3, y + height - 7, 3, 2, iron[1]);
        walls.Rect(x, y, 13, height, iron[0]);
        walls.Frame(x, y, 13, height, Mix(colour, iron[0], 0.25f));
        walls.Frame(x + 1, y + 1, 11, height - 2, iron[1]);
        letters(walls, x + 4, y + 4, core, Mix(iron[0], colour, 0.4f));
        // The reach grows with the sign: at a height of 32 it is 25.6 pixels up and down from the
        // middle, while sideways it stays at 34.
        front.Lights.push_back({x + 6.f, y + height / 2.f, 34, height * 0.8f, colour, 0.7f, 0.5f});
        return;
    }
    walls.Rect(x, y, width, 13, iron[0]);
    walls.Rect(x, y, width, 1, iron[3]);
    walls.Rect(x, y + 12, width, 1, iron[1]);
    // Centred on the board. A text wider than the board gets a negative margin and sticks out on
    // both sides.
    const int left = x + (width - TextWidth(text, Lettering::Sign, 2)) / 2;
    letters(walls, left, y + 3, core, Mix(iron[0], colour, 0.4f));
    if (way == "framed")
        walls.Frame(x + 2, y + 1, width - 4, 11, Mix(colour, iron[0], 0.2f));
    front.Lights.push_back({x + width / 2.f, y + 7.f, width * 0.75f, 30, colour, 0.75f, 0.6f});
}

// Draws a door from the outside in: dark outline, leaf, pane, frame, kick plate, handle. The ramp
// must reach at least tone 3. The pane is 8 narrower and 16 lower than the door, so both sizes
// must stay well above that.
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
    // The sill lies one row below the given height and a pixel wider on both sides. For doors that
    // end at Foot, that is the first row of the pavement.
    walls.Rect(x - 1, y + height, width + 2, 1, wall[0]);
}

void StreetPainter::Shutter(int x, int y, int width, int height, const std::string& paint)
{
    const Ramp iron = colours.Ramp("iron");
    walls.Rect(x, y, width, height, iron[2]);
    // Slats of three rows: a light edge, the plain metal and a dark groove.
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
    const Pixel fill = Mix(colours("neonCyan"), iron[2], 0.55f), edge = Mix(colours("neonPink"), iron[1], 0.6f);
    // The outline is the word stamped at 16 offsets, from -1 to 2 both ways. The fill is stamped
    // at 0 and 1, so one pixel of edge is left around the fattened letters.
    for (int dx = -1; dx <= 2; ++dx)
        for (int dy = -1; dy <= 2; ++dy)
            DrawText(walls, left + dx, top + dy, paint, Lettering::Sign, edge, 3);
    DrawText(walls, left + 1, top + 1, paint, Lettering::Sign, fill, 3);
    DrawText(walls, left, top, paint, Lettering::Sign, fill, 3);
}

// A window that shows what its sign promises: as many of the goods as fit, every other one turned round.
void StreetPainter::Display(int x, int y, int width, int height, const Picture& goods)
{
    const Ramp room = colours.Ramp("room");
    walls.Fall(x, y, width, height, {room[5], room[4], room[3], room[3], room[2], room[1]});
    // A pane of 59 and goods 18 wide give 3 pieces, each in a space of 19. Goods wider than the
    // pane still appear once, centred and sticking out on both sides. The picture must not have a
    // width of zero.
    const int count = std::max(1, width / goods.Width), step = width / count;
    for (int i = 0; i < count; ++i)
        for (int row = 0; row < goods.Height; ++row)
            for (int column = 0; column < goods.Width; ++column)
                walls.Lay(x + i * step + (step - goods.Width) / 2 + column, y + height - goods.Height + row,
                    goods.Get(i % 2 ? goods.Width - 1 - column : column, row));
}

// Builds the front in layers: wall and pillars, trim, then either a shutter or a door beside a
// window, then awning, sign and lanterns over them. Keys that the house leaves out give a closed
// shop with iron trim and no sign.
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
    // Door and window share the inner width with 3 pixels between and beside them. In a house 100
    // wide with the door on the right, the pane is 59 wide and covers x + 9 to x + 67, and the
    // door starts at x + 71.
    const int pane = doorLeft ? left + doorWidth + 5 : left + 3;
    const int paneWidth = inner - doorWidth - 8;

    walls.Rect(left, top, inner, Foot - top, trim[1]);
    if (kind == "closed") {
        Shutter(left + 2, top + 2, inner - 4, Foot - top - 2, house["spray"].as<std::string>(""));
    } else {
        Door(door, top + 1, doorWidth, Foot - top - 1, trim, true);
        walls.Rect(pane - 1, top + 1, paneWidth + 2, 33, trim[0]);
        // A picture named "_" and the sign's text takes the place of the painted scene. The shop's
        // kind is then not looked up at all, so an unknown one raises an error only where there is
        // no such picture.
        if (const Picture* goods = theme.Pictures.Find("_" + sign))
            Display(pane, top + 2, paneWidth, 31, *goods);
        else {
            PaintShopWindow(walls, colours, dice, pane, top + 2, paneWidth, 31, kind);
            walls.Rect(pane + paneWidth / 2, top + 2, 1, 31, trim[1]);
        }
        walls.Rect(pane - 1, top + 33, paneWidth + 2, 1, trim[4]);
        walls.Rect(pane - 1, top + 34, paneWidth + 2, Foot - top - 34, trim[2]);
        walls.Rect(pane - 1, top + 34, paneWidth + 2, 1, trim[1]);
        // Weak on the wall but strong on the pavement, as the light falls out through the glass. A
        // closed shop has none of this.
        front.Lights.push_back({pane + paneWidth / 2.f, top + 6.f, paneWidth * 0.7f, 16, colours("room5"), 0.25f, 0.8f});
    }
    // It is enough that the key is there; its value isn't read. The area is the sign band between
    // the pillars.
    if (house["blinks"])
        blinking.push_back({x + 6, ShopTop + 1, width - 12, 11});
    // The awning starts at row 87, right below the 13 rows of the sign board, and hangs over the
    // top of the window. It has to follow the window and precede the lanterns, which hang in front
    // of it.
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
        // One lantern every 17 pixels, each with a small light of its own: a house 100 wide gets
        // five, from x + 12 to x + 80.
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

// One of the four that the kit has, from 0.
void StreetPainter::Poster(int x, int y, int which)
{
    // Blend works on the picture itself, where row 0 is the top of the headroom, while the brush
    // counts from the top of the view. Hence the added Headroom, which the calls to walls don't
    // need.
    Blend(front.Walls, theme.Picture("Poster_" + std::to_string(which)), x, y + Headroom);
}

// A picture house: a lit board over the doors, bulbs running round it, posters behind glass.
void StreetPainter::Marquee(int x, int width, const YAML::Node& house)
{
    const Ramp iron = colours.Ramp("iron"), room = colours.Ramp("room"), red = colours.Ramp("wine");
    walls.Rect(x, ShopTop, width, Foot - ShopTop, red[1]);
    walls.Fall(x + 2, ShopTop + 16, width - 4, Foot - ShopTop - 16, {room[4], room[3], room[2], room[1], room[1], room[0]});
    // The four doors take 68 pixels in the middle. The poster cases take the outer 19 on each
    // side, so they stay clear of the doors from a width of 106 on.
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
    // Wider than the house by 3 pixels on both sides. It is painted after the doors and cases
    // because it hangs in front of them.
    walls.Rect(x - 3, top, width + 6, bottom - top, iron[1]);
    walls.Fall(x + 1, top + 4, width - 2, bottom - top - 8, {room[5], room[5], room[4]});
    const std::string title = house["title"].as<std::string>("RUMBLE 3"), line = house["line"].as<std::string>("TONIGHT");
    DrawText(walls, x + (width - TextWidth(line, Lettering::Small, 1)) / 2, top + 5, line, Lettering::Small, colours("red2"), 1);
    DrawText(walls, x + (width - TextWidth(title, Lettering::Small, 2)) / 2, top + 12, title, Lettering::Small, iron[0], 2);
    walls.Rect(x - 3, bottom, width + 6, 1, iron[0]);
    walls.Tint(x, bottom + 1, width, 5, colours("plum1"), 0.5f, 0.1f);
    // The clip lies exactly over the board, whose size the frames share. Three frames of 0.18
    // seconds make a loop of 0.54.
    StreetMover bulbs{x - 3, top, {}, {0.18f, 0.18f, 0.18f}, "Background_1", 1};
    for (int phase = 0; phase < 3; ++phase) {
        Picture ring(width + 6, bottom - top);
        Brush brush(ring);
        // In each phase every third bulb is white, the one after it gold and the last one dim.
        // White moves on by one place a phase, so the light seems to run to the right.
        const auto bulb = [&](int place, int column, int row) {
            brush.Rect(column, row, 2, 2,
                place % 3 == phase                 ? colours("white")
                    : place % 3 == (phase + 1) % 3 ? colours("neonGold")
                                                   : colours("gold1"));
        };
        int place = 0;
        for (int column = 1; column < width + 4; column += 4)
            bulb(place++, column, 1);
        place = 0;
        // The lower row counts from 1, which puts it a step out of time with the upper one: in
        // phase 0 the white bulbs are 0, 3, 6 above and 2, 5, 8 below.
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
    // Alley goes first, so that the hall and its roof are painted over whatever it puts there.
    Alley(x, width, YAML::Load("{top: 92, wires: 0}"));
    const Ramp wood = colours.Ramp("ochre"), tile = colours.Ramp("teal"), iron = colours.Ramp("iron"),
               room = colours.Ramp("room");
    const int eaves = ShopTop + 8, ridge = eaves - 34;
    // The last bit is set to make the number of bays odd, so that one lies in the middle for the
    // door. That may add a bay, which the 26 pixels held back leave room for: a width of 118 gives
    // 4, raised to 5, and 5 * 23 + 3 = 118 still fits.
    const int middle = x + width / 2, bays = (width - 26) / 23 | 1, first = middle - bays * 23 / 2;
    walls.Rect(first - 1, eaves, bays * 23 + 3, Foot - eaves, wood[1]);
    walls.Rect(first - 1, Foot - 7, bays * 23 + 3, 7, wood[0]);
    for (int bay = 0; bay < bays; ++bay) {
        const int screen = first + bay * 23 + 2;
        // The middle bay's centre is one pixel from the middle of the house and its neighbours' at
        // least 22, so exactly one bay becomes the door.
        const bool door = std::abs(screen + 10 - middle) < 14;
        const int height = door ? 37 : 30;
        walls.Rect(screen - 1, eaves + 7, 22, height + 2, iron[0]);
        walls.Fall(screen, eaves + 8, 20, height, {room[5], room[4], room[3], room[3], room[2], room[2]});
        for (int bar = 0; bar <= 20; bar += 5)
            walls.Rect(screen + bar - (bar == 20), eaves + 8, 1, height, wood[0]);
        for (int bar = 7; bar < height; bar += 8)
            walls.Rect(screen, eaves + 8 + bar, 20, 1, wood[0]);
        // A figure's shadow: head, body and one outstretched arm. It goes over the bars, and the
        // door's bay doesn't roll for one.
        if (!door && dice.Chance(0.6f)) { // somebody trains inside
            const int head = screen + 7;
            walls.Rect(head, eaves + 17, 5, 5, room[1]);
            walls.Rect(head - 2, eaves + 22, 9, 10, room[1]);
            walls.Rect(head + 7, eaves + 23, 6, 2, room[1]);
        }
    }
    // Posts stand on both ends and between the bays, one more than there are bays. They are
    // painted over the joints between the screens.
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
        // The distance from the middle, from 0 to nearly 1 at the ends. The sixth power keeps the
        // eaves level for most of the width and lifts only the corners: 2 pixels at 0.8, 9 at the
        // very end.
        const float side = std::abs(column - (width - 1) / 2.f) / (width / 2.f);
        const int lift = int(std::lround(9 * std::pow(side, 6.f)));
        // The top is level up to 0.55 and then falls to about 25 pixels below the ridge, so the
        // roof narrows to a few rows at its corners.
        const int top = ridge + int(std::max(0.f, side - 0.55f) * 58);
        const int bottom = eaves + 3 - lift;
        for (int row = top; row <= bottom; ++row) {
            // Seams come every 5 columns and shift by 2 in every other course of 4 rows, so that
            // they don't line up.
            const bool seam = (column + (row / 4 & 1) * 2) % 5 == 0;
            const float down = float(row - ridge) / (eaves - ridge);
            walls.Dot(x + column, row, seam ? tile[0] : row % 4 == 0 ? tile[2] : down < 0.2f ? tile[2] : tile[1]);
        }
        // The bright upper edge and the wooden eaves follow the curves found above, and are set
        // after the tiles because they replace their first two rows and their last.
        walls.Dot(x + column, top, tile[4]);
        walls.Dot(x + column, top + 1, tile[3]);
        walls.Dot(x + column, bottom, wood[3]);
        walls.Dot(x + column, bottom + 1, wood[1]);
        walls.Dot(x + column, bottom + 2, iron[0]);
    }
    // The ridge cap covers the middle three fifths, a little further than the level part of the
    // roof.
    walls.Rect(x + width / 5, ridge - 3, width - 2 * (width / 5), 4, tile[2]);
    walls.Rect(x + width / 5, ridge - 3, width - 2 * (width / 5), 1, tile[4]);
    walls.Tint(x + 10, eaves + 6, width - 20, 6, colours("plum1"), 0.5f, 0.1f);
    const std::string name = house["sign"].as<std::string>("DOJO");
    // Six pixels of margin on either side of the name, so the board grows with its text.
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
    const int door = x + width - 34;
    Door(door, ShopTop + 13, 22, Foot - ShopTop - 13, colours.Ramp("teal"), false);
    walls.Rect(door + 8, ShopTop + 7, 6, 3, colours("room6"));
    front.Lights.push_back({door + 11.f, ShopTop + 10.f, 24, 34, colours("room6"), 0.6f, 0.5f});
    // Windows fill the space left of the door, one every 31 pixels. In a house 120 wide the door
    // starts at 86, which leaves room for two, at 9 and 40.
    for (int window = x + 9; window + 18 < door; window += 31) {
        walls.Rect(window - 1, ShopTop + 11, 20, 15, wall[0]);
        walls.Fall(window, ShopTop + 12, 18, 13, {colours("glass2"), colours("glass1")});
        for (int bar = window + 2; bar < window + 18; bar += 4)
            walls.Rect(bar, ShopTop + 12, 1, 13, iron[3]);
        walls.Rect(window - 2, ShopTop + 26, 22, 2, wall[3]);
    }
    if (const std::string spray = house["spray"].as<std::string>(""); !spray.empty()) {
        const Pixel fill = Mix(colours("neonPink"), wall[2], 0.5f), edge = Mix(colours("plum1"), wall[1], 0.4f);
        // The edge goes down before the fill, here with the fill widened only sideways. The word
        // starts at a fixed place and isn't cut to length, so a long one runs over the door.
        for (int dx = -1; dx <= 2; ++dx)
            for (int dy = -1; dy <= 2; ++dy)
                DrawText(walls, x + 12 + dx, Foot - 20 + dy, spray, Lettering::Sign, edge, 2);
        DrawText(walls, x + 12, Foot - 20, spray, Lettering::Sign, fill, 2);
        DrawText(walls, x + 13, Foot - 20, spray, Lettering::Sign, fill, 2);
    }
}
