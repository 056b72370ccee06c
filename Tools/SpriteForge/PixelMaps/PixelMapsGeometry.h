#pragma once
#include <algorithm>
#include <cmath>

// Places in a picture: x to the right, y down, angles clockwise from the right.
namespace PixelMaps {

constexpr float Degrees = 3.14159265f / 180;
constexpr float FullTurn = 360 * Degrees;

struct Point {
    float X = 0, Y = 0;
};

inline float Distance(Point a, Point b)
{
    return std::hypot(a.X - b.X, a.Y - b.Y);
}

inline Point Toward(Point from, float angle, float distance)
{
    return {from.X + std::cos(angle) * distance, from.Y + std::sin(angle) * distance};
}

// `along` tells how far between the segment's ends the nearest point lies, from 0 to 1.
inline float DistanceToSegment(float x, float y, Point from, Point to, float& along)
{
    const float dx = to.X - from.X, dy = to.Y - from.Y, square = dx * dx + dy * dy;
    along = square > 0 ? std::clamp(((x - from.X) * dx + (y - from.Y) * dy) / square, 0.f, 1.f) : 0;
    return std::hypot(x - from.X - along * dx, y - from.Y - along * dy);
}

}
