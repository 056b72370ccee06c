#include "UI/PixelFace.h"
#include "Core/Text.h"

#include <sstream>
#include <utf8proc.h>

static constexpr int PictureWidth = 256;
static constexpr char32_t FirstAccented = 0xC0, LastAccented = 0x45F; // Latin and Cyrillic
static constexpr char32_t Cedilla = U'¸';
static const std::map<utf8proc_int32_t, char32_t> Accents
    = {{0x300, U'`'}, {0x301, U'´'}, {0x302, U'^'}, {0x303, U'~'}, {0x306, U'˘'}, {0x308, U'¨'}, {0x327, Cedilla}};

namespace {

// Columns count from the pen, rows down from the top of the capitals.
struct Shape {
    int Width = 0;
    std::vector<std::pair<int, int>> Dots; // in order, each once

    bool Has(int x, int y) const { return std::ranges::binary_search(Dots, std::pair(x, y)); }
    void Add(int x, int y)
    {
        const auto place = std::ranges::lower_bound(Dots, std::pair(x, y));
        if (place == Dots.end() || *place != std::pair(x, y))
            Dots.emplace(place, x, y);
    }
};
using Shapes = std::map<char32_t, Shape>;

struct Box {
    int Left = 0, Top = 0, Right = 0, Bottom = 0; // Right and Bottom still belong to it
    int Width() const { return Right - Left + 1; }
    int Height() const { return Bottom - Top + 1; }
};

}

struct PixelFace::Drawn {
    ~Drawn() { delete Picture.Get(); }

    Shapes Upright;
    std::map<char32_t, Glyph> Glyphs;
    Ref<Texture> Picture;                  // made when the first glyph is asked for
    std::array<const Glyph*, 128> Plain{}; // a quick way to glyphs of ASCII letters: a fight shows hundreds of digits a frame
};

static Box BoxOf(const Shape& shape)
{
    if (shape.Dots.empty())
        return {};
    Box box{INT_MAX, INT_MAX, INT_MIN, INT_MIN};
    for (const auto& [x, y] : shape.Dots)
        box = {std::min(box.Left, x), std::min(box.Top, y), std::max(box.Right, x), std::max(box.Bottom, y)};
    return box;
}

static char32_t FirstOf(const std::string& text)
{
    size_t at = 0;
    return Text::Next(text, at);
}

static void ReadSheet(const PixelSheet& sheet, Shapes& shapes)
{
    std::istringstream rows(sheet.Rows);
    int y = 0;
    for (std::string row; std::getline(rows, row); ++y) {
        std::istringstream pieces(row);
        for (size_t at = 0; at < sheet.Letters.size();) {
            Shape& shape = shapes[Text::Next(sheet.Letters, at)];
            std::string piece;
            if (!(pieces >> piece) || (y > 0 && int(piece.size()) != shape.Width))
                throw GameError(fmt::format("Row {} of the pixel letters {} does not match the first", y + 1, sheet.Letters));
            shape.Width = int(piece.size());
            for (int x = 0; x < shape.Width; ++x)
                if (piece[size_t(x)] == '#')
                    shape.Add(x, y);
        }
    }
}

// Returns where that row or column begins when all before it are repeated.
static int StartOf(int index, const List<int>& times)
{
    int start = 0;
    for (int i = 0; i < index; ++i)
        start += times[size_t(i) % times.size()];
    return start;
}

// Returns whether an empty pixel lies between two full ones at a stair of a slope or a bow, not in the square corner of two
// strokes.
static bool IsStair(const Shape& shape, int x, int y, int dx, int dy)
{
    const bool isCorner = shape.Has(x + dx, y) && shape.Has(x, y + dy) && !shape.Has(x - dx, y) && !shape.Has(x, y - dy);
    return isCorner && !(shape.Has(x + dx, y - dy) && shape.Has(x - dx, y + dy));
}

static Shape Enlarged(const Shape& shape, const PixelCut& cut)
{
    Shape large{StartOf(shape.Width, cut.ColumnTimes)};
    const Box box = BoxOf(shape);
    for (int y = box.Top; y <= box.Bottom; ++y)
        for (int x = box.Left; x <= box.Right; ++x) {
            const Box block{StartOf(x, cut.ColumnTimes), StartOf(y, cut.RowTimes), StartOf(x + 1, cut.ColumnTimes) - 1,
                StartOf(y + 1, cut.RowTimes) - 1};
            if (shape.Has(x, y)) {
                for (int i = 0; i < block.Width() * block.Height(); ++i)
                    large.Add(block.Left + i % block.Width(), block.Top + i / block.Width());
            } else if (block.Width() * block.Height() > 1 && large.Width > shape.Width) {
                for (const auto& [dx, dy] : {std::pair{-1, -1}, {1, -1}, {-1, 1}, {1, 1}})
                    if (IsStair(shape, x, y, dx, dy))
                        large.Add(dx < 0 ? block.Left : block.Right, dy < 0 ? block.Top : block.Bottom);
            }
        }
    return large;
}

// Repeats the middle column, or the two beside a stem in the middle. Narrow letters stay as they are.
static Shape Widened(const Shape& shape)
{
    constexpr int NarrowestWidened = 6, NarrowestOfThreeStems = 8, MostOfBars = 4;
    const int middle = (shape.Width - 1) / 2;
    const bool hasStem = std::ranges::count(shape.Dots, middle, &std::pair<int, int>::first) > MostOfBars;
    if (shape.Width < (hasStem ? NarrowestOfThreeStems : NarrowestWidened))
        return shape;
    const auto isRepeated = [&](int x) { return hasStem ? x == middle - 1 || x == shape.Width - middle : x == middle; };
    Shape wide;
    const Box box = BoxOf(shape);
    for (int x = 0; x < shape.Width; ++x)
        for (int times = isRepeated(x) ? 2 : 1; times > 0; --times, ++wide.Width)
            for (int y = box.Top; y <= box.Bottom; ++y)
                if (shape.Has(x, y))
                    wide.Add(wide.Width, y);
    return wide;
}

static Shape Thickened(const Shape& shape, const PixelCut& cut)
{
    Shape thick{shape.Width + cut.Weight};
    for (const auto& [x, y] : shape.Dots)
        for (int right = 0; right <= cut.Weight; ++right)
            for (int down = 0; down <= cut.Depth; ++down)
                thick.Add(x + right, y + down);
    return thick;
}

// Puts an accent onto a letter. Above the letter, it replaces what rises over the letter's body: the dot of an i. A small letter
// that is narrower than its accent becomes as wide, or the accent would touch tall neighbours. Over a capital nothing is in its
// way.
static Shape WithAccent(Shape letter, const Shape& accent, bool isBelow, int bodyTop, int height)
{
    const Box box = BoxOf(accent);
    int left = (letter.Width - accent.Width + 1) >> 1;
    const int top = isBelow ? height - box.Top : bodyTop - box.Bottom - 2;
    std::erase_if(letter.Dots, [&](std::pair<int, int> dot) { return !isBelow && dot.second < bodyTop; });
    if (!isBelow && left < 0 && bodyTop > 0) {
        for (auto& [x, y] : letter.Dots)
            x -= left;
        letter.Width = accent.Width;
        left = 0;
    }
    for (const auto& [x, y] : accent.Dots)
        letter.Add(left + x, top + y);
    return letter;
}

// Returns the bare letter and its accent, or nothing for a letter without one.
static std::optional<std::array<utf8proc_int32_t, 4>> AccentedPieces(char32_t letter)
{
    std::array<utf8proc_int32_t, 4> pieces;
    if (utf8proc_decompose_char(utf8proc_int32_t(letter), pieces.data(), 4, UTF8PROC_DECOMPOSE, nullptr) != 2)
        return {};
    return pieces;
}

static void AddAccented(Shapes& shapes, const PixelCut& cut)
{
    for (char32_t letter = FirstAccented; letter <= LastAccented; ++letter) {
        if (!AccentedPieces(letter))
            continue;
        const std::array pieces = *AccentedPieces(letter);
        const auto accent = Accents.find(pieces[1]);
        const int bodyTop = utf8proc_islower(pieces[0]) ? cut.Height - cut.SmallHeight : 0;
        if (accent != Accents.end() && shapes.contains(accent->second) && shapes.contains(char32_t(pieces[0])))
            shapes.try_emplace(letter,
                WithAccent(shapes[char32_t(pieces[0])], shapes[accent->second], accent->second == Cedilla, bodyTop, cut.Height));
    }
}

// Slants a letter about its middle row, so that it stays between its neighbours.
static Shape Slanted(const Shape& shape, const PixelCut& cut)
{
    const auto shiftOf = [&](int y) { return int(float(cut.Height - 1 - y) * cut.Slant); };
    Shape slanted{shape.Width};
    for (const auto& [x, y] : shape.Dots)
        slanted.Add(x + shiftOf(std::max(y, 0)) - shiftOf(0) / 2, y);
    return slanted;
}

static Shape Grown(const Shape& shape)
{
    Shape grown{shape.Width};
    for (const auto& [x, y] : shape.Dots)
        for (int i = 0; i < 9; ++i)
            grown.Add(x + i % 3 - 1, y + i / 3 - 1);
    return grown;
}

// Draws every letter twice, as it is and as its outline, in rows from the bottom of the picture.
static Ref<Texture> DrawGlyphs(const Shapes& upright, const PixelCut& cut, std::map<char32_t, PixelFace::Glyph>& glyphs)
{
    std::vector<std::pair<int, int>> dots;
    int penX = 1, penY = 1, rowHeight = 0;
    const auto place = [&](const Shape& shape, Box box) {
        if (penX + box.Width() >= PictureWidth) {
            penX = 1;
            penY += std::exchange(rowHeight, 0) + 1;
        }
        for (const auto& [x, y] : shape.Dots)
            dots.emplace_back(penX + x - box.Left, penY + box.Bottom - y);
        rowHeight = std::max(rowHeight, box.Height());
        return Rect{float(std::exchange(penX, penX + box.Width() + 1)), float(penY), float(box.Width()), float(box.Height())};
    };
    for (const auto& [letter, shape] : upright) {
        const Shape face = Slanted(shape, cut), outline = Grown(face);
        const Box box = BoxOf(outline);
        glyphs[letter] = {
            shape.Width + cut.Gap, {float(box.Left), float(cut.Height - 1 - box.Bottom)}, place(face, box), place(outline, box)};
    }
    const Ref<Texture> picture = New<Texture>(PictureWidth, penY + rowHeight + 1);
    std::ranges::fill(picture->AllPixels(), Color32{255, 255, 255, 0});
    for (const auto& [x, y] : dots)
        picture->SetPixel(x, y, {255, 255, 255, 255});
    picture->Apply();
    return picture;
}

PixelFace::Drawn& PixelFace::DrawnCut(int index) const
{
    const PixelCut& cut = Cuts[size_t(index)];
    drawn.resize(Cuts.size());
    if (drawn[size_t(index)])
        return *drawn[size_t(index)];

    const auto made = std::make_shared<Drawn>();
    const auto isSpelled = [&](char32_t letter) {
        return std::ranges::any_of(Spellings, [&](const PixelSpelling& it) { return FirstOf(it.Letter) == letter; });
    };
    if (cut.Of >= 0 && cut.Of < index)
        for (const auto& [letter, shape] : DrawnCut(cut.Of).Upright)
            if (!AccentedPieces(letter) && !isSpelled(letter)) // the others are made below, from this cut's own letters
                made->Upright[letter] = Thickened(Enlarged(cut.IsWider ? Widened(shape) : shape, cut), cut);
    for (const PixelSheet& sheet : cut.Sheets) {
        Shapes own;
        ReadSheet(sheet, own);
        own.merge(made->Upright);
        made->Upright = std::move(own);
    }
    for (const PixelSpelling& spelling : Spellings) {
        size_t end = 0;
        const char32_t as = Text::Next(spelling.As, end);
        if (end == spelling.As.size() && made->Upright.contains(as)) // a letter that looks like one other gets its accents, too
            made->Upright.try_emplace(FirstOf(spelling.Letter), made->Upright[as]);
    }
    AddAccented(made->Upright, cut);
    return *(drawn[size_t(index)] = made);
}

bool PixelFace::Spell(char32_t character, std::u32string& letters) const
{
    if (DrawnCut(0).Upright.contains(character)) {
        letters += character;
        return true;
    }
    const auto capital = char32_t(utf8proc_toupper(utf8proc_int32_t(character)));
    if (capital == ' ' || capital == ThinSpace || capital == '\n' || DrawnCut(0).Upright.contains(capital)) {
        letters += capital;
        return true;
    }
    for (const char32_t wanted : {character, capital}) // a small letter's own spelling goes first
        for (const PixelSpelling& spelling : Spellings)
            if (FirstOf(spelling.Letter) == wanted) {
                for (size_t at = 0; at < spelling.As.size();)
                    letters += Text::Next(spelling.As, at);
                return true;
            }
    return false;
}

bool PixelFace::IsInNumbers(char32_t character) const
{
    return character < 0x80 && InNumbers.find(char(character)) != InNumbers.npos;
}

const Texture& PixelFace::PictureOf(int cut) const
{
    Drawn& made = DrawnCut(cut);
    if (!made.Picture)
        made.Picture = DrawGlyphs(made.Upright, Cuts[size_t(cut)], made.Glyphs);
    return *made.Picture;
}

const PixelFace::Glyph& PixelFace::GlyphOf(int cut, char32_t letter) const
{
    Drawn& made = DrawnCut(cut);
    const bool isPlain = letter < made.Plain.size();
    if (isPlain && made.Plain[letter])
        return *made.Plain[letter];
    PictureOf(cut);
    const auto found = made.Glyphs.find(letter);
    if (found == made.Glyphs.end())
        throw GameError(fmt::format("Cut {} of {} lacks the letter U+{:04X}", cut, Name, uint32_t(letter)));
    if (isPlain)
        made.Plain[letter] = &found->second;
    return found->second;
}
