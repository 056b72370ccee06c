#include "StreetParts.h"

#include <cmath>

using namespace Forge;
using namespace StreetLine;

namespace {

// Paints a piece of the kit and the pieces in it. Their lines know further shapes, which add lights, moving parts and marks to
// the street.
class PiecePen {
public:
    PiecePen(Picture& picture, const StreetTheme& theme, Dice& dice, StreetFront& front);
    ~PiecePen();

    void Paint(const std::string& name, Scenery::Area place, StreetWords said);

private:
    using Words = PixelMaps::Words;

    void Piece(Words& words);
    void Lamp(Words& words);
    void Flicker(Words& words);
    void Bulbs(Words& words);
    void Hoop(Words& words);
    void Bricks(Words& words);

    int ViewX() const { return canvas.OriginX - overhang; }
    int ViewY() const { return canvas.OriginY - Headroom; }

    Picture& picture;
    const int overhang;
    const StreetTheme& theme;
    Dice& dice;
    StreetFront& front;
    PixelMapsPen pen;
    PixelMaps::Canvas& canvas = pen.Canvas();
};

PiecePen::PiecePen(Picture& picture, const StreetTheme& theme, Dice& dice, StreetFront& front)
    : picture(picture)
    , overhang(&picture == &front.Things ? Overhang : 0)
    , theme(theme)
    , dice(dice)
    , front(front)
    , pen(theme.Colours.All(), 0, 0, 0, 1, theme.Colours.Swaps(),
          [&theme](const std::string& name) -> const Picture& { return theme.Picture(name); })
{
    canvas.Painted = std::move(picture);
    canvas.Chance = dice;
    canvas.Whole = {overhang, Headroom};
    pen.MoveOrigin(overhang, Headroom);
    const auto shape = [this](void (PiecePen::*paint)(Words&)) {
        return [this, paint](PixelMaps::Canvas&, Words& words) { (this->*paint)(words); };
    };
    pen.Learn({
        {"piece", shape(&PiecePen::Piece)},
        {"lamp", shape(&PiecePen::Lamp)},
        {"flicker", shape(&PiecePen::Flicker)},
        {"bulbs", shape(&PiecePen::Bulbs)},
        {"hoop", shape(&PiecePen::Hoop)},
        {"bricks", shape(&PiecePen::Bricks)},
    });
}

PiecePen::~PiecePen()
{
    picture = std::move(canvas.Painted);
    dice = canvas.Chance;
}

void PiecePen::Paint(const std::string& name, Scenery::Area place, StreetWords said)
{
    const auto piece = theme.Pieces.find(name);
    if (piece == theme.Pieces.end())
        throw std::runtime_error("no piece of a street is called \"" + name + "\"");
    said.insert(piece->second.begin(), piece->second.end()); // default words, where the house sets none
    std::swap(canvas.Said, said);
    const PixelMaps::Size around = std::exchange(canvas.Extent, {place.Width, place.Height});
    const int x = canvas.OriginX, y = canvas.OriginY;
    pen.MoveOrigin(x + place.X, y + place.Y);
    pen.Draw(piece->second.at("draw"));
    pen.MoveOrigin(x, y);
    canvas.Extent = around;
    std::swap(canvas.Said, said);
}

// Arguments: the piece's name, words for it ("trim=ochre"), place, size
void PiecePen::Piece(Words& words)
{
    const std::string name = words.Text();
    StreetWords said = canvas.Said;
    for (std::string key, value; words.TakeSetting(key, value);)
        said[key] = value;
    Paint(name, words.Area(), std::move(said));
}

// Arguments: place, radii, colour, strength, how much of the light the pavement mirrors
void PiecePen::Lamp(Words& words)
{
    const float x = words.Number(), y = words.Number(), radiusX = words.Number(), radiusY = words.Number();
    const Pixel colour = canvas.One(words.Text());
    const float strength = words.Number();
    front.Lights.push_back({ViewX() + x, ViewY() + y, radiusX, radiusY, colour, strength, words.Number(0)});
}

// A sign that flickers. Arguments: place, size
void PiecePen::Flicker(Words& words)
{
    const auto [x, y, width, height] = words.Area();
    front.Flickering.push_back({ViewX() + x, ViewY() + y, width, height});
}

// Lamps that run along the upper and the lower edge of a board. Arguments: place, size
void PiecePen::Bulbs(Words& words)
{
    const auto [x, y, width, height] = words.Area();
    const Pixel tones[] = {canvas.One("white"), canvas.One("neonGold"), canvas.One("gold1")};
    StreetMover& bulbs = front.Movers.emplace_back(StreetMover{ViewX() + x, ViewY() + y, {}, {0.18f, 0.18f, 0.18f}});
    for (int phase = 0; phase < 3; ++phase) {
        Picture& lit = bulbs.Frames.emplace_back(width, height);
        Brush brush(lit);
        for (int bulb = 0; bulb * 4 < width - 3; ++bulb) {
            brush.Rect(1 + bulb * 4, 1, 2, 2, tones[(bulb + 3 - phase) % 3]);
            brush.Rect(1 + bulb * 4, height - 3, 2, 2, tones[(bulb + 4 - phase) % 3]);
        }
    }
}

// A basketball hoop. A thrown ball passes between its far rim and its near one, so these are pictures of their own.
// Argument: the middle of the rim
void PiecePen::Hoop(Words& words)
{
    const int x = ViewX() + words.Whole(), y = ViewY() + words.Whole(), left = x - 18, top = y - 26;
    Blend(front.Things, theme.Picture("HoopPost"), x - 4 + Overhang, y - 4 + Headroom);
    front.Marks.push_back({"Hoop", "BallTarget", x, y, theme.Picture("HoopBoard"), left, top, 12});
    front.Marks.push_back({"Net", "", x, y, theme.Picture("HoopNet"), left, top, 14}); // drawn in front of the thrown ball
    front.Marks.push_back({"Ball", "BasketBall", x - 70, Ground - 8});
}

// A brick wall. Old walls have calm places where the joints can't be seen. Arguments: place, size, ramp
void PiecePen::Bricks(Words& words)
{
    const auto [x, y, width, height] = words.Area();
    const Ramp wall = canvas.Tones(words.Text(), 4);
    const Pixel joint = Mix(wall[2], wall[1], 0.5f), faint = Mix(wall[2], wall[1], 0.15f);
    Brush brush = canvas.Pencil();
    for (int top = 0; top < height; top += 4)
        for (int brick = -8; brick < width; brick += 8) {
            const int left = brick + (top & 4), column = ViewX() + x + left, row = ViewY() + y + top;
            const bool isCalm = (column / 21 * 7 + row / 13 * 5 + ViewX() + x) % 4 == 0;
            const int roll = canvas.Chance.Roll(0, 99);
            const Pixel face = roll < 7 ? Mix(wall[2], wall[3], 0.55f) : roll < 15 ? Mix(wall[2], wall[1], 0.45f) : wall[2];
            for (int i = std::max(0, -left); i < std::min(8, width - left); ++i)
                for (int j = 0; j < std::min(4, height - top); ++j)
                    brush.Dot(x + left + i, y + top + j, i < 7 && j < 3 ? face : isCalm ? faint : joint);
        }
}

}

void PaintPiece(Picture& picture, const StreetTheme& theme, Dice& dice, const std::string& name, Scenery::Area place,
    const StreetWords& said, StreetFront* front)
{
    StreetFront none;
    PiecePen(picture, theme, dice, front ? *front : none).Paint(name, place, said);
}
