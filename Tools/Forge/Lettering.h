#pragma once
#include "Brush.h"

namespace Forge {

// Capital letters, digits and a few signs for neon tubes, posters and badges.
enum class Lettering {
    Small, // 3 x 5
    Sign,  // 5 x 7
};

int TextWidth(const std::string& text, Lettering letters, int spacing = 1);
int TextHeight(Lettering letters);
// Raises an error for a character that has no drawing.
void DrawText(Brush& brush, int x, int y, const std::string& text, Lettering letters, Pixel colour, int spacing = 1);

}
