#pragma once
#include "Core/Numbers.h"

struct Vec2 {
    float x = 0, y = 0;

    bool operator==(const Vec2&) const = default;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    Vec2& operator*=(float f) { return *this = *this * f; }

    float SqrLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SqrLength()); }
    Vec2 Normalized() const // zero stays zero
    {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vec2{};
    }
};
inline Vec2 operator*(float f, Vec2 v)
{
    return v * f;
}
inline float Dot(Vec2 a, Vec2 b)
{
    return a.x * b.x + a.y * b.y;
}
inline float Distance(Vec2 a, Vec2 b)
{
    return (a - b).Length();
}

// Positions have a z that code may set and read. It never decides what is drawn in front.
struct Vec3 {
    float x = 0, y = 0, z = 0;

    Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0)
        : x(x)
        , y(y)
        , z(z)
    {
    }
    constexpr Vec3(Vec2 v, float z = 0)
        : x(v.x)
        , y(v.y)
        , z(z)
    {
    }

    explicit operator Vec2() const { return {x, y}; }
    Vec2 XY() const { return {x, y}; }
    bool operator==(const Vec3&) const = default;
    Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vec3 operator-() const { return {-x, -y, -z}; }
    Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    Vec3& operator-=(Vec3 o) { return *this = *this - o; }

    float SqrLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SqrLength()); }
};

// x and y of the lower left corner, then the size.
struct Rect {
    float x = 0, y = 0, w = 0, h = 0;

    bool operator==(const Rect&) const = default;
    Vec2 Min() const { return {x, y}; }
    Vec2 Max() const { return {x + w, y + h}; }
    Vec2 Center() const { return {x + w / 2, y + h / 2}; }
    Vec2 Size() const { return {w, h}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
};

// A box by its centre and half sizes.
struct Bounds {
    Vec3 Center;
    Vec3 Extents;

    bool operator==(const Bounds&) const = default;
    Vec3 Min() const { return Center - Extents; }
    Vec3 Max() const { return Center + Extents; }
    Vec3 Size() const { return Extents * 2; }
    static Bounds FromMinMax(Vec3 min, Vec3 max) { return {(min + max) * 0.5f, (max - min) * 0.5f}; }
    void Encapsulate(const Bounds& other);
};

inline void Bounds::Encapsulate(const Bounds& o)
{
    const Vec3 a = Min(), b = Max(), c = o.Min(), d = o.Max();
    *this = FromMinMax({std::fmin(a.x, c.x), std::fmin(a.y, c.y), std::fmin(a.z, c.z)},
        {std::fmax(b.x, d.x), std::fmax(b.y, d.y), std::fmax(b.z, d.z)});
}

// Position, rotation about z, scale and shear in the plane: what a transform does to the points below it.
struct Matrix2D {
    float a = 1, b = 0, c = 0, d = 1; // x' = a x + c y + tx, y' = b x + d y + ty
    float tx = 0, ty = 0;

    Vec2 Point(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    Vec2 Direction(Vec2 p) const { return {a * p.x + c * p.y, b * p.x + d * p.y}; }
    Matrix2D operator*(const Matrix2D& o) const // o first, then this
    {
        return {a * o.a + c * o.b, b * o.a + d * o.b, a * o.c + c * o.d, b * o.c + d * o.d, a * o.tx + c * o.ty + tx,
            b * o.tx + d * o.ty + ty};
    }
    // A matrix that flattens everything to a line has no inverse. The result then moves all points to 0.
    Matrix2D Inverse() const
    {
        const float determinant = a * d - b * c;
        if (determinant == 0)
            return {0, 0, 0, 0, 0, 0};
        const float f = 1 / determinant;
        return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
    }
    static Matrix2D From(Vec2 position, float degrees, Vec2 scale)
    {
        if (degrees == 0)
            return {scale.x, 0, 0, scale.y, position.x, position.y};
        const float angle = degrees * 0.017453292519943295f, sine = std::sin(angle), cosine = std::cos(angle);
        return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
    }
};
