#pragma once
#include "UI/TextMaterial.h"

class PixelFace;

// One of the files that make up a font.
struct FontFace {
    std::string File; // where the system's font package puts it
    int Number = 0;   // within a collection
    float Weight = 0; // thickens the strokes, in shares of the font size
    float Slant = 0;  // leans to the right, in shares of the height
    float Scale = 1;  // compared with the other faces
};

// A typeface, with others for the characters that it lacks.
class Font : public Asset {
public:
    List<FontFace> Faces;  // a character is drawn by the first one that has it
    Ref<PixelFace> Pixels; // is used instead of the faces if it has all letters of a text and the text fits
    float PixelScale = 1;  // the font size times this chooses the cut of Pixels
    Ref<TextMaterial> DefaultMaterial;

    void Prepare() const; // does now what the first text would have to wait for

    // Sets the language of all texts, as "de", "ja" or "zh-Hans": Chinese, Japanese and Korean write some characters differently.
    static void SetLanguage(std::string_view language);
};
