/*
 * Checks how text with tags is parsed, laid out in a frame and measured. Parsing is compared
 * through a short written form of its parts, and layout through the pens of the glyphs, from which
 * lines are counted and baselines read. Most layouts use the gallery's real fonts, so their frames
 * are chosen to fit those widths. The tests of pixel letters draw their own tiny face instead,
 * which allows exact numbers.
 */
#include "Gallery.h"
#include "UI/PixelFace.h"
#include "UI/RichText.h"
#include "UI/TextLayout.h"

// Writes the plain text and then, for each part, a bar, its start and its format: b for bold, s
// for struck with the red of its own colour if it has one, c for the fill and z for the size. So
// xy|0b|1 is bold from 0 and plain from 1.
static std::string Describe(const RichText& text)
{
    std::string result = text.Plain;
    for (const RichText::Part& part : text.Parts) {
        const TextFormat& format = part.Format;
        result += fmt::format("|{}", part.Start);
        if (format.IsBold)
            result += "b";
        if (format.IsStruck)
            result += format.StrikeColor ? fmt::format("s{}", format.StrikeColor->r) : "s";
        if (format.Fill)
            result += fmt::format("c{},{},{}", format.Fill->r, format.Fill->g, format.Fill->b);
        if (format.Size > 0)
            result += fmt::format("z{}", format.Size);
    }
    return result;
}

TEST(RichText, TakesTheTagsThatItKnowsAndShowsAllOthers)
{
    // Closing a tag returns to what held before it, as blue falls back to green. A line through
    // the text keeps the colour in force where its tag was opened, even after that colour is
    // closed. A tag that isn't understood stays as text, and the search goes on at the next <, so
    // in the last case <b> still works from 5 on.
    const struct {
        const char *Written, *Shown;
    } cases[] = {
        {"plain", "plain|0"},
        {"a<br>b<BR>c", "a\nb\nc|0"},
        {"<b>x</b>y", "xy|0b|1"},
        {"<color=red>1</color>2", "12|0c1,0,0|1"},
        {"<color=#00ff00><color=blue>a</color>b</color>c", "abc|0c0,0,1|1c0,1,0|2"},
        {"<color=red><s></color>12", "12|0s1"}, // a red line through both digits, which keep the label's colour
        {"<size=12>a</size>b", "ab|0z12|1"},
        {"a < b, <i>, <color=none>, </, <", "a < b, <i>, <color=none>, </, <|0"},
        {"<colo<b>r", "<color|0|5b"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(Describe(RichText::Parse(text)), expected) << text;
}

static TextLayout Set(const Gallery& gallery, const std::string& text, TextFrame frame)
{
    return TextLayout::Of(text, *gallery.Body, frame);
}

// Counts the different heights of the pens. This relies on glyphs of one line having exactly the
// same y; a layout without glyphs has 0 lines.
static int CountLines(const TextLayout& layout)
{
    std::set<float> lines;
    for (const TextLayout::Glyph& glyph : layout.Glyphs)
        lines.insert(glyph.Pen.y);
    return int(lines.size());
}

TEST(RichText, WhatOthersWroteStaysOnItsLine)
{
    // Tags in such text come out as letters. Tab and carriage return become spaces, and escape and
    // direction signs vanish. A letter keeps two of its accents, and a joiner between them doesn't
    // start the count anew. The last case is cut to 16 characters.
    const struct {
        const char *Written, *Shown;
    } cases[] = {
        {"Zoë <b>李</b>", "Zoë <b>李</b>"},
        {"a\tb\x1b[31m\u202Ec\r", "a b[31mc "}, // U+202E would turn the direction of the text after it
        {"e\u0301\u0302\u0303\u200D\u0304\u0305f\u0301", "e\u0301\u0302f\u0301"},
        {"\n\u2028", "\n "},
        {"0123456789ABCDEFGHIJ", "0123456789ABCDEF"},
    };
    for (const auto& [written, shown] : cases)
        EXPECT_EQ(RichText::Parse(RichText::Verbatim(written, 16)).Plain, shown);
}

TEST(TextLayout, WrapsBetweenWordsAndShrinksUntilItFits)
{
    const Gallery gallery;
    const std::string text = "Four words in here";
    EXPECT_EQ(CountLines(Set(gallery, text, {.Size = {100, 20}})), 1);

    const TextLayout wrapped = Set(gallery, text, {.Size = {42, 40}});
    EXPECT_EQ(CountLines(wrapped), 2);
    EXPECT_EQ(wrapped.FontSize, 8);

    // Two lines of size 8 don't fit into a height of 9, so the text shrinks until it fits on one.
    const TextLayout shrunk = Set(gallery, text, {.Size = {50, 9}, .MinSize = 3});
    EXPECT_EQ(CountLines(shrunk), 1);
    EXPECT_LT(shrunk.FontSize, 8);
    EXPECT_LE(shrunk.Size.x, 50);
    EXPECT_GT(shrunk.Size.x, 46); // the text shrinks no more than it must
    EXPECT_FALSE(shrunk.IsCut);

    // Even at the smallest size allowed the text is too large, so it is cut. The width gets a
    // little tolerance for rounding.
    const TextLayout cut = Set(gallery, text, {.Size = {20, 6}, .MinSize = 5});
    EXPECT_TRUE(cut.IsCut);
    EXPECT_LE(cut.Size.x, 20.01f);

    // With wrapping and shrinking both off, the text keeps its size and runs out of the frame.
    const TextLayout free = Set(gallery, text, {.Size = {20, 6}, .Wraps = false, .Shrinks = false});
    EXPECT_EQ(free.FontSize, 8);
    EXPECT_GT(free.Size.x, 50);
}

TEST(TextLayout, BreaksEastAsianTextAnywhereButBeforeItsStops)
{
    const Gallery gallery;
    const TextLayout layout
        = Set(gallery, "点击屏幕攻击敌人。", {.Size = {65, 40}}); // eight signs and the full stop are wider than the frame
    EXPECT_EQ(CountLines(layout), 2);
    const float lastLine = layout.Glyphs.back().Pen.y;
    // Eight signs of size 8 take about 64 of the 65 units, so the stop is left over. It may not
    // begin a line, so the sign before it moves down with it, which makes two.
    EXPECT_EQ(
        std::count_if(layout.Glyphs.begin(), layout.Glyphs.end(), [&](const auto& glyph) { return glyph.Pen.y == lastLine; }), 2);
}

TEST(TextLayout, JapaneseLinesEndWithAPhraseWhereThatCostsNoRoom)
{
    const Gallery gallery;
    // Measured from six signs, with one unit to spare, so that a line holds six of them whatever
    // the font's widths are.
    const float width = Set(gallery, "ペットとペッ", {.Size = {200, 40}}).Size.x + 1;
    const auto lengthOfFirstLine = [&](float height) {
        const TextLayout layout = Set(gallery, "ペットとペットとペット", {.Size = {width, height}});
        return std::ranges::count(layout.Glyphs, layout.Glyphs.at(0).Pen.y, [](const auto& glyph) { return glyph.Pen.y; });
    };
    // The phrases have 4, 4 and 3 signs. A height of 40 has room for a line each; at 20 there are
    // two lines, so the first is filled with 6 and the other 5 follow.
    EXPECT_EQ(lengthOfFirstLine(40), 4);
    EXPECT_EQ(lengthOfFirstLine(20), 6); // one line for each phrase would be three, and there is room for two
}

TEST(TextLayout, AccentsOfPixelLettersStayWithinTheFrame)
{
    const Ref<PixelFace> face = New<PixelFace>();
    // É isn't in the sheets, so it has to be put together from E, 5 high, and the accent, 2 high.
    face->Cuts.push_back({.Height = 5, .Sheets = {{"E", "##\n#.\n##\n#.\n##"}, {"´", ".#\n#."}}});
    const Ref<Font> font = New<Font>();
    font->Pixels = face;
    const auto baseline = [&](const char* text, float height) {
        return TextLayout::Of(text, *font, {.Size = {20, height}}).Glyphs.at(0).Pen.y;
    };
    // The letter alone is centred: (9 - 5) / 2 = 2. With its accent É would reach from 2 to 10, so
    // it moves down to 1 and ends at 9. In a frame of 20 there is room above, and the baseline
    // stays that of E.
    EXPECT_EQ(baseline("E", 9), 2);
    EXPECT_EQ(baseline("É", 9), 1); // letter, gap and accent are eight high
    EXPECT_EQ(baseline("É", 6), 0); // the frame is too low for the accent, but the letter stays above its lower edge
    EXPECT_EQ(baseline("É", 20), baseline("E", 20));
}

TEST(TextLayout, AThinSpaceIsAsWideAsTheCutOfThePixelFaceSays)
{
    const Ref<PixelFace> face = New<PixelFace>();
    // An empty column parts the letters in a sheet, so 1 is one pixel wide and M two.
    face->Cuts.push_back({.Height = 2, .ThinSpace = 1, .Sheets = {{"1M", "# ##\n# ##"}}});
    const Ref<Font> font = New<Font>();
    font->Pixels = face;
    const auto width = [](const std::string& text, const Font& letters) {
        return TextLayout::Of(text, letters, {.Size = {40, 9}}).Size.x;
    };
    EXPECT_EQ(width("1\u2009M", *font), width("1M", *font) + 1);
    const Gallery gallery;
    EXPECT_EQ(width("1\u2009M", *gallery.Body), width("1M", *gallery.Body)) << "smooth letters need none";
}

TEST(Label, NeedsNoSceneCanvasOrFontToAnswer)
{
    Gallery gallery;
    const Ref<Label> label = gallery.AddLabel({0, 0, 50, 10}, "abc", 8);
    const float width = label->TextSize().x;
    EXPECT_GT(width, 0);
    label->SetFontSize(4);
    // Half the font size gives half the width, so the measure isn't left over from before the
    // change.
    EXPECT_NEAR(label->TextSize().x, width / 2, 0.01f);
    label->SetFont(nullptr);
    EXPECT_EQ(label->TextSize(), Vec2());
    // Neither a missing font nor one without faces is an error when measuring; the width is just
    // 0.
    label->SetFont(New<Font>()); // a font without faces
    EXPECT_EQ(label->TextSize().x, 0);
}
