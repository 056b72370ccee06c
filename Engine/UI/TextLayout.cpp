/*
 * Turns a string into placed glyphs, bars and carets. The text goes to the pixel face first, and
 * to the smooth typefaces when that attempt fails. Either way the letters become cells, which are
 * divided into lines and then written to the result from the top line down. Cells are measured in
 * shares of the font size, so smooth letters are shaped once and can be wrapped again at other
 * sizes; pixel digits are the exception and get new measures before each wrapping. The language,
 * the shaping buffer and a letter buffer are static and shared by all calls, so texts have to be
 * set one at a time.
 */
#include "UI/TextLayout.h"
#include "Core/Text.h"
#include "UI/GlyphAtlas.h"
#include "UI/PixelFace.h"
#include "UI/Typeface.h"

#include <hb.h>
#include <utf8proc.h>

// Shares of the font size.
static constexpr float BoldWeight = 0.045f;
static constexpr float ItalicSlant = 0.2f;
static constexpr float SmallCapsScale = 0.8f;
static constexpr float ScriptScale = 0.6f;
// The rises are shares of the line's font size, not of the smaller script letters: at size 10 a
// superscript stands 3.5 units up, though its letters have size 6.
static constexpr float SuperscriptRise = 0.35f;
static constexpr float SubscriptRise = -0.12f;
static constexpr float TailDepth = 0.2f;
static constexpr float BarThickness = 0.07f;
static constexpr float StrikeHeight = 0.32f, PixelStrikeHeight = 0.42f;
static constexpr float UnderlineHeight = -0.16f;
static constexpr Color HighlightColor{1, 0.92f, 0.02f, 0.35f};

static constexpr float ShortestLine = 0.4f; // share of the width: no line is made shorter than this to keep a phrase whole
static constexpr int PixelLineGap = 3;
// Pixel digits between East Asian characters: their largest height, and the height of their middle, in shares of the font size.
static constexpr float DigitHeight = 0.76f, SignMiddle = 0.34f;
static constexpr float LeastSizeWithDigits = 9.25f; // no pixel digits are as low as smaller characters
static constexpr float SizeStep = 0.25f;            // of shrinking, in layout units

namespace {

// An entry is kept even when its typeface did not open, with a null Type, so that indexes here
// match those in font.Faces.
struct Face {
    Typeface* Type;
    int Style;
    float Scale;
};

// A glyph that is not placed yet. Lengths are shares of the font size.
struct Cell {
    // Of a smooth letter, the glyph number that HarfBuzz gave; of a pixel letter or digit, the
    // character itself.
    unsigned Glyph = 0;
    int Style = 0; // see TextLayout::Glyph
    int Cut = 0;   // the same
    // Pixel digits in a smooth text get theirs in SizeDigits, since it depends on the font size.
    float Advance = 0;
    Vec2 Offset;
    float Scale = 1;
    int Part = 0;
    // Counts in the text that was shaped, which has no tags or carriage returns and may have other
    // capitals than the source. The dots of a shortened line keep npos.
    size_t Byte = std::string::npos;
    bool IsSpace = false;
    bool MayBreakAfter = false;
    bool EndsLine = false;
    bool IsDigit = false;    // a digit of the pixel face, in a smooth text
    bool IsInPhrase = false; // a line should rather not end after it
};

// A stretch of text with one look, shaped in one go. It ends where the next run starts, and a line
// break has a run to itself.
struct Run {
    size_t Start;
    int Part;
    int Face;
    float Scale;
    bool IsNumber;
};

// A half-open range of cells. The cell of a line break lies between two lines and belongs to
// neither.
struct Line {
    size_t First, End;
    float Width; // without spaces at its end
};

// How far pixel letters go beyond base line and capitals, in layout units.
struct Reach {
    float Below = 0, Above = 0;
};

// Sets one text and is then thrown away. It keeps references to font, frame and result, which must
// outlive it.
class TypeSetter {
public:
    TypeSetter(const Font& font, const TextFrame& frame, TextLayout& result)
        : font(font)
        , frame(frame)
        , result(result)
    {
    }
    void Set(const std::string& text);

private:
    bool SetInPixels(const std::string& plain);
    void ShapePixels(const std::string& text, const RecycledVector<int>& parts, int cut);
    int CutOf(int part, int cut) const;
    const Face* FaceAt(size_t index);
    int ChooseFace(char32_t character, int present);
    void Shape(const std::string& plain);
    void ShapeRun(const std::string& text, const Run& run, size_t end);
    void SizeDigits(float fontSize);
    void MarkBreaks(const std::string& text);
    bool Wrap(float fontSize);
    bool WrapLines(float fontSize);
    void Fit();
    void Cut();
    void Shorten(Line& line);
    void Place();
    Reach ReachOf(const Line& line) const;
    float StartOfLine(float width) const;
    void PlaceLine(const Line& line, float baseline);
    void AddBars(const Cell& cell, Vec2 pen, float width);
    // Rounds to the nearest dot. The extra 0.01 lets values a hair below one half go up, too: with
    // dots of 1 unit, 2.5 gives floor(3.01) = 3 and 2.4 gives floor(2.91) = 2.
    float OnDots(float units) const { return std::floor(units / font.Pixels->DotSize + 0.51f) * font.Pixels->DotSize; }
    bool Has(TextStyle style) const { return (frame.Style & int(style)) != 0; }

    const Font& font;
    const TextFrame& frame;
    TextLayout& result;
    bool hasSigns = false;    // the text is a title with Chinese, Japanese or Korean characters
    bool keepsDigits = false; // digits between these characters stay in the pixel face
    // Wrap sets this for its first try and clears it for the second, in which lines may end within
    // a phrase.
    bool keepsPhrases = false;
    // Opened in the order of font.Faces, and no further than needed.
    RecycledVector<Face> faces;
    // In the order of the text; copies of shortened lines, with their dots, follow at the end.
    RecycledVector<Cell> cells;
    RecycledVector<Line> lines;
    // Shares of the font size.
    float lineHeight = 1.2f;
    // Both are set anew before wrapping, from the pixel cut or from the first typeface.
    float above = 0.8f;      // the room that letters take above the first base line
    float below = TailDepth; // the room that they take below the last one
};

}

// While this is null, HarfBuzz guesses the language.
static hb_language_t language = nullptr;
static int languageChanges = 0;

void TextLayout::SetLanguage(std::string_view name)
{
    language = hb_language_from_string(name.data(), int(name.size()));
    // Goes up even when the same name is set again, so a TextFrame that holds the old number
    // differs from one with the new number.
    ++languageChanges;
}

int TextLayout::Language()
{
    return languageChanges;
}

TextLayout TextLayout::Of(const std::string& text, const Font& font, const TextFrame& frame)
{
    TextLayout result;
    TypeSetter(font, frame, result).Set(text);
    return result;
}

// Korean syllables are left out, because Korean puts spaces between words and must not be broken
// at every syllable. HasEastAsian adds them, as there the question is which characters the text
// has.
static bool IsEastAsian(char32_t c) // written without spaces between words
{
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0)
        || (c >= 0x20000 && c < 0x40000);
}

static bool HasEastAsian(const std::string& text)
{
    for (size_t at = 0; at < text.size();)
        if (const char32_t c = Text::Next(text, at); IsEastAsian(c) || (c >= 0xAC00 && c < 0xD7A4))
            return true;
    return false;
}

void TypeSetter::Set(const std::string& text)
{
    // Later steps divide by the font size. The result stays empty.
    if (frame.FontSize <= 0)
        return;
    RichText rich = frame.HasTags ? RichText::Parse(text) : RichText::Unmarked(text);
    // Must come before shaping: both ways of shaping look up the part of a character here, and
    // cells refer to parts by index.
    result.Parts = std::move(rich.Parts);
    // A failed attempt leaves its own FontSize, CapHeight and line measures behind; the lines
    // below replace them.
    if (font.Pixels && SetInPixels(rich.Plain))
        return;

    // The first face gives the line height and capitals for the whole text, even where letters
    // come from other faces. It is also the one that ChooseFace falls back to.
    const Face* first = FaceAt(0);
    if (!first)
        return;
    const float smooth = std::min(frame.FontSize, frame.LargestSize);
    result.FontSize = smooth;
    result.CapHeight = first->Type->CapHeight * first->Scale;
    lineHeight = (first->Type->Ascent + first->Type->Descent) * first->Scale * frame.LineSpacing;
    above = result.CapHeight + 0.08f;
    below = TailDepth;
    // SizeDigits takes the heights and advances of the pixel cuts as layout units, which is right
    // for dots of exactly one unit.
    hasSigns = font.Pixels && font.Pixels->DotSize == 1 && HasEastAsian(rich.Plain);
    keepsDigits = hasSigns && frame.FontSize >= LeastSizeWithDigits;
    Shape(rich.Plain);
    Fit();
    // Fitting has shrunk the text below what pixel digits allow. Digit cells hold characters
    // instead of glyph numbers, so the text has to be shaped again from the start, with smooth
    // digits.
    if (keepsDigits && result.FontSize < LeastSizeWithDigits) {
        keepsDigits = false;
        cells.clear();
        result.FontSize = smooth;
        Shape(rich.Plain);
        Fit();
    }
    Place();
}

// Sets the text in the font's pixel face. Returns false if that lacks a character, or if not even its smallest cut fits. The font
// size of a text in pixels is the height of its capitals.
bool TypeSetter::SetInPixels(const std::string& plain)
{
    const PixelFace& face = *font.Pixels;
    static std::u32string letters; // keeps its memory for the next text
    letters.clear();
    RecycledVector<int> parts; // of each letter
    for (size_t at = 0, part = 0; at < plain.size();) {
        // A part reaches up to the start of the next. Where several start at the same place, the
        // last one counts.
        while (part + 1 < result.Parts.size() && result.Parts[part + 1].Start <= at)
            ++part;
        if (const char32_t character = Text::Next(plain, at); character != '\r' && !face.Spell(character, letters))
            return false;
        // One character may be spelled with another number of letters than one; this gives the
        // letters just added its part and keeps both lists equally long.
        parts.resize(letters.size(), int(part));
    }
    std::string text;
    for (const char32_t letter : letters)
        Text::Append(text, letter);

    // From the largest allowed cut down to the smallest. Without shrinking, the first cut that
    // suits the font size is taken, even if the text overflows the frame.
    for (int cut = std::min(face.Cuts.Count() - 1, frame.LargestCut); cut >= 0; --cut) {
        if (face.Cuts[size_t(cut)].FromSize > frame.FontSize * font.PixelScale)
            continue;
        ShapePixels(text, parts, cut);
        if (Wrap(result.FontSize) || !frame.Shrinks) {
            // Must be set before Place, which puts letters on whole dots, and chooses the height
            // of strikes, by this value.
            result.PixelCut = cut;
            Place();
            return true;
        }
    }
    // The smooth letters are appended to the cells, so none of the pixel letters may remain.
    cells.clear();
    return false;
}

static bool IsDigit(char32_t letter)
{
    return letter >= '0' && letter <= '9';
}

// A part of the text with a font size of its own may take a smaller cut than the rest.
int TypeSetter::CutOf(int part, int cut) const
{
    // A size of 0 means that the part has none of its own. With cuts from sizes 0, 8 and 12, a
    // part of size 9 in a text of cut 2 takes cut 1; a part of size 20 stays at 2, as the cut is
    // never raised.
    const float size = result.Parts[size_t(part)].Format.Size;
    while (size > 0 && cut > 0 && font.Pixels->Cuts[size_t(cut)].FromSize > size)
        --cut;
    return cut;
}

static int WidthOf(char32_t letter, const PixelFace& face, int cut)
{
    const PixelCut& sizes = face.Cuts[size_t(cut)];
    if (letter == ThinSpace)
        return sizes.ThinSpace;
    // The width given to a line break has no effect, since WrapLines ends the line before it would
    // add it.
    return letter == ' ' || letter == '\n' ? sizes.Space : face.GlyphOf(cut, letter).Advance;
}

void TypeSetter::ShapePixels(const std::string& text, const RecycledVector<int>& parts, int cut)
{
    const PixelFace& face = *font.Pixels;
    const PixelCut& sizes = face.Cuts[size_t(cut)];
    const auto height = float(sizes.Height);
    // Makes one dot equal to 1 / height of the font size. A letter 7 dots wide in a cut 10 dots
    // high has the advance 0.7, and 0.7 times the font size gives 7 whole dots again.
    result.FontSize = height * face.DotSize;
    result.CapHeight = above = 1;
    below = float(sizes.Tail) / height;
    // The gap is at most half the height of the capitals, so that tiny cuts don't drift apart.
    // With height 10, shadow 1 and tail 2 this is (10 + 3 + 1 + 2) / 10 = 1.6; with height 4 the
    // gap is 2.
    lineHeight = (height + float(std::min(PixelLineGap, sizes.Height / 2) + sizes.Shadow + sizes.Tail)) / height;
    cells.clear();
    for (size_t at = 0; at < text.size();) {
        const size_t byte = at;
        const char32_t letter = Text::Next(text, at);
        const bool endsLine = letter == '\n';
        // There is one cell for each letter, so the number of cells so far is the index of this
        // letter. Its advance is divided by the height of the main cut even if its own cut is
        // smaller, because all cells of a line share one font size.
        const int part = parts[cells.size()], own = CutOf(part, cut);
        cells.push_back({.Glyph = letter,
            .Cut = own,
            .Advance = float(WidthOf(letter, face, own)) / height,
            .Part = part,
            .Byte = byte,
            .IsSpace = endsLine || letter == ' ' || letter == ThinSpace,
            .MayBreakAfter = endsLine,
            .EndsLine = endsLine});
    }
    MarkBreaks(text);
}

// Returns null for an index past the last face or a typeface that did not open. The pointer leads
// into `faces`, which may move when a further face is opened, so it should be used at once.
const Face* TypeSetter::FaceAt(size_t index)
{
    // Further faces are opened when the first character needs them.
    while (faces.size() <= index && faces.size() < font.Faces.size()) {
        const FontFace& source = font.Faces[faces.size()];
        const float weight = source.Weight + (Has(TextStyle::Bold) ? BoldWeight : 0);
        const float slant = source.Slant + (Has(TextStyle::Italic) ? ItalicSlant : 0);
        Typeface* type = Typeface::Open(source.File, source.Number);
        faces.push_back({type, type ? GlyphAtlas::NumberOf({type, weight, slant}) : 0, source.Scale});
    }
    return index < faces.size() && faces[index].Type ? &faces[index] : nullptr;
}

int TypeSetter::ChooseFace(char32_t character, int present)
{
    // Spaces and accents take the face of the character before them.
    const bool isBound = character <= ' ' || (character >= 0x300 && character < 0x370);
    if (isBound && present >= 0)
        return present;
    if (hasSigns) // other characters are taken from the East Asian face, too, which is the last
        if (const Face* face = FaceAt(font.Faces.size() - 1); face && face->Type->Has(character))
            return int(font.Faces.size()) - 1;
    for (size_t i = 0; i < font.Faces.size(); ++i)
        if (const Face* face = FaceAt(i); face && face->Type->Has(character))
            return int(i);
    // No face has the character. The first one then yields glyph 0, which ShapeRun reports as
    // LacksGlyph.
    return 0;
}

void TypeSetter::Shape(const std::string& plain)
{
    const float wholeScale = Has(TextStyle::Superscript) || Has(TextStyle::Subscript) ? ScriptScale : 1;

    // `text` is the plain text in the capitals or small letters that the style asks for. A new run begins where the look changes.
    std::string text;
    RecycledVector<Run> runs;
    size_t part = 0;
    for (size_t at = 0; at < plain.size();) {
        while (part + 1 < result.Parts.size() && result.Parts[part + 1].Start <= at)
            ++part;
        char32_t character = Text::Next(plain, at);
        if (character == '\r' || character == ThinSpace) // smooth letters stand clear of each other without it
            continue;
        // A part's own size is kept as a ratio, so it shrinks along with the text: size 6 in a
        // text of 12 gives 0.5, and 0.3 in a superscript.
        float scale = wholeScale * (result.Parts[part].Format.Size > 0 ? result.Parts[part].Format.Size / frame.FontSize : 1);
        const auto upper = char32_t(utf8proc_toupper(utf8proc_int32_t(character)));
        // Letters that are capitals already, digits and signs keep their full size: "Ab" becomes
        // an "A" at 1 and a "B" at 0.8.
        if (Has(TextStyle::SmallCaps) && upper != character)
            scale *= SmallCapsScale;
        if (Has(TextStyle::UpperCase) || Has(TextStyle::SmallCaps))
            character = upper;
        else if (Has(TextStyle::LowerCase))
            character = char32_t(utf8proc_tolower(utf8proc_int32_t(character)));

        const int face = ChooseFace(character, runs.empty() ? -1 : runs.back().Face);
        // A digit begins a number. Other characters that may stand in numbers join one that has
        // begun, but don't begin one themselves.
        const bool isNumber = keepsDigits
            && (IsDigit(character) || (!runs.empty() && runs.back().IsNumber && font.Pixels->IsInNumbers(character)));
        const Run run{.Start = text.size(), .Part = int(part), .Face = face, .Scale = scale, .IsNumber = isNumber};
        // A line break begins a run, and so does the character after it: ShapeRun looks at the
        // first byte of a run to recognise a line break and ignores what follows. `text` is not
        // empty when its last character is asked for, because a run exists by then.
        if (character == '\n' || runs.empty() || runs.back().Part != run.Part || runs.back().Face != face
            || runs.back().Scale != scale || runs.back().IsNumber != run.IsNumber || text.back() == '\n')
            runs.push_back(run);
        Text::Append(text, character);
    }
    for (size_t i = 0; i < runs.size(); ++i)
        ShapeRun(text, runs[i], i + 1 < runs.size() ? runs[i + 1].Start : text.size());
    MarkBreaks(text);
}

void TypeSetter::ShapeRun(const std::string& text, const Run& run, size_t end)
{
    const Face& face = faces[size_t(run.Face)];
    if (text[run.Start] == '\n') {
        cells.push_back({.Style = face.Style,
            .Scale = run.Scale,
            .Part = run.Part,
            .Byte = run.Start,
            .IsSpace = true,
            .MayBreakAfter = true,
            .EndsLine = true});
        return;
    }
    // Pixel digits bypass HarfBuzz. There is one cell per byte, which requires that the characters
    // in numbers take a single byte each. Their cut, offset and advance follow in SizeDigits.
    if (run.IsNumber) {
        for (size_t at = run.Start; at < end; ++at)
            cells.push_back({.Glyph = unsigned(text[at]), .Scale = run.Scale, .Part = run.Part, .Byte = at, .IsDigit = true});
        return;
    }
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    // The whole text is passed, with the run as a range in it. HarfBuzz can thus see the letters
    // around the run, and its clusters are byte positions in the whole text, as Cell::Byte and
    // MarkBreaks need them.
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(run.Start), int(end - run.Start));
    // Guessing fills in the script, direction and language. The next lines must come after it, to
    // put the fixed direction and the chosen language in place of the guesses.
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    if (language)
        hb_buffer_set_language(buffer, language);
    hb_shape(face.Type->Shaper, buffer, nullptr, 0);

    int style = face.Style;
    // If the whole label is bold, FaceAt has added the weight already, and it must not be added
    // twice.
    if (result.Parts[size_t(run.Part)].Format.IsBold && !(Has(TextStyle::Bold))) {
        GlyphStyle bold = GlyphAtlas::StyleOf(style);
        bold.Weight += BoldWeight;
        style = GlyphAtlas::NumberOf(bold);
    }
    const float weight = GlyphAtlas::StyleOf(style).Weight;
    // From font units to shares of the font size: an advance of 600 in a typeface of 1000 units
    // per em is 0.6 at scale 1.
    const float scale = run.Scale * face.Scale, unit = scale / face.Type->UnitsPerEm;
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
    for (unsigned i = 0; i < count; ++i) {
        result.LacksGlyph |= infos[i].codepoint == 0;
        // Heavier strokes need more room, so the weight widens the advance: 0.6 becomes 0.645 with
        // a weight of 0.045. Glyphs without advance, such as accents put over a letter, stay at 0,
        // or they would push the next letter away.
        cells.push_back({.Glyph = infos[i].codepoint,
            .Style = style,
            .Advance = places[i].x_advance ? float(places[i].x_advance) * unit + weight * scale : 0,
            .Offset = {float(places[i].x_offset) * unit, float(places[i].y_offset) * unit},
            .Scale = scale,
            .Part = run.Part,
            .Byte = infos[i].cluster,
            .IsSpace = text[infos[i].cluster] == ' '});
    }
}

// Chooses the largest cut for pixel digits that is no higher than the characters beside them. Adds some room at both ends of a
// number.
void TypeSetter::SizeDigits(float fontSize)
{
    // Pixel digits don't stretch with the text. Their measures in layout units are divided by the
    // font size here and multiplied by it again in PlaceLine, so this has to run for each size
    // that is tried.
    for (size_t i = 0; i < cells.size(); ++i) {
        Cell& cell = cells[i];
        if (!cell.IsDigit)
            continue;
        const List<PixelCut>& cuts = font.Pixels->Cuts;
        const float size = fontSize * cell.Scale;
        size_t cut = cuts.size() - 1;
        // At size 12 a cut may be 12 * 0.76 = 9.12 units high, so 9 passes and 10 does not. The
        // smallest cut is taken even if it is too high.
        while (cut > 0 && (float(cuts[cut].Height) > size * DigitHeight || cuts[cut].FromSize > size * font.PixelScale))
            --cut;
        // Room goes to the outer ends of a number, and not where the text itself begins or ends.
        // In a "12" between two signs, the "1" gets 2 units before it and the "2" gets 1 after it.
        const float before = i > 0 && !cells[i - 1].IsDigit ? 2 : 0,
                    after = i + 1 < cells.size() && !cells[i + 1].IsDigit ? 1 : 0;
        cell.Cut = int(cut);
        // Centres the digit on the middle of the signs, but not below the base line. At size 12
        // that middle is 4.08 units up: a digit 7 high is raised by 0.58, and one 9 high, which
        // would need -0.42, stays on the base line.
        cell.Offset = Vec2{before, std::max(0.f, size * SignMiddle - float(cuts[cut].Height) / 2)} / fontSize;
        cell.Advance = (before + float(font.Pixels->GlyphOf(cell.Cut, cell.Glyph).Advance) + after) / fontSize;
    }
}

static bool MayBreak(char32_t before, char32_t after)
{
    static constexpr std::u32string_view neverFirst
        = U"!),.:;?]}%、。，．：；！？」』）】〕〉》’”…ー々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ～·";
    static constexpr std::u32string_view neverLast = U"([{「『（【〔〈《‘“";
    // No break before a space: the line ends after it, so that spaces gather at the end of a line,
    // where they don't count as width.
    if (after == ' ' || neverFirst.find(after) != neverFirst.npos || neverLast.find(before) != neverLast.npos)
        return false;
    // A hyphen before a digit may be a minus sign, so "-5" stays together, while "well-known" may
    // be broken.
    return before == ' ' || before == 0x200B || (before == '-' && after > '9') || IsEastAsian(before) || IsEastAsian(after);
}

static bool IsHiragana(char32_t c)
{
    return c > 0x3040 && c < 0x30A0;
}

// Returns whether a line should rather not end between these characters. Japanese reads best when a line ends after a stop, after
// an object, or where something new follows the ending of a word.
static bool IsInPhrase(char32_t before, char32_t after)
{
    if (std::u32string_view(U"。、！？」』）…・： を").find(before) != std::u32string_view::npos)
        return false;
    // What remains is hiragana followed by something else. In 私は学校 a line may well end between は
    // and 学, but rather not between 学 and 校. お and ご are often prefixes and stay with the word
    // after them.
    return !IsHiragana(before) || IsHiragana(after) || before == U'お' || before == U'ご';
}

void TypeSetter::MarkBreaks(const std::string& text)
{
    // Hiragana tells Japanese from Chinese, which has the same signs but none of these endings. A
    // text without it has no phrases to keep.
    bool isJapanese = false;
    for (size_t at = 0; at < text.size() && !isJapanese;)
        isJapanese = IsHiragana(Text::Next(text, at));
    for (size_t i = 0; i + 1 < cells.size(); ++i) {
        size_t next = cells[i + 1].Byte;
        // Glyphs with the same byte form one character and must not be parted. Cells of line
        // breaks were marked when they were made, and this must not overwrite that.
        if (next == cells[i].Byte || cells[i].EndsLine || cells[i + 1].EndsLine)
            continue;
        // Steps back over UTF-8 continuation bytes to the character just before the next cell. The
        // byte of the present cell would not do: a ligature covers several characters, and the
        // last of them decides.
        size_t last = next;
        do
            --last;
        while (last > 0 && (text[last] & 0xC0) == 0x80);
        const char32_t before = Text::Next(text, last);
        const char32_t after = Text::Next(text, next);
        cells[i].MayBreakAfter = MayBreak(before, after);
        cells[i].IsInPhrase = isJapanese && IsInPhrase(before, after);
    }
}

// Divides the text into lines for a font size. Returns false when a word had to be torn apart, or the text doesn't fit the frame.
bool TypeSetter::Wrap(float fontSize)
{
    // Has to come first, as the advances of digits depend on the size and the lines on the
    // advances.
    SizeDigits(fontSize);
    keepsPhrases = std::ranges::any_of(cells, &Cell::IsInPhrase);
    if (WrapLines(fontSize))
        return true;
    // The old value is returned, so the second try is made just when the first one kept phrases.
    // `lines` holds the result of the last try, whether it fits or not.
    return std::exchange(keepsPhrases, false) && WrapLines(fontSize); // better a broken phrase than smaller letters
}

bool TypeSetter::WrapLines(float fontSize)
{
    // A frame without width or height sets no limit: lines then end at line breaks alone, and the
    // text counts as fitting.
    const bool isLimited = frame.Size.x > 0 && frame.Size.y > 0;
    const float limit = frame.Size.x / fontSize + 1e-3f;
    bool fits = true;
    lines.clear();
    Line line{0, 0, 0};
    float pen = 0;
    size_t breakAt = 0; // the last place where the line could end
    float widthThere = 0;
    bool endsPhrase = false;
    const auto endLine = [&](size_t end, float width, size_t next) {
        line.End = end;
        line.Width = width;
        lines.push_back(line);
        line = {next, next, 0};
        breakAt = next;
        widthThere = pen = 0;
    };
    float width = 0;
    for (size_t i = 0; i < cells.size(); ++i) {
        const Cell& cell = cells[i];
        if (cell.EndsLine) {
            endLine(i, width, i + 1);
            width = 0;
            continue;
        }
        pen += cell.Advance;
        // Spaces move the pen but not the width, so those at the end of a line may stand out of
        // the frame.
        if (!cell.IsSpace)
            width = pen;
        // The first cell of a line stays there even if it is too wide; otherwise the loop would
        // never get past it. The check of the widths at the end then reports that it doesn't fit.
        if (frame.Wraps && isLimited && width > limit && i > line.First) {
            // Without a place to break, the line ends just before this cell, in the middle of a
            // word. Wrap reports that as a failure, so that a smaller size is tried.
            const bool isTorn = breakAt == line.First;
            fits &= !isTorn;
            const size_t next = isTorn ? i : breakAt;
            endLine(next, isTorn ? width - cell.Advance : widthThere, next);
            width = 0;
            // The loop adds one and goes on at the start of the new line. Cells between the break
            // and this one are measured again there.
            i = next - 1;
            continue;
        }
        // An end of a phrase is kept over a later break within a phrase, unless it makes the line
        // too short. With a limit of 20, an end at width 9 is kept, and one at 7 is not, as 20 *
        // 0.4 = 8. On a new line widthThere is 0, so what endsPhrase still holds from the line
        // before has no effect.
        const bool hasBetter = keepsPhrases && cell.IsInPhrase && endsPhrase && widthThere > limit * ShortestLine;
        if (cell.MayBreakAfter && !hasBetter) {
            endsPhrase = !cell.IsInPhrase;
            breakAt = i + 1;
            widthThere = width;
        }
    }
    // There is at least one line, even for an empty text. Cut and Place rely on that when they
    // take the last line or subtract 1 from the count.
    endLine(cells.size(), width, cells.size());

    if (!isLimited)
        return true;
    for (const Line& each : lines)
        fits &= each.Width <= limit;
    // Two lines at size 10, with a line height of 1.2, 0.8 above and 0.2 below, need (1.2 + 1) *
    // 10 = 22 units.
    return fits && (float(lines.size() - 1) * lineHeight + above + below) * fontSize <= frame.Size.y + 0.01f;
}

void TypeSetter::Fit()
{
    if (Wrap(result.FontSize) || !frame.Shrinks)
        return;
    // From size 8 down to 5 there are 12 steps of 0.25. A least size above the font size gives 0
    // steps.
    int low = 0, high = std::max(0, int((frame.FontSize - frame.MinSize) / SizeStep)); // steps down: searches the fewest that fit
    const auto sizeAt = [&](int steps) { return frame.FontSize - float(steps) * SizeStep; };
    if (high == 0 || !Wrap(sizeAt(high))) {
        result.FontSize = sizeAt(high);
        Wrap(result.FontSize);
        Cut();
        return;
    }
    // `high` is known to fit and `low` is known not to. The search assumes that a text that fits
    // at one size also fits at smaller ones.
    while (low + 1 < high) {
        const int middle = (low + high) / 2;
        (Wrap(sizeAt(middle)) ? high : low) = middle;
    }
    result.FontSize = sizeAt(high);
    // The last size tried may have been one that failed, so the lines are made again for the
    // chosen one.
    Wrap(result.FontSize);
}

// Shortens a text that doesn't fit even at the smallest size, and ends it in dots.
void TypeSetter::Cut()
{
    const float room = frame.Size.y / result.FontSize - above - below;
    // One line stands even without room, and each further one needs a line height. A frame 30 high
    // at size 10 leaves 3 - 0.8 - 0.2 = 2 shares; 2 / 1.2 is 1.67, so two lines stay.
    const size_t most = size_t(std::max(0.f, std::floor(room / lineHeight + 0.01f))) + 1;
    const bool hasMore = lines.size() > most;
    if (hasMore)
        lines.resize(most);
    // The last line that stays gets dots even if it fits, to show that more text followed.
    for (Line& line : lines)
        if (line.Width * result.FontSize > frame.Size.x + 0.01f || (hasMore && &line == &lines.back()))
            Shorten(line);
}

void TypeSetter::Shorten(Line& line)
{
    result.IsCut = true;
    const Face& face = faces.front();
    hb_codepoint_t dot = 0;
    // The dots come from the first face, whatever face the letters before them have.
    hb_font_get_nominal_glyph(face.Type->Shaper, '.', &dot);
    const float advance = float(hb_font_get_glyph_h_advance(face.Type->Shaper, dot)) / face.Type->UnitsPerEm * face.Scale;
    const float limit = frame.Size.x / result.FontSize - 3 * advance;
    // Takes cells off the end until three dots fit. Spaces go as well, so that the dots follow a
    // letter directly.
    while (line.End > line.First && (line.Width > limit || cells[line.End - 1].IsSpace))
        line.Width -= cells[--line.End].Advance;

    // The shortened line is copied to the end of the cells, where there is room for the dots.
    const size_t first = cells.size();
    for (size_t i = line.First; i < line.End; ++i)
        cells.push_back(cells[i]);
    // The dots take the part of the last letter left, and with it its format, or the first part if
    // no letter is left.
    const int part = cells.size() > first ? cells.back().Part : 0;
    // Without a byte of their own, the three dots share one caret in PlaceLine.
    for (int i = 0; i < 3; ++i)
        cells.push_back({.Glyph = dot, .Style = face.Style, .Advance = advance, .Scale = face.Scale, .Part = part});
    line = {first, cells.size(), line.Width + 3 * advance};
}

Reach TypeSetter::ReachOf(const Line& line) const
{
    constexpr float ClearRim = 1;
    Reach reach;
    for (size_t i = line.First; i < line.End; ++i) {
        if (cells[i].IsSpace)
            continue;
        const PixelFace::Glyph& glyph = font.Pixels->GlyphOf(cells[i].Cut, cells[i].Glyph);
        const int capitals = font.Pixels->Cuts[size_t(cells[i].Cut)].Height;
        // Counts in dots, without the clear row round each glyph. An accented letter that starts
        // at -1 and is 12 high, over capitals of 8, rises -1 + 12 - 1 - 8 = 2 dots above them.
        const float accent = glyph.Offset.y + glyph.Face.h - ClearRim - float(capitals);
        if (accent > 0)
            reach.Above = std::max(reach.Above, accent + (capitals > SmallPrint ? ClearRim : 0)); // with its outline
        reach.Below = std::max(reach.Below, -glyph.Offset.y - ClearRim);
    }
    return {reach.Below * font.Pixels->DotSize, reach.Above * font.Pixels->DotSize};
}

void TypeSetter::Place()
{
    const float rest = float(lines.size() - 1) * lineHeight * result.FontSize; // from the first base line to the last
    const float height = frame.Size.y, up = above * result.FontSize, down = below * result.FontSize;
    // Heights grow upwards, and this is the first base line for text at the top. In the middle,
    // the stretch from the last base line to the top of the first capitals is centred: one line
    // with capitals 8 high in a frame of 20 gets (20 + 0 - 8) / 2 = 6. That is clamped just when
    // the whole text fits, since the lower bound would otherwise exceed the upper one.
    float baseline = height - up;
    if (frame.Anchor == TextAnchor::Bottom)
        baseline = down + rest;
    else if (frame.Anchor == TextAnchor::Middle)
        baseline = (height + rest - result.CapHeight * result.FontSize) / 2;
    // Capitals stand in the middle, but tails must not hang out where there is room above.
    if (frame.Anchor == TextAnchor::Middle && rest + up + down <= height)
        baseline = std::clamp(baseline, rest + down, height - up);

    if (result.PixelCut >= 0) {
        baseline = OnDots(baseline);
        // The text is moved down at most, not up, and no further than the tails of the last line
        // allow.
        if (frame.Anchor == TextAnchor::Middle) // accents must not rise over the frame while there is room below
            baseline = std::min(
                baseline, std::max(rest + ReachOf(lines.back()).Below, OnDots(height - up - ReachOf(lines.front()).Above)));
    }
    result.Area.y = baseline - rest;
    result.Area.h = rest + result.CapHeight * result.FontSize;

    for (const Line& line : lines) {
        PlaceLine(line, baseline);
        baseline -= lineHeight * result.FontSize;
        result.Size.x = std::max(result.Size.x, line.Width * result.FontSize);
    }
    result.Size.y = rest + up + down;
    // Needs the widest line, so it comes after the loop.
    result.Area.x = StartOfLine(result.Size.x);
    result.Area.w = result.Size.x;
}

float TypeSetter::StartOfLine(float width) const
{
    const float free = frame.Size.x - width;
    // A line wider than the frame has negative room: it stands out at the right when aligned left,
    // at the left when aligned right, and on both sides when centred.
    const float start = frame.Align == TextAlign::Left ? 0 : frame.Align == TextAlign::Right ? free : free / 2;
    return result.PixelCut >= 0 ? OnDots(start) : start;
}

void TypeSetter::PlaceLine(const Line& line, float baseline)
{
    float pen = StartOfLine(line.Width * result.FontSize);
    float rise = 0;
    if (Has(TextStyle::Superscript))
        rise = SuperscriptRise * result.FontSize;
    else if (Has(TextStyle::Subscript))
        rise = SubscriptRise * result.FontSize;
    for (size_t i = line.First; i < line.End; ++i) {
        const Cell& cell = cells[i];
        const float width = cell.Advance * result.FontSize;
        const Vec2 at{pen, baseline + rise};
        // Several glyphs of one character get a single caret, before the first of them.
        if (result.Carets.empty() || result.Carets.back().Byte != cell.Byte)
            result.Carets.push_back({cell.Byte, pen});
        // Comes before the test for spaces, so that underlines, strikes and highlights run on
        // between words.
        AddBars(cell, at, width);
        if (!cell.IsSpace)
            (cell.IsDigit ? result.Digits : result.Glyphs)
                .push_back({.Number = cell.Glyph,
                    .Style = cell.Style,
                    .Cut = cell.Cut,
                    .Pen = at + cell.Offset * result.FontSize,
                    .Size = cell.Scale * result.FontSize,
                    .Part = cell.Part});
        pen += width;
    }
    // The caret after the line has the byte of the cell that follows, or npos at the end of the
    // cells.
    result.Carets.push_back({line.End < cells.size() ? cells[line.End].Byte : std::string::npos, pen});
}

void TypeSetter::AddBars(const Cell& cell, Vec2 pen, float width)
{
    const TextFormat& format = result.Parts[size_t(cell.Part)].Format;
    const float size = cell.Scale * result.FontSize;
    // Height and thickness are shares of the cell's own size, so bars shrink with small capitals
    // and scripts. Without a fill, White just fills the field, and HasFill says that it doesn't
    // count.
    const auto add = [&](float height, float thickness, std::optional<Color> fill) {
        const Rect area{pen.x, pen.y + height * size, width, thickness * size};
        // A bar that touches the last one at the same height and thickness lengthens it, so that a
        // word doesn't get a separate bar for each letter.
        const bool goesOn = !result.Bars.empty() && result.Bars.back().Area.y == area.y
            && std::abs(result.Bars.back().Area.Max().x - pen.x) < 0.01f && result.Bars.back().Area.h == area.h
            && result.Bars.back().HasFill == fill.has_value();
        if (goesOn)
            result.Bars.back().Area.w += width;
        else
            result.Bars.push_back({area, fill.value_or(Color::White()), fill.has_value()});
    };
    // Reaches from the depth of the tails to the room above the capitals: with 0.2 below and 0.8
    // above, it starts at -0.2 and is 1 high.
    if (Has(TextStyle::Highlight))
        add(-below, above + below, HighlightColor);
    if (Has(TextStyle::Underline))
        add(UnderlineHeight, BarThickness, format.Fill);
    // The colour from a strike tag goes before that of the letters, which a strike from the
    // label's style takes.
    if (format.IsStruck || Has(TextStyle::Strikethrough))
        add(result.PixelCut >= 0 ? PixelStrikeHeight : StrikeHeight, BarThickness,
            format.IsStruck ? format.StrikeColor : format.Fill);
}
