#pragma once
#include "Render/Texture.h"

// Letters side by side as rows of '#' and '.', parted by blanks. The first row is the top of the capitals; rows beyond the
// cut's height hang below the base line.
struct PixelSheet {
    std::string Letters;
    std::string Rows;
};

// Up to this height an outline would fill every gap: a shadow takes its place.
inline constexpr int SmallPrint = 5;

// One size of a pixel face: drawn upright, or made from an earlier one by repeating rows and columns.
struct PixelCut {
    float FromSize = 0;  // the smallest font size that it serves
    int Height = 0;      // of the capitals
    int SmallHeight = 0; // of the small letters, if it has any
    int Tail = 0;        // rows below the base line that a line keeps free
    int Gap = 1;         // between letters
    int Space = 3;
    float Slant = 0; // columns to the right for each row up
    int Shadow = 0;  // rows that it falls
    List<PixelSheet> Sheets;
    int Of = -1;           // the cut that it is made from
    List<int> RowTimes;    // how often each row of that is repeated; the list repeats, too
    List<int> ColumnTimes; // the same from the left
    int Weight = 0;        // columns that its strokes are thicker than those
    int Depth = 0;         // the same in rows
    bool IsWider = false;  // by a column in each counter
};

struct PixelSpelling {
    std::string Letter;
    std::string As;
};

// Letters on the grid of the pictures; capitals stand in for small ones that it lacks.
// Accents are put onto their letters: sheets hold them as ` ´ ^ ~ ¨ ˘ ¸.
class PixelFace : public Asset {
public:
    float DotSize = 1;             // in layout units
    List<PixelCut> Cuts;           // from small to large
    List<PixelSpelling> Spellings; // letters that look like others

    struct Glyph {
        int Advance = 0;
        Vec2 Offset;  // of both areas' lower left corner from the pen
        Rect Face;    // in the cut's picture, with a clear rim as wide as the outline
        Rect Outline; // the same, grown by one pixel
    };

    // The characters that stand for this one. False: the face has none.
    bool Spell(char32_t character, std::u32string& letters) const;
    const Glyph& GlyphOf(int cut, char32_t letter) const; // one that Spell has given
    const Texture& PictureOf(int cut) const;

private:
    struct Drawn;
    Drawn& DrawnCut(int cut) const;

    NOT_COPIED mutable std::vector<std::shared_ptr<Drawn>> drawn;
};
