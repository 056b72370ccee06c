/*
 * Draws into a Picture pixel by pixel and joins tones either by mixing them or by ordered
 * dithering. The free functions work out colours and thresholds; the drawing methods walk over a
 * rectangle of pixels and hand their choice to Dot, which adds the origin and lets Picture drop
 * what lies outside. Light, Tint and Glow read the old pixel first, so what they change must be
 * painted before them. The dither threshold depends on the place in the larger painting, so pieces
 * drawn separately fit together.
 */
#include "Brush.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace Forge {

namespace {

// Clamps before it adds the half for rounding: 255 becomes 255.5, which the cast cuts back to 255
// instead of wrapping to 0.
uint8_t Channel(float value)
{
    return uint8_t(std::clamp(value, 0.f, 255.f) + 0.5f);
}

// Returns 1 at the centre of an ellipse, falling evenly to 0 at its rim and staying 0 beyond. With
// radii 4 and 2, the point (2, 0) gives 0.5.
float Nearness(float x, float y, float radiusX, float radiusY)
{
    return std::max(0.f, 1 - std::sqrt(x * x / (radiusX * radiusX) + y * y / (radiusY * radiusY)));
}

}

// Each shift and xor can be undone, so a state other than zero never turns into zero. The lowest
// three bits are dropped, which leaves results below 2^29.
uint32_t Dice::Next()
{
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return state >> 3;
}

// Share 0 gives a and share 1 gives b, alpha included. The difference is an int, so blending down
// to a smaller value works too.
Pixel Mix(Pixel a, Pixel b, float share)
{
    const auto blend = [share](uint8_t from, uint8_t to) { return Channel(from + (to - from) * share); };
    return {blend(a.r, b.r), blend(a.g, b.g), blend(a.b, b.b), blend(a.a, b.a)};
}

Pixel Faded(Pixel pixel, float alpha)
{
    pixel.a = Channel(pixel.a * alpha);
    return pixel;
}

// The colours are mixed as opaque ones, weighted by the upper pixel's part of the joint alpha. Two
// alphas of 128 give top 0.502 and sum 0.752, so the upper colour gets a share of 0.668 and the
// result an alpha of 192.
Pixel Over(Pixel lower, Pixel upper)
{
    const float top = upper.a / 255.f;
    const float sum = top + lower.a / 255.f * (1 - top);
    // Two clear pixels stay clear; this also keeps the division below from dividing by zero.
    if (sum <= 0)
        return {};
    const Pixel mixed = Mix({lower.r, lower.g, lower.b, 255}, {upper.r, upper.g, upper.b, 255}, top / sum);
    return {mixed.r, mixed.g, mixed.b, Channel(sum * 255)};
}

// Thresholds run from 1/32 to 31/32, so share 0 turns no pixel on and share 1 turns on all. The
// mask also works for negative coordinates: -1 & 3 is 3, which continues the pattern.
float DitherAt(int x, int y)
{
    static const int order[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    return (order[y & 3][x & 3] + 0.5f) / 16;
}

void Brush::Rect(int x, int y, int width, int height, Pixel colour)
{
    for (int row = y; row < y + height; ++row)
        for (int column = x; column < x + width; ++column)
            Dot(column, row, colour);
}

void Brush::Frame(int x, int y, int width, int height, Pixel colour)
{
    Rect(x, y, width, 1, colour);
    Rect(x, y + height - 1, width, 1, colour);
    Rect(x, y, 1, height, colour);
    Rect(x + width - 1, y, 1, height, colour);
}

void Brush::Line(int x1, int y1, int x2, int y2, Pixel colour)
{
    // One step for each pixel of the longer axis leaves no gaps. The minimum of 1 lets a line of a
    // single point pass without a division by zero.
    const int steps = std::max({std::abs(x2 - x1), std::abs(y2 - y1), 1});
    for (int i = 0; i <= steps; ++i)
        Dot(int(std::lround(placeX + x1 + float(x2 - x1) * i / steps)) - placeX,
            int(std::lround(placeY + y1 + float(y2 - y1) * i / steps)) - placeY, colour);
}

void Brush::Disc(float centreX, float centreY, float radiusX, float radiusY, Pixel colour)
{
    // Starts one pixel early because the cast cuts towards zero; Nearness then decides which
    // pixels belong, leaving out those exactly on the rim.
    for (int y = int(centreY - radiusY) - 1; y <= centreY + radiusY + 1; ++y)
        for (int x = int(centreX - radiusX) - 1; x <= centreX + radiusX + 1; ++x)
            if (Nearness(x - centreX, y - centreY, radiusX, radiusY) > 0)
                Dot(x, y, colour);
}

void Brush::Ring(float centreX, float centreY, float radius, float thickness, Pixel colour)
{
    for (int y = int(centreY - radius) - 1; y <= centreY + radius + 1; ++y)
        for (int x = int(centreX - radius) - 1; x <= centreX + radius + 1; ++x) {
            const float distance = std::hypot(x - centreX, y - centreY);
            if (distance < radius && distance >= radius - thickness)
                Dot(x, y, colour);
        }
}

// The threshold is added before rounding down, so it decides between two neighbouring steps. Share
// 0.5 with 9 steps gives 4.5: thresholds below 0.5 yield 4/9, the others 5/9.
float Brush::Stepped(float share, int x, int y, int steps) const
{
    return std::min(1.f, std::floor(share * steps + Grain(x, y)) / steps);
}

void Brush::Dither(int x, int y, int width, int height, Pixel colour, float share)
{
    for (int row = y; row < y + height; ++row)
        for (int column = x; column < x + width; ++column)
            if (Grain(column, row) < share)
                Dot(column, row, colour);
}

void Brush::Fall(int x, int y, int width, int height, const Ramp& colours, float seam)
{
    for (int row = 0; row < height; ++row) {
        // The place in the ramp runs from 0 in the first row to the last index in the last row.
        const float place = height > 1 ? float(row) / (height - 1) * (colours.size() - 1) : 0;
        const size_t index = std::min(size_t(place), colours.size() - 1);
        const size_t next = std::min(index + 1, colours.size() - 1);
        // Centres the seam halfway between two tones. With seam 0.6, the next tone starts to
        // appear 0.2 past the index and has taken over at 0.8. The lower limit of 0.01 keeps seam
        // 0 from dividing by zero.
        const float share = std::clamp((place - index - 0.5f) / std::max(seam, 0.01f) + 0.5f, 0.f, 1.f);
        for (int column = 0; column < width; ++column)
            Dot(x + column, y + row, Grain(x + column, y + row) < share ? colours[next] : colours[index]);
    }
}

void Brush::Light(float centreX, float centreY, float radiusX, float radiusY, Pixel colour, float strength, int steps)
{
    for (int y = int(centreY - radiusY); y <= centreY + radiusY; ++y)
        for (int x = int(centreX - radiusX); x <= centreX + radiusX; ++x) {
            const Pixel old = Get(x, y);
            if (!old.a)
                continue;
            const float near = Nearness(x - centreX, y - centreY, radiusX, radiusY);
            const float share = strength * Stepped(near, x, y, steps);
            if (share <= 0)
                continue;
            const float brightness = (old.r * 0.35f + old.g * 0.5f + old.b * 0.15f) / 255;
            // Middle tones gain the most: at full share the gain is 0.12 for brightness 0, about
            // 0.57 for 0.5 and 0.46 for 1.
            const float gain
                = share * (0.12f + 1.1f * brightness) * (1 - 0.62f * brightness * brightness); // bright details stay visible
            Dot(x, y,
                {Channel(old.r + colour.r * gain), Channel(old.g + colour.g * gain), Channel(old.b + colour.b * gain), old.a});
        }
}

void Brush::Tint(int x, int y, int width, int height, Pixel colour, float top, float bottom)
{
    for (int row = 0; row < height; ++row)
        for (int column = x; column < x + width; ++column) {
            // Clear pixels are skipped and the old alpha goes into both sides of the mix, so the
            // silhouette stays as it is.
            const Pixel old = Get(column, y + row);
            if (old.a)
                Dot(column, y + row,
                    Mix(old, {colour.r, colour.g, colour.b, old.a}, top + (bottom - top) * row / std::max(1, height - 1)));
        }
}

void Brush::Glow(float centreX, float centreY, float radiusX, float radiusY, Pixel colour, float alpha, int steps)
{
    for (int y = int(centreY - radiusY); y <= centreY + radiusY; ++y)
        for (int x = int(centreX - radiusX); x <= centreX + radiusX; ++x) {
            const float share = alpha * Stepped(Nearness(x - centreX, y - centreY, radiusX, radiusY), x, y, steps);
            if (share > 0)
                Dot(x, y, Over(Get(x, y), Faded(colour, share)));
        }
}

void Blend(Picture& lower, const Picture& upper, int x, int y)
{
    for (int row = 0; row < upper.Height; ++row)
        for (int column = 0; column < upper.Width; ++column)
            if (const Pixel pixel = upper.Get(column, row); pixel.a)
                lower.Set(x + column, y + row, Over(lower.Get(x + column, y + row), pixel));
}

void Outline(Picture& picture, Pixel colour, bool corners)
{
    // Tests a copy, since outline pixels set during the loop would otherwise count as solid and
    // the line would spread.
    const Picture before = picture;
    const auto solid = [&](int x, int y) { return before.Get(x, y).a > 127; };
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            // Half clear edge pixels keep their colour; only fully clear ones can become outline.
            if (before.Get(x, y).a)
                continue;
            bool touches = solid(x - 1, y) || solid(x + 1, y) || solid(x, y - 1) || solid(x, y + 1);
            if (corners)
                touches = touches || solid(x - 1, y - 1) || solid(x + 1, y - 1) || solid(x - 1, y + 1) || solid(x + 1, y + 1);
            if (touches)
                picture.Set(x, y, colour);
        }
}

}
