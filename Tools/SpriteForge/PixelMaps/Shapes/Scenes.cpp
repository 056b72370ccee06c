#include "Figure/FigurePortrait.h"
#include "Shapes.h"

#include <cmath>
#include <sstream>

using namespace Forge;

namespace PixelMaps {

namespace {

// Draws another picture. Arguments: its name, place, "flip"
void Use(Canvas& canvas, Words& words)
{
    const std::string name = words.Text();
    const auto renamed = canvas.Swaps.find(name); // a variant may be made of other parts
    const Picture& other = canvas.Find(renamed == canvas.Swaps.end() ? name : renamed->second);
    const int x = words.Whole(), y = words.Whole();
    const bool flip = words.More() && words.Text() == "flip";
    Picture turned(other.Width, other.Height);
    turned.Draw(other, 0, 0, flip);
    Picture placed(canvas.Painted.Width, canvas.Painted.Height);
    for (int row = 0; row < placed.Height; ++row)
        for (int column = 0; column < placed.Width; ++column) {
            const Point at = canvas.Source(column, row);
            placed.Set(column, row, turned.Get(int(std::floor(at.X)) - x, int(std::floor(at.Y)) - y));
        }
    Blend(canvas.Painted, placed);
}

// Arguments: figure, frame, place, then options by name. A variant of the picture may replace any of these words
void Portray(Canvas& canvas, Words& words)
{
    words.Replace(canvas.Swaps);
    Figure::Portrait portrait{.Name = words.Text(), .Frame = words.Text()};
    const int x = words.Whole(), y = words.Whole();
    const std::map<std::string, std::string*> texts
        = {{"with", &portrait.Changes}, {"only", &portrait.Only}, {"at", &portrait.Anchor}};
    const std::map<std::string, bool*> switches
        = {{"flip", &portrait.Flip}, {"still", &portrait.Still}, {"trimmed", &portrait.Trimmed}, {"alone", &portrait.Alone}};
    while (words.More()) {
        const std::string option = words.Text();
        if (texts.contains(option))
            *texts.at(option) = words.Text();
        else if (switches.contains(option))
            *switches.at(option) = true;
        else if (option == "size")
            portrait.Size = words.Number();
        else if (option == "row")
            portrait.Row = words.Whole();
        else if (option == "in")
            portrait.Tones = canvas.Tones(words.Text());
        else if (option == "wear") {
            std::istringstream list(words.Text());
            for (std::string piece; std::getline(list, piece, ',');)
                portrait.Worn.push_back(piece);
        } else
            throw std::runtime_error("a figure has no option \"" + option + "\"");
    }
    portrait.Draw(canvas.Painted, canvas.OriginX + x, canvas.OriginY + y, canvas.Palette);
}

// Arguments: centre, radii, ramp
void Leaves(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const float x = words.Number(), y = words.Number(), rx = words.Number(), ry = words.Number();
    Scenery::Leaves(brush, canvas.Chance, x, y, rx, ry, canvas.Tones(words.Text()));
}

// Arguments: place, size, size of a stone, bond, strength
void Masonry(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const Scenery::Area area = words.Area();
    const int width = words.Whole(), height = words.Whole(), bond = words.Whole();
    Scenery::Masonry(brush, canvas.Chance, area, width, height, bond, words.Number(0.25f));
}

// Arguments: place, size, strength, ripples
void Reflect(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const Scenery::Area area = words.Area();
    const float strength = words.Number();
    Scenery::Reflection(brush, brush, area, strength, words.Number(0));
}

// Arguments: nearest corner, length to the left and to the right, height, ramp, share of lit windows, their colour
void House(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    Scenery::Block block{
        words.Whole(), words.Whole(), words.Whole() & ~1, words.Whole() & ~1, words.Whole(), canvas.Tones(words.Text()), {}, 0};
    block.Lit = words.Number(-1);
    block.Lamp = canvas.One(words.More() ? words.Text() : "room6");
    Scenery::House(brush, canvas.Chance, block);
}

// Arguments: place of the thing's left foot, width
void Footprint(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const int x = words.Whole(), y = words.Whole();
    Scenery::Footprint(brush, canvas.One("plum1"), x, y, words.Whole());
}

// Draws a picture as often as it fits side by side, every other one turned round. Arguments: its name, place, size
void Shelf(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const Picture& goods = canvas.Find(words.Text());
    const auto [x, y, width, height] = words.Area();
    const int count = std::max(1, width / goods.Width), step = width / count;
    for (int i = 0; i < count; ++i)
        for (int row = 0; row < goods.Height; ++row)
            for (int column = 0; column < goods.Width; ++column)
                brush.Lay(x + i * step + (step - goods.Width) / 2 + column, y + height - goods.Height + row,
                    goods.Get(i % 2 ? goods.Width - 1 - column : column, row));
}

// A fence of old boards. Arguments: place, size, ramp of the wood
void Planks(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const auto [x, y, width, height] = words.Area();
    const Ramp wood = canvas.Tones(words.Text(), 3);
    const Pixel bleached = canvas.One("ochre3"), gap = canvas.One("iron1"), sky = canvas.One("dusk10");
    Dice& dice = canvas.Chance;
    brush.Fall(x, y, width, height, {wood[1], wood[1], wood[0]});
    for (int board = x; board < x + width; board += 6) {
        const int jag = dice.Roll(0, 3), top = y - jag, length = height + jag;
        const Pixel old = dice.Chance(0.5f) ? bleached : wood[2], face = Mix(wood[1], old, dice.Roll(0, 6) * 0.1f);
        brush.Fall(board, top, 5, length, {face, face, wood[1]});
        brush.Rect(board + dice.Roll(2, 3), y + dice.Roll(8, 18), 1, dice.Roll(3, 9), wood[0]); // a crack
        brush.Rect(board, top, 1, length, Mix(wood[1], wood[2], 0.6f));
        brush.Rect(board + 5, y, 1, height, gap);
        brush.Rect(board, top, 4, 1, Mix(wood[2], sky, 0.6f));
        if (dice.Chance(0.3f))
            brush.Dot(board + 2, y + 5, wood[2]);
    }
}

// A plant in a pot. Arguments: place, ramp
void Sprigs(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const int x = words.Whole(), y = words.Whole();
    const Ramp leaf = canvas.Tones(words.Text(), 3);
    for (int i = 0; i < 26; ++i) {
        const int aside = canvas.Chance.Roll(-6, 6), up = canvas.Chance.Roll(0, 12);
        brush.Rect(x + aside * (14 - up) / 14, y - up, 2, 2, leaf[aside + up > 4 ? 1 : canvas.Chance.Roll(0, 1)]);
        if (i % 5 == 0)
            brush.Dot(x - 1 + aside / 2, y - up, leaf[2]);
    }
}

// Arguments: place, width, depth, colour of the water, colour of the foam
void Waves(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const auto [x, y, width, depth] = words.Area();
    const Pixel water = canvas.One(words.Text()), foam = canvas.One(words.Text());
    for (int column = x; column < x + width; ++column) {
        const int crest = int(3 * std::sin(column * 0.11f) + 2 * std::sin(column * 0.05f));
        brush.Rect(column, y + crest, 1, depth - crest, water);
        brush.Dot(column, y + crest, foam);
    }
}

// A lamp's light in the evening haze. Arguments: place of the lamp, how far down it shines, colour
void Beam(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const int x = words.Whole(), y = words.Whole(), length = words.Whole();
    const Pixel colour = canvas.One(words.Text());
    for (int row = 0; row < length; ++row) {
        const float half = 4 + (row + 4) * 0.36f;
        for (int column = int(-half); column <= half; ++column) {
            const float side = 1 - std::abs(column) / half, fall = 1 - (row + 4) / (length + 52.f);
            const float share = std::floor(side * fall * 4 + brush.Grain(x + column, y + row)) / 4 * 0.17f;
            if (share > 0)
                brush.Lay(x + column, y + row, Faded(colour, share));
        }
    }
}

}

const Shapes& Scenes()
{
    static const Shapes shapes = {
        {"use", Use},
        {"figure", Portray},
        {"leaves", Leaves},
        {"joints", Masonry},
        {"reflect", Reflect},
        {"house", House},
        {"footprint", Footprint},
        {"shelf", Shelf},
        {"planks", Planks},
        {"sprigs", Sprigs},
        {"waves", Waves},
        {"beam", Beam},
    };
    return shapes;
}

}
