#pragma once
#include <algorithm>
#include <cmath>

// The little geometry that figures need. x points ahead of the figure, y up, z towards the viewer; one unit is one pixel.
namespace Figure {

constexpr float Degrees = 3.14159265f / 180;

struct Vec {
    float x = 0, y = 0, z = 0;

    Vec operator+(Vec o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec operator-(Vec o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec operator*(float f) const { return {x * f, y * f, z * f}; }
    Vec operator*(Vec o) const { return {x * o.x, y * o.y, z * o.z}; }
    Vec operator/(Vec o) const { return {x / o.x, y / o.y, z / o.z}; }
};

inline float Dot(Vec a, Vec b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline Vec Cross(Vec a, Vec b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Length(Vec v)
{
    return std::sqrt(Dot(v, v));
}
inline Vec Unit(Vec v)
{
    const float length = Length(v);
    return length > 1e-6f ? v * (1 / length) : Vec{0, 1, 0};
}
inline Vec Mix(Vec a, Vec b, float t)
{
    return a + (b - a) * t;
}
inline float Mix(float a, float b, float t)
{
    return a + (b - a) * t;
}

// Turns v counterclockwise in the plane of the picture.
inline Vec Turned(Vec v, float degrees)
{
    const float c = std::cos(degrees * Degrees), s = std::sin(degrees * Degrees);
    return {v.x * c - v.y * s, v.x * s + v.y * c, v.z};
}

// Three axes at right angles: how a part of the body is turned.
struct Axes {
    Vec X{1, 0, 0}, Y{0, 1, 0}, Z{0, 0, 1};

    Vec Out(Vec v) const { return X * v.x + Y * v.y + Z * v.z; }
    Vec In(Vec v) const { return {Dot(v, X), Dot(v, Y), Dot(v, Z)}; }
    Axes Turn(float degrees) const { return {Turned(X, degrees), Turned(Y, degrees), Turned(Z, degrees)}; }

    // Y along the given line, X as near to the hint as it can be.
    static Axes Along(Vec line, Vec hint)
    {
        Axes axes;
        axes.Y = Unit(line);
        Vec x = hint - axes.Y * Dot(hint, axes.Y);
        if (Length(x) < 0.05f)
            x = Cross(axes.Y, {0, 0, 1});
        axes.X = Unit(x);
        axes.Z = Cross(axes.X, axes.Y);
        return axes;
    }
};

}
