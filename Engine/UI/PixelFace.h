#pragma once
#include "Render/Texture.h"

// Letters side by side as rows of '#' and '.', parted by blanks. The first row is the top of the capitals; rows beyond the
// cut's height hang below the base line.
struct PixelSheet {
    std::string Letters;
    std::string Rows;
};

// Letters up to this height have a shadow instead of an outline, which would fill their gaps.
inline constexpr int SmallPrint = 5;

// U+2009. Parts a number from its unit where small letters would run together.
inline constexpr char32_t ThinSpace = 0x2009;

// One size of a pixel face: drawn upright, or made from an earlier one by repeating rows and columns.
struct PixelCut {
    float FromSize = 0;  // the smallest font size that it serves
    int Height = 0;      // of the capitals
    int SmallHeight = 0; // of the small letters, if it has any
    int Tail = 0;        // rows below the base line that a line keeps free
    int Gap = 1;         // between letters
    int Space = 3;
    int ThinSpace = 0;
    float Slant = 0; // columns to the right for each row up
    int Shadow = 0;  // by how many rows the shadow lies lower than the letter
    List<PixelSheet> Sheets;
    int Of = -1;           // the cut that it is made from
    List<int> RowTimes;    // how often each row of that cut is repeated; after its end, the list begins again
    List<int> ColumnTimes; // the same from the left
    int Weight = 0;        // by how many columns its strokes are thicker than in that cut
    int Depth = 0;         // the same in rows
    bool IsWider = false;  // each gap between the stems of a letter is a column wider
};

struct PixelSpelling {
    std::string Letter;
    std::string As;
};

// Letters on the grid of the pictures. Capitals replace small letters that the face lacks.
// Accents are put onto their letters: sheets hold them as ` ´ ^ ~ ¨ ˘ ¸.
class PixelFace : public Asset {
public:
    float DotSize = 1;             // in layout units
    List<PixelCut> Cuts;           // from small to large
    List<PixelSpelling> Spellings; // letters that look like others
    std::string InNumbers;         // what belongs to a number, besides its digits

    struct Glyph {
        int Advance = 0;
        Vec2 Offset;  // of both areas' lower left corner from the pen
        Rect Face;    // in the cut's picture, with a clear rim as wide as the outline
        Rect Outline; // the same, grown by one pixel
    };

    // Adds the letters of this face that the character is written with. Returns false if it has none.
    bool Spell(char32_t character, std::u32string& letters) const;
    bool IsInNumbers(char32_t character) const;
    const Glyph& GlyphOf(int cut, char32_t letter) const; // for letters that Spell has added
    const Texture& PictureOf(int cut) const;

private:
    struct Drawn;
    Drawn& DrawnCut(int cut) const;

    NOT_COPIED mutable std::vector<std::shared_ptr<Drawn>> drawn;
};
