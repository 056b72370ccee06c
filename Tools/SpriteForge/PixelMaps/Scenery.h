#pragma once
#include "Brush.h"

// What scenery is made of, in streets and in pixel maps alike.
namespace Scenery {

struct Area {
    int X, Y, Width, Height;
};

// A crown or a bush: sprays of leaves, lit from the upper left. The ramp needs four tones.
void Leaves(Forge::Brush& brush, Forge::Dice& dice, float x, float y, float radiusX, float radiusY, const Forge::Ramp& leaf);

// Lays joints into what is painted, and gives each stone a tone of its own. Every other row is moved by the bond.
void Masonry(Forge::Brush& brush, Forge::Dice& dice, Area area, int stoneWidth, int stoneHeight, int bond, float strength);

// Soft shade where a thing meets the pavement, from its left foot on.
void Footprint(Forge::Brush& brush, Forge::Pixel shade, int x, int y, int width);

// Paints what lies above the area into it, upside down and fading. Its pixels are moved aside by up to `ripples`, as on water.
void Reflection(const Forge::Brush& above, Forge::Brush& brush, Area area, float strength, float ripples);

// Hard light from one side: pixels with nothing beside them in that direction take the colour.
void Rim(Forge::Picture& picture, int towardsX, int towardsY, Forge::Pixel colour);

// A house seen from above and across its nearest corner, which stands at x, y. The ramp needs five tones.
struct Block {
    int X, Y, Left, Right, Height;
    Forge::Ramp Wall;
    Forge::Pixel Lamp;
    float Lit; // the share of lit windows; below 0 the house has no windows and a bare roof
};
void House(Forge::Brush& brush, Forge::Dice& dice, const Block& block);

}
