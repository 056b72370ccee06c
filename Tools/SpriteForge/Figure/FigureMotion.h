#pragma once
#include "FigureSource.h"

namespace Figure {

// A frame with everything that hangs on it, ready to be drawn.
struct PlacedFrame {
    const Frame* Drawn;
    std::vector<Bone> Bones;
    std::vector<std::vector<Bone>> Way; // for a swing: the body on its way from the frame before, oldest first
    std::vector<RibbonPath> Ribbons;
};

// Lets the ribbons swing through a whole clip: each is a chain of points that its bone drags along.
void HangRibbons(const Skin& skin, const Clip& clip, std::vector<PlacedFrame>& frames);

// Returns the swooshes of a frame: a crescent behind a swung limb, lines beside a thrust or behind a dash.
std::vector<Swoosh> SwooshesOf(const PlacedFrame& frame, float crescentWidth, int material);
Swoosh Crescent(const PlacedFrame& frame, int part, float width, int material);

// Returns the direction of the whole limb that a hand or a foot belongs to.
Vec LimbOf(const std::vector<Bone>& bones, int part);

}
