#pragma once
#include "Render/Texture.h"

class Material;
class Typeface;

// How the glyphs of a typeface are drawn for a label.
struct GlyphStyle {
    Typeface* Face = nullptr;
    float Weight = 0; // see FontFace
    float Slant = 0;
    bool IsHard = false; // each pixel is either full or clear
    bool operator==(const GlyphStyle&) const = default;
};

// A drawn glyph. Lengths are pixels.
struct GlyphImage {
    const Texture* Page = nullptr; // nothing: an empty glyph
    Rect Area;                     // of the page
    Vec2 Offset;                   // of its lower left corner from the pen
};

// Glyphs as white pictures, each drawn once for a size in screen pixels, together in a few pages.
class GlyphAtlas {
public:
    static void Prepare(); // clears the first page now, and not row by row in the frames that fill it

    static int NumberOf(const GlyphStyle& style); // for Find; constant for the process
    static GlyphStyle StyleOf(int number);

    // The size is rounded to quarters of a pixel, the pen's place between two pixels to quarters, too. With an outline, the
    // glyph is thicker by that many pixels on all sides.
    static GlyphImage Find(int style, unsigned glyph, float size, float penX, float outline);
    // The same, but returns nothing if the glyph is not drawn yet and the frame's time for drawing glyphs is used up. So a page
    // of Chinese is drawn in the course of several frames, and delays none of them.
    static std::optional<GlyphImage> FindInTime(int style, unsigned glyph, float size, float penX, float outline);
    static constexpr double AnyTime = std::numeric_limits<double>::infinity();
    static void AllowSeconds(double seconds); // sets the time that is left for FindInTime

    static void Apply(); // makes the glyphs that were drawn since the last call visible

    // Empties the pages if there is more than one. For when all labels are about to change, as with the language.
    static void MakeRoom();

    // Counts how often the pages were emptied. Images found before are no longer valid.
    static int Generation();

    static const Material& Look(); // to draw glyphs with

    // For plain rectangles, so that they are drawn in one go with the labels.
    static const Texture& WhitePage();
    static Rect WhitePixels();
};
