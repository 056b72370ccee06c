#include "Lettering.h"
#include "Shapes.h"

using namespace Forge;

namespace PixelMaps {

namespace {

// Arguments: place, size, colour
void Frame(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const int x = words.Whole(), y = words.Whole(), w = words.Whole(), h = words.Whole();
    brush.Frame(x, y, w, h, canvas.One(words.Text()));
}

// Arguments: from, to, colour
void Stroke(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const int x1 = words.Whole(), y1 = words.Whole(), x2 = words.Whole(), y2 = words.Whole();
    brush.Line(x1, y1, x2, y2, canvas.One(words.Text()));
}

// Arguments: colour, places
void Dots(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const Pixel colour = canvas.One(words.Text());
    while (words.More()) {
        const std::string place = words.Text();
        brush.Dot(std::stoi(place), std::stoi(place.substr(place.find(',') + 1)), colour);
    }
}

// Arguments: place (an x of -1 centres the text), letters, colour, text, spacing
void Text(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    int x = words.Whole(), y = words.Whole();
    const Lettering letters = words.Text() == "small" ? Lettering::Small : Lettering::Sign;
    const Pixel colour = canvas.One(words.Text());
    const std::string text = words.Text();
    const int spacing = int(words.Number(1));
    if (x == -1)
        x = (canvas.Extent.Width - TextWidth(text, letters, spacing)) / 2;
    if (canvas.IsEdged)
        for (auto [dx, dy] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {1, 1}})
            DrawText(brush, x + dx, y + dy, text, letters, canvas.Palette.At("outline"), spacing);
    DrawText(brush, x, y, text, letters, colour, spacing);
}

// Arguments: place, letters, colour, text, distance from one letter down to the next
void Column(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    int x = words.Whole(), y = words.Whole();
    const Lettering letters = words.Text() == "small" ? Lettering::Small : Lettering::Sign;
    const Pixel colour = canvas.One(words.Text());
    const std::string text = words.Text();
    for (int i = 0, step = words.Whole(); i < int(text.size()); ++i)
        DrawText(brush, x, y + i * step, text.substr(size_t(i), 1), letters, colour);
}

// Arguments: place, size, colours from the top. With "~" only on what is drawn already
void Fall(Canvas& canvas, Words& words)
{
    const int x = words.Whole(), y = words.Whole(), w = words.Whole(), h = words.Whole();
    Ramp colours;
    while (words.More())
        colours.push_back(canvas.One(words.Text()));
    Picture patch(canvas.Painted.Width, canvas.Painted.Height);
    canvas.PencilFor(patch).Fall(x, y, w, h, colours);
    for (int row = 0; row < canvas.Painted.Height; ++row)
        for (int column = 0; column < canvas.Painted.Width; ++column)
            if (patch.Get(column, row).a && canvas.Takes(column, row))
                canvas.Painted.Set(column, row, patch.Get(column, row));
}

// Arguments: centre, radii, colour, strength, steps
void Light(Canvas& canvas, Words& words, bool isGlow)
{
    Brush brush = canvas.Pencil();
    const float x = words.Number(), y = words.Number(), rx = words.Number(), ry = words.Number();
    const Pixel colour = canvas.One(words.Text());
    const float strength = words.Number();
    const int steps = int(words.Number(4));
    if (rx > 0.5f && ry > 0.5f) {
        if (isGlow)
            brush.Glow(x - 0.5f, y - 0.5f, rx, ry, colour, strength, steps);
        else
            brush.Light(x - 0.5f, y - 0.5f, rx, ry, colour, strength, steps);
    }
}

// Arguments: place, size, colour, the share of the pixels that it covers, evenly spread
void Dither(Canvas& canvas, Words& words)
{
    const auto [x, y, width, height] = words.Area();
    const Pixel colour = canvas.One(words.Text());
    canvas.Pencil().Dither(x, y, width, height, colour, words.Number(0.5f));
}

// Arguments: from, length, how deep the rope's middle hangs, colour
void Rope(Canvas& canvas, Words& words)
{
    Brush brush = canvas.Pencil();
    const int x = words.Whole(), y = words.Whole(), length = words.Whole(), depth = words.Whole();
    const Pixel colour = canvas.One(words.Text());
    for (int column = 0; column < length; ++column)
        brush.Dot(x + column, y + int(std::lround(depth * std::sin(column * 3.14159 / length))), colour);
}

// Argument: the place whose colour is called "dipped" from here on
void Dip(Canvas& canvas, Words& words)
{
    const int x = words.Whole(), y = words.Whole();
    canvas.Dipped = canvas.Pencil().Get(x, y);
}

// Arguments: place, size, colour, its share at the top and at the bottom
void Tint(Canvas& canvas, Words& words)
{
    const auto [x, y, width, height] = words.Area();
    const Pixel colour = canvas.One(words.Text());
    const float top = words.Number();
    canvas.Pencil().Tint(x, y, width, height, colour, top, words.Number(top));
}

}

const Shapes& Marks()
{
    static const Shapes shapes = {
        {"frame", Frame},
        {"line", Stroke},
        {"dot", Dots},
        {"text", Text},
        {"column", Column},
        {"fall", Fall},
        {"tint", Tint},
        {"dither", Dither},
        {"rope", Rope},
        {"dip", Dip},
        {"glow", [](Canvas& canvas, Words& words) { Light(canvas, words, true); }},
        {"light", [](Canvas& canvas, Words& words) { Light(canvas, words, false); }},
    };
    return shapes;
}

}
