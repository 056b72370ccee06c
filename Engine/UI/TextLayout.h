#pragma once
#include "UI/Label.h"
#include "UI/RichText.h"

// Everything that decides where the glyphs of a text go, apart from the text itself.
struct TextFrame {
    Vec2 Size; // of the rectangle to fill, in layout units
    float FontSize = 8;
    float MinSize = 5;
    float LineSpacing = 1;
    int Style = 0;
    int Font = 0; // its number
    int Language = 0;
    TextAlign Align = TextAlign::Center;
    TextAnchor Anchor = TextAnchor::Middle;
    bool Wraps = true;
    bool Shrinks = true;
    bool HasTags = true;
    int LargestCut = INT_MAX;                              // of the pixel face
    float LargestSize = std::numeric_limits<float>::max(); // of smooth letters

    bool operator==(const TextFrame&) const = default;
};

// A text set into a rectangle: shaped, wrapped, shrunk until it fits. Lengths are layout units from its lower left corner.
struct TextLayout {
    struct Glyph {
        unsigned Number; // within the typeface; of a pixel letter: the letter itself
        int Style;       // of a smooth letter: its number in the GlyphAtlas
        int Cut;         // of a pixel letter: that of its face
        Vec2 Pen;
        float Size;
        int Part; // of the rich text
    };
    struct Bar { // underline, strike-through, highlight
        Rect Area;
        Color Fill;
        bool HasFill; // otherwise it has the label's colour
    };
    struct Caret {
        size_t Byte; // of the text
        float X;
    };

    static TextLayout Of(const std::string& text, const Font& font, const TextFrame& frame);

    static void SetLanguage(std::string_view language);
    static int Language(); // a number that changes with each SetLanguage

    const RecycledVector<Glyph>& PixelGlyphs() const { return PixelCut >= 0 ? Glyphs : Digits; }

    RecycledVector<Glyph> Glyphs;
    RecycledVector<Glyph> Digits; // pixel digits between Chinese, Japanese or Korean characters
    RecycledVector<Bar> Bars;
    RecycledVector<Caret> Carets; // before each character, and one after the last
    RecycledVector<RichText::Part> Parts;
    Vec2 Size;
    float FontSize = 0; // after shrinking
    float CapHeight = 0;
    Rect Area;         // from the first line's capitals to the last base line
    int PixelCut = -1; // of the font's pixel face: the glyphs are then its letters. -1: smooth letters
    bool LacksGlyph = false;
    bool IsCut = false; // did not fit even at the smallest size
};
