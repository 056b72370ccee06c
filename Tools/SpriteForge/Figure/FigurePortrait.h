#pragma once
#include "Brush.h"
#include "Palette.h"

namespace Figure {

// A figure in one frame, with what it wears, as a picture for other pictures: icons, portraits, the panels of a story.
struct Portrait {
    std::string Name;              // of the figure's file, in any folder
    std::string Frame;             // "RightPunch:2"
    std::vector<std::string> Worn; // "TankTop:2", from the lowest to the topmost
    std::string Changes;           // to the pose, written as in a frame: "turn: 80, face: shout"
    std::string Only;              // a bone: draws only what hangs on it
    std::string Anchor;            // the bone that comes to lie at the given place, instead of the ground between the feet
    float Size = 1;
    int Row = 0;
    bool Flip = false, Still = false, Trimmed = false;
    bool Alone = false; // the worn pieces without their wearer
    Forge::Ramp Tones;  // if any, they replace all colours, by brightness

    void Draw(Forge::Picture& picture, int x, int y, const Forge::Palette& palette) const;
};

}
