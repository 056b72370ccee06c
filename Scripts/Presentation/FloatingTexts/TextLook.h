#pragma once
#include "Core/Color.h"

// How a text pops up over the fight.
struct TextLook {
    std::optional<int> Size; // font size; if empty, the label keeps its own
    Color C1 = Color::White();
    Color C2 = Color::White(); // the colour changes from C1 to this one
    float Pop = 0.6f;          // at first the text is larger by this share of its size
    float Duration = 0.25f;    // seconds at its full size
    bool DoShake = true;
    bool ChangeColors = true;
};
