#pragma once
#include "Picture.h"

#include <initializer_list>

namespace Forge {

// Tones of one material, from dark to light.
using Ramp = std::vector<Pixel>;

// Random numbers that are the same on every machine, so that a picture is the same in every build.
class Dice {
public:
    explicit Dice(uint32_t seed)
        : state(seed * 2654435761u + 97)
    {
    }
    // Returns a number from low to high, both included.
    int Roll(int low, int high) { return high <= low ? low : low + int(Next() % uint32_t(high - low + 1)); }
    bool Chance(float share) { return float(Next() % 10000) < share * 10000; }
    template <class T> const T& Pick(const std::vector<T>& from) { return from[Next() % from.size()]; }

private:
    uint32_t Next();
    uint32_t state;
};

Pixel Mix(Pixel a, Pixel b, float share);
Pixel Faded(Pixel pixel, float alpha);
Pixel Over(Pixel lower, Pixel upper); // the upper pixel laid over the lower one by its alpha

// The threshold, 0 to 1, at which the ordered dither turns this pixel on.
float DitherAt(int x, int y);

// Draws on a picture. The origin can be moved, so that parts are drawn in coordinates of their own.
class Brush {
public:
    // placeX and placeY are the picture's place in a larger painting. Dithering and rounding follow it, so that no seams show.
    explicit Brush(Picture& picture, int originX = 0, int originY = 0, int placeX = 0, int placeY = 0)
        : picture(picture)
        , originX(originX)
        , originY(originY)
        , placeX(placeX)
        , placeY(placeY)
    {
    }

    float Grain(int x, int y) const { return DitherAt(x + placeX, y + placeY); }
    int Column(float x) const { return int(x + placeX) - placeX; }
    int Row(float y) const { return int(y + placeY) - placeY; }
    Pixel Get(int x, int y) const { return picture.Get(x + originX, y + originY); }
    void Dot(int x, int y, Pixel colour) { picture.Set(x + originX, y + originY, colour); }
    void Lay(int x, int y, Pixel colour) { Dot(x, y, Over(Get(x, y), colour)); } // mixes half clear colours with the old ones
    void Rect(int x, int y, int width, int height, Pixel colour);
    void Frame(int x, int y, int width, int height, Pixel colour);
    void Line(int x1, int y1, int x2, int y2, Pixel colour);
    void Disc(float centreX, float centreY, float radiusX, float radiusY, Pixel colour);
    void Ring(float centreX, float centreY, float radius, float thickness, Pixel colour);

    // Covers this share of the pixels, evenly spread.
    void Dither(int x, int y, int width, int height, Pixel colour, float share);
    // Fills a rectangle, from the first colour at the top to the last at the bottom; neighbouring tones meet in a dithered seam.
    // seam 0: hard bands, 1: dithered all the way.
    void Fall(int x, int y, int width, int height, const Ramp& colours, float seam = 0.6f);

    // Lamp light on what is already painted: dark pixels stay darker than light ones, so the drawing shows through.
    void Light(float centreX, float centreY, float radiusX, float radiusY, Pixel colour, float strength, int steps = 9);
    // Mixes the colour into everything in the rectangle, from one share at the top to another at the bottom.
    void Tint(int x, int y, int width, int height, Pixel colour, float top, float bottom);
    // A glow that is laid over other pictures: it also colours clear pixels, and its alpha falls in steps.
    void Glow(float centreX, float centreY, float radiusX, float radiusY, Pixel colour, float alpha, int steps = 6);

private:
    // Rounds the share to a number of steps; the seams between the steps are dithered.
    float Stepped(float share, int x, int y, int steps) const;

    Picture& picture;
    int originX, originY, placeX, placeY;
};

// Lays one picture over another. The lower one shows through half clear pixels.
void Blend(Picture& lower, const Picture& upper, int x = 0, int y = 0);

// Draws a line of the colour around the silhouette; with corners, it also fills pixels that touch the silhouette only diagonally.
void Outline(Picture& picture, Pixel colour, bool corners = false);

}
