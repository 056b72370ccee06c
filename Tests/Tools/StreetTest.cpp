/*
 * Paints small pieces from a kit written in the test, and compares single pixels with the palette
 * or with another painting. Paint loads the kit anew for each picture, so no painting can affect
 * the next. The last test needs no picture: it checks the arithmetic that places and sizes are
 * written in.
 */
#include "Street/StreetParts.h"

#include <gtest/gtest.h>

// Tests how the pieces of Assets/levels/Pieces.kit.yaml are drawn, but not whether they look good.

namespace {

using Forge::Picture;

// Paints pieces as a street does. Only the pieces below exist.
class PieceTest : public testing::Test {
protected:
    explicit PieceTest(const char* pieces = R"(
Plane: fall 0 0 w h white ink
Door: {trim: red3, draw: "rect 0 0 w h $trim"}
Shop: |
  piece Door trim=blue3 0 0 1 h
  piece Door 1 0 1 h
  if $sign rect 2 0 1 1 white
  unless $sign rect 3 0 1 1 white
  if $door=left rect 4 0 1 1 white
  along 5 w-1 2 rect 0 0 1 1 white
Broken: piece Dor 0 0 1 1
)")
        : pieces(pieces)
    {
    }

    // New dice start from the same number in each call, so two paintings can be compared pixel by
    // pixel.
    Picture Paint(std::initializer_list<std::pair<const char*, Scenery::Area>> places, const StreetWords& said = {})
    {
        const StreetTheme theme{colours, pictures, {}, LoadPieces(YAML::Load(pieces))};
        Picture picture(16, StreetLine::Headroom + 16);
        Forge::Dice dice(1);
        for (const auto& [name, place] : places)
            PaintPiece(picture, theme, dice, name, place, said);
        return picture;
    }

    // Members are built in the order of their declaration: colours and pictures take the palette,
    // so it must stay above them.
    const char* pieces;
    Forge::Palette palette = Forge::Palette::Load(ASSETS "/Master.palette");
    StreetColours colours{palette, {}};
    PixelMapsSheet pictures{YAML::Node(), palette};
};

}

TEST_F(PieceTest, TakesTheWordsOfItsHouse)
{
    const auto row = [this](const StreetWords& said) {
        // Row 0 of a place lies Headroom rows down in the picture. A pixel of some other colour
        // adds no letter, which shortens the text and fails the comparison.
        const Picture picture = Paint({{"Shop", {0, 0, 10, 4}}}, said);
        std::string colours;
        for (int x = 0; x < 10; ++x)
            for (const auto& [letter, name] :
                {std::pair(' ', "clear"), {'r', "red3"}, {'b', "blue3"}, {'g', "gold3"}, {'w', "white"}})
                if (picture.Get(x, StreetLine::Headroom) == palette.At(name))
                    colours += letter;
        return colours;
    };
    // The first door names blue3 itself, so the house's trim changes only the second. The row from
    // 5 to w-1 = 9 in steps of 2 paints 5 and 7, as its end is excluded.
    EXPECT_EQ(row({}), "br w w w  ");
    EXPECT_EQ(row({{"trim", "gold3"}, {"sign", "IRON GYM"}, {"door", "left"}}), "bgw ww w  ");
}

TEST_F(PieceTest, ShowsNoSeamsBesideItsLike)
{
    // The halves cover columns 1 to 5 and 6 to 12, together the same area as the whole.
    const Picture whole = Paint({{"Plane", {1, 2, 12, 9}}}), halves = Paint({{"Plane", {1, 2, 5, 9}}, {"Plane", {6, 2, 7, 9}}});
    for (int y = 0; y < whole.Height; ++y)
        for (int x = 0; x < whole.Width; ++x)
            ASSERT_EQ(whole.Get(x, y), halves.Get(x, y)) << x << ", " << y;
}

TEST_F(PieceTest, IsNamedWhenItIsMissing)
{
    try {
        Paint({{"Broken", {0, 0, 1, 1}}});
        FAIL();
    } catch (const std::exception& error) {
        EXPECT_NE(std::string(error.what()).find("\"Dor\""), std::string::npos) << error.what();
    }
}

TEST(PixelMaps, NumbersReckonWithTheSize)
{
    Forge::Dice dice(1);
    // With w = 15, w/2 is rounded down to 7 and -w/2 to -8, whereas w*0.5 stays 7.5.
    const PixelMaps::Words words("", 0, {15, 8}, dice);
    for (const auto& [text, value] : {std::pair("12", 12.f), {"-2.5", -2.5f}, {"w-8", 7}, {"w/2", 7}, {"w*0.5", 7.5f},
             {"20-3-4+1", 14}, {"h*2/3+1", 6}, {"2-h*-1", 10}, {"-w/2", -8}})
        EXPECT_EQ(words.Calculate(text), value) << text;
    for (const char* text : {"", "w-", "4x", "ww", "wide"})
        EXPECT_THROW(words.Calculate(text), std::runtime_error) << text;
}
