#include "Figure/FigurePortrait.h"
#include "Shapes.h"

#include <cmath>
#include <sstream>

using namespace Forge;

namespace PixelMaps {

namespace {

// Another picture: name, place, "flip"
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

// Figure, frame, place, then options by name. A variant may put other words in the place of any.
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

// Centre, radii, ramp
void Leaves(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const float x = words.Number(), y = words.Number(), rx = words.Number(), ry = words.Number();
    Scenery::Leaves(brush, canvas.Chance, x, y, rx, ry, canvas.Tones(words.Text()));
}

// Place, size, size of a stone, bond, strength
void Masonry(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const Scenery::Area area = words.Area();
    const int width = words.Whole(), height = words.Whole(), bond = words.Whole();
    Scenery::Masonry(brush, canvas.Chance, area, width, height, bond, words.Number(0.25f));
}

// Place, size, strength, ripples
void Reflect(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const Scenery::Area area = words.Area();
    const float strength = words.Number();
    Scenery::Reflection(brush, brush, area, strength, words.Number(0));
}

// Nearest corner, length to the left and to the right, height, ramp, share of lit windows, their colour
void House(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    Scenery::Block block{
        words.Whole(), words.Whole(), words.Whole() & ~1, words.Whole() & ~1, words.Whole(), canvas.Tones(words.Text()), {}, 0};
    block.Lit = words.Number(-1);
    block.Lamp = canvas.One(words.More() ? words.Text() : "room6");
    Scenery::House(brush, canvas.Chance, block);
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
    };
    return shapes;
}

}
