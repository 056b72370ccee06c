#pragma once
#include "UI/TextMaterial.h"

class PixelFace;

// One of the files that make up a font.
struct FontFace {
    std::string File; // where the system's font package puts it
    int Number = 0;   // within a collection
    float Weight = 0; // thickens the strokes, in shares of the font size
    float Slant = 0;  // leans to the right, in shares of the height
    float Scale = 1;  // against the other faces
};

// A typeface with those that stand in for its missing characters.
class Font : public Asset {
public:
    List<FontFace> Faces;  // a character is drawn by the first one that has it
    Ref<PixelFace> Pixels; // goes before all of them, for a text that it can set whole and that fits
    float PixelScale = 1;  // of the font size that chooses its cut
    Ref<TextMaterial> DefaultMaterial;

    void Prepare() const; // does now what its first text would have to wait for

    // Chinese, Japanese and Korean write some characters in different shapes. As in "de", "ja", "zh-Hans".
    static void SetLanguage(std::string_view language);
};
