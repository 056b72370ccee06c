#include "Shapes.h"

#include <algorithm>
#include <cmath>

using namespace Forge;

namespace PixelMaps {

void Wipe(Canvas& canvas, Words& words); // Wipes.cpp

namespace {

// Argument: colour
void Surround(Canvas& canvas, Words& words)
{
    Outline(canvas.Painted, canvas.One(words.Text()));
}

// Arguments: x and y towards the light, colour
void Rim(Canvas& canvas, Words& words)
{
    const int x = words.Whole(), y = words.Whole();
    Scenery::Rim(canvas.Painted, x, y, canvas.One(words.Text()));
}

// Argument: how opaque the picture stays, from 0 to 1
void Fade(Canvas& canvas, Words& words)
{
    Picture& picture = canvas.Painted;
    const float alpha = std::clamp(words.Number(), 0.f, 1.f);
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x)
            picture.Set(x, y, Faded(picture.Get(x, y), alpha));
}

// Removes pixels, as smoke does when it dissolves. Argument: their share
void Thin(Canvas& canvas, Words& words)
{
    Picture& picture = canvas.Painted;
    const float share = words.Number();
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x)
            if (DitherAt(x, y) < share)
                picture.Set(x, y, {});
}

// Repeats the left half on the right, mirrored
void Mirror(Canvas& canvas, Words&)
{
    Picture& picture = canvas.Painted;
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width / 2; ++x)
            picture.Set(picture.Width - 1 - x, y, picture.Get(x, y));
}

// Shears the picture. Arguments: how far to the right for each row above the middle, and up for each column right of it
void Lean(Canvas& canvas, Words& words)
{
    Picture& picture = canvas.Painted;
    const float ahead = words.Number(), up = words.Number(0);
    const Picture upright = picture;
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            const int row = y + int(std::floor((x - picture.Width / 2) * up));
            picture.Set(x, y, upright.Get(x + int(std::floor((row - picture.Height / 2) * ahead)), row));
        }
}

// Turns the picture into tubes of light: bright lines get a white core and a glow, dark planes a faint colour. Pixels that are
// half clear already keep their colour. Argument: a ramp of five tones
void Neon(Canvas& canvas, Words& words)
{
    Picture& picture = canvas.Painted;
    constexpr int Reach = 4;
    const Ramp tones = canvas.Tones(words.Text());
    const Picture drawn = picture;
    const auto isLit
        = [&](int x, int y) { return std::ranges::find(tones.begin() + 2, tones.end(), drawn.Get(x, y)) != tones.end(); };
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            const Pixel pixel = drawn.Get(x, y);
            float away = Reach + 1;
            for (int dy = -Reach; dy <= Reach; ++dy)
                for (int dx = -Reach; dx <= Reach; ++dx)
                    if (isLit(x + dx, y + dy))
                        away = std::min(away, std::hypot(float(dx), float(dy)));
            if (away == 0)
                picture.Set(x, y, tones.at(pixel == tones[2] ? 3 : 4));
            else if (away <= 1)
                picture.Set(x, y, tones[2]);
            else if (pixel.a == 255)
                picture.Set(x, y, Faded(tones[1], away < 2.3f ? 0.85f : 0.42f));
            else if (away <= Reach)
                picture.Set(x, y, Over(Faded(tones[away < 2.3f ? 2 : 1], away < 2.3f ? 0.5f : 0.3f), pixel));
        }
}

}

const Shapes& Changes()
{
    static const Shapes shapes = {
        {"outline", Surround},
        {"rim", Rim},
        {"fade", Fade},
        {"thin", Thin},
        {"mirror", Mirror},
        {"lean", Lean},
        {"neon", Neon},
        {"wipe", Wipe},
    };
    return shapes;
}

}
