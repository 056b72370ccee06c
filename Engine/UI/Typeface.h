#pragma once
#include "UI/Font.h"

typedef struct FT_FaceRec_* FT_Face;
typedef struct hb_font_t hb_font_t;

// An opened font file: shapes text and gives outlines. Files stay open for the life of the process, and a glyph is read when it
// is drawn. Files are not mapped into memory: one glyph could then load megabytes of its font.
class Typeface {
public:
    // Returns nullptr, and writes one line to the log, when the file is missing or no font.
    static Typeface* Open(const std::string& file, int number);

    bool Has(char32_t character) const;

    hb_font_t* Shaper = nullptr; // one unit is a share of 1 / UnitsPerEm of the size
    FT_Face Outlines = nullptr;
    float UnitsPerEm = 1000;
    float Ascent = 0.9f; // shares of the size
    float Descent = 0.25f;
    float CapHeight = 0.7f;
};
