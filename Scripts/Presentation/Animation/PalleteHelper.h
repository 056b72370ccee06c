#pragma once
#include "Render/Texture.h"

// For tools: makes the sheet of colour numbers that a PalleteRenderer draws from.
namespace PalleteHelper {

// The alpha of each pixel is the number of its colour in the palette's first row; 255 where the sheet is clear, or where the
// palette lacks the colour.
Ref<Texture> GenerateLookupFromTexture(const Texture& colorTex, const Texture& palleteTex);
int FindColorIndex(Color sourceColor, const List<Color>& palleteRow); // returns -1 if the colour is transparent or not in the row
bool CompareColors(Color c1, Color c2);

}
