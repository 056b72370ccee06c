#pragma once
#include "Core/Vec.h"

class Camera;

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    bool operator==(const Vec4&) const = default;
};

// Angles in degrees, counter-clockwise from the right.
Vec2 Rotate(Vec2 v, float degrees);
Vec2 RotatePointAroundPivot(Vec2 point, Vec2 pivot, float degrees);
float DirectionToAngle(Vec2 v);            // 0 to below 360
float DegreesToVec3(Vec3 start, Vec3 end); // -180 to 180
bool IsInFieldOfViewVec2(Vec2 start, Vec2 end, Vec2 lookDirection, float fieldOfView);
bool IsInFieldOfViewVec3(Vec3 start, Vec3 end, Vec2 lookDirection, float fieldOfView);
// Returns the control point of a bent way from a to b: the middle, moved by the offset, a share of the way's length. With a
// rotation of 90 degrees it is moved to the left.
Vec2 MidPointRandOffset(Vec2 a, Vec2 b, float offset, float rotation);

inline Vec2 Flip(Vec2 v)
{
    return -v;
}
inline Vec2 FlipX(Vec2 v)
{
    return {-v.x, v.y};
}
inline Vec2 FlipY(Vec2 v)
{
    return {v.x, -v.y};
}
inline Vec3 FlipX(Vec3 v)
{
    return {-v.x, v.y, v.z};
}
Vec2 RandomFlipX(Vec2 v);
Vec2 RandomFlipY(Vec2 v);
Vec2 RandomFlipXY(Vec2 v);
inline Vec2 FlipPointHorizontally(Vec2 point, Vec2 pivot)
{
    return {2 * pivot.x - point.x, point.y};
}
inline Vec3 FlipPointHorizontally(Vec3 point, Vec3 pivot)
{
    return {2 * pivot.x - point.x, point.y, point.z};
}
inline Vec2 FlipPointVertically(Vec2 point, Vec2 pivot)
{
    return {point.x, 2 * pivot.y - point.y};
}
inline Vec3 FlipPointVertically(Vec3 point, Vec3 pivot)
{
    return {point.x, 2 * pivot.y - point.y, point.z};
}

// Random numbers. The first one is for x, the next for y.
float Random2(Vec2 ends);
Vec2 Randomize(Vec2 v); // each coordinate becomes a random number between minus and plus its value
Vec2 RandomizeX(Vec2 v);
Vec2 RandomizeY(Vec2 v);
Vec2 RandomXOffset(Vec2 v, float offset);
Vec2 RandomYOffset(Vec2 v, float offset);
Vec2 RandomXYOffset(Vec2 v, float x, float y);
Vec3 RandomXYOffset(Vec3 v, float x, float y);
inline Vec2 RandomXYOffset(Vec2 v, Vec2 offset)
{
    return RandomXYOffset(v, offset.x, offset.y);
}
inline Vec3 RandomXYOffset(Vec3 v, Vec2 offset)
{
    return RandomXYOffset(v, offset.x, offset.y);
}
Vec3 RandX(Vec3 v, float minX, float maxX);
Vec3 RandY(Vec3 v, float minY, float maxY);
inline Vec3 RandX(Vec3 v, float amount)
{
    return RandX(v, amount, amount);
}
inline Vec3 RandY(Vec3 v, float amount)
{
    return RandY(v, amount, amount);
}
inline Vec3 RandXY(Vec3 v, float minX, float maxX, float minY, float maxY)
{
    return RandY(RandX(v, minX, maxX), minY, maxY);
}
inline Vec3 RandXY(Vec3 v, float amount)
{
    return RandXY(v, amount, amount, amount, amount);
}

// Sums, products, single coordinates. Some functions do not change z, and callers rely on that.
inline Vec2 Add(Vec2 v, float f)
{
    return {v.x + f, v.y + f};
}
inline Vec3 Add(Vec3 v, float f)
{
    return {v.x + f, v.y + f, v.z};
}
inline Vec2 Subtract(Vec2 v, float f)
{
    return {v.x - f, v.y - f};
}
inline Vec3 Subtract(Vec3 v, float f)
{
    return {v.x - f, v.y - f, v.z - f};
}
inline Vec2 AddX(Vec2 v, float f)
{
    return {v.x + f, v.y};
}
inline Vec2 AddY(Vec2 v, float f)
{
    return {v.x, v.y + f};
}
inline Vec2 AddXY(Vec2 v, float x, float y)
{
    return {v.x + x, v.y + y};
}
inline Vec2 AddOffset(Vec2 v, Vec2 offset)
{
    return v + offset;
}
inline Vec2 AddOffset(Vec3 v, Vec2 offset)
{
    return v.XY() + offset;
}
inline Vec2 SetX(Vec2 v, float x)
{
    return {x, v.y};
}
inline Vec2 SetY(Vec2 v, float y)
{
    return {v.x, y};
}
inline Vec3 SetX(Vec3 v, float x)
{
    return {x, v.y, v.z};
}
inline Vec3 SetY(Vec3 v, float y)
{
    return {v.x, y, v.z};
}
inline Vec3 SetZ(Vec3 v, float z)
{
    return {v.x, v.y, z};
}
inline Vec3 SetXY(Vec3 v, float x, float y)
{
    return {x, y, v.z};
}
inline Vec3 ModX(Vec3 v, float amount)
{
    return {v.x + amount, v.y, v.z};
}
inline Vec3 ModY(Vec3 v, float amount)
{
    return {v.x, v.y + amount, v.z};
}
inline Vec3 ModXY(Vec3 v, float dx, float dy)
{
    return {v.x + dx, v.y + dy, v.z};
}
inline Vec2 Mul(Vec2 a, Vec2 b)
{
    return a * b;
}
inline Vec3 Mul(Vec3 a, Vec3 b)
{
    return {a.x * b.x, a.y * b.y, 0};
}
Vec2 Clamp(Vec2 v, Vec2 min, Vec2 max);
inline Vec2 MidPoint(Vec2 a, Vec2 b)
{
    return (a + b) / 2;
}
inline Vec3 MidPoint(Vec3 a, Vec3 b)
{
    return (a + b) / 2;
}
inline Vec2 LerpUnClamped(Vec3 a, Vec3 b, float t)
{
    return a.XY() + (b.XY() - a.XY()) * t;
}
Vec3 Round(Vec3 v);
inline Vec3 Reverse(Vec3 v)
{
    return {1 / v.x, 1 / v.y, 1 / v.z};
}
inline Vec4 Inverse(Vec4 v)
{
    return {1 / v.x, 1 / v.y, 1 / v.z, 1 / v.w};
}

inline float SqrDistanceToV2(Vec2 a, Vec2 b)
{
    return (a - b).SqrLength();
}
inline float SqrDistanceToV3(Vec3 a, Vec3 b)
{
    return (a - b).SqrLength();
}
inline bool InRadius(Vec2 point, Vec2 center, float radius)
{
    return Distance(point, center) - 0.001f <= radius;
}
inline bool InRadius(Vec3 point, Vec3 center, float radius)
{
    return (point - center).SqrLength() < radius * radius;
}
bool ApproxEqual(Vec3 a, Vec3 b, float angleError = 0.001f); // always false for two zero vectors
inline bool ApproxEqual(Vec2 a, Vec2 b)
{
    return ApproxEqual(Vec3(a), Vec3(b));
}

// Returns the point that the second camera shows in the same place of its view in which the first one shows the position.
Vec3 WorldToCamWorld(const Camera& from, const Camera& to, Vec3 position);
