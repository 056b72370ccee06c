/*
 * Paints one car as a picture of its own. A function gives the row of the roof for each column,
 * and the body, its lit upper edge and the panes are filled column by column from it. Post,
 * streaks, driver, lamps and wheels then go over that, so their order decides what hides what.
 */
#include "StreetParts.h"

#include <cmath>

using namespace Forge;

// A car on the near lane, driving to the left. Only its upper half is in the view.
Picture PaintCar(const StreetColours& colours, const std::string& body, bool taxi)
{
    Picture picture(132, 44);
    Brush brush(picture);
    const Ramp paint = colours.Ramp(body), glass = colours.Ramp("glass"), iron = colours.Ramp("iron");
    const int belt = 19;
    // Outline of the car from its bonnet (left) to its boot.
    const auto roof = [](int x) {
        if (x < 16)
            return 24 - x / 4;
        if (x < 34)
            return 20;
        if (x < 50)
            return 20 - (x - 34) * 17 / 16;
        if (x < 88)
            return 3 - (x > 56 && x < 80);
        if (x < 104)
            return 3 + (x - 88);
        return 19 + (x - 104) / 6;
    };
    // The roof function is read 4 columns further left. With the top at row 3 the pane fills rows
    // 6 to 19, and it ends at the belt row for other tops too, since its height is counted from
    // top.
    for (int x = 6; x < 122; ++x) {
        const int top = roof(x - 4);
        brush.Rect(x, top, 1, 44 - top, paint[1]);
        brush.Rect(x, top, 1, 1, paint[3]);
        brush.Rect(x, top + 1, 1, 1, paint[2]);
        if (top < belt - 3 && x > 44 && x < 102)
            brush.Rect(x, top + 3, 1, belt - top - 2, x < 72 ? glass[1] : glass[0]);
    }
    brush.Rect(72, 4, 3, belt - 3, paint[1]);
    for (int i = 0; i < 12; ++i) { // street lights run over the panes
        brush.Dot(56 + i / 2, 17 - i, glass[3]);
        brush.Dot(58 + i / 2, 17 - i, glass[2]);
        brush.Dot(84 + i / 2, 17 - i, glass[2]);
    }
    brush.Disc(62, 15, 4, 4, iron[0]); // somebody drives
    brush.Rect(57, 18, 11, 3, iron[0]);
    brush.Rect(8, belt + 4, 112, 1, paint[2]);
    brush.Rect(8, belt + 9, 112, 2, paint[0]);
    brush.Rect(76, belt + 2, 6, 1, iron[4]);
    brush.Rect(6, belt + 6, 5, 5, colours("room7"));
    brush.Rect(117, belt + 6, 5, 4, colours("red3"));
    for (int wheel : {30, 98}) {
        brush.Disc(wheel, 42, 13, 13, iron[0]);
        brush.Disc(wheel, 42, 10, 10, iron[1]);
        brush.Disc(wheel, 42, 5, 5, iron[3]);
    }
    if (taxi) {
        brush.Rect(64, 0, 16, 4, colours("room6"));
        brush.Rect(64, 3, 16, 1, colours("gold2"));
        for (int x = 12; x < 118; x += 6)
            brush.Rect(x, belt + 6, 3, 2, iron[0]);
    }
    // The outline comes before the glow, so that the soft light in front of the car gets no line
    // around it.
    Outline(picture, colours("outline"));
    brush.Glow(2, belt + 8, 9, 8, colours("room6"), 0.5f);
    return picture;
}
