#pragma once
#include "Core/Vec.h"

namespace ZintMath {

inline float ClampAbs(float value, float max)
{
    return std::abs(value) <= max ? value : value >= 0 ? max : -max;
}

// Exact halves go to the even neighbour.
inline int Round(float value)
{
    return ::Round(value);
}
inline int Floor(float value)
{
    return Truncate(std::floor(value));
}
inline int Ceil(float value)
{
    return Truncate(std::ceil(value));
}
inline int RoundToNearest(float value, int nearest)
{
    return nearest * Round(value / float(nearest));
}
inline int RoundDownToNearest(float value, int nearest)
{
    return nearest * Floor(value / float(nearest));
}
inline int RoundUpToNearest(float value, int nearest)
{
    return nearest * Ceil(value / float(nearest));
}

float Normalize(float value); // clamps to 0..1; logs a value that is no number, and returns 0

// Boxes that touch count as overlapping; z is ignored.
bool IsOverlappingAABB(const Bounds& a, const Bounds& b);
bool IsOverlappingAABB(Vec2 min1, Vec2 max1, Vec2 min2, Vec2 max2);
bool IsOverlappingPoint(Vec2 min, Vec2 max, Vec2 point);
inline bool InRadius(Vec3 point, Vec3 center, float radius)
{
    return (point - center).SqrLength() < radius * radius;
}

Vec3 QuardBezierPoint(float t, Vec3 start, Vec3 mid, Vec3 end);
float Bezier2DLength(Vec3 start, Vec3 mid, Vec3 end); // measured in straight steps of about 0.001 units

float Remap01(float value, float range1Min, float range1Max, float range2Min, float range2Max); // clamped to range 2
inline float Remap(float value, float range1Min, float range1Max, float range2Min, float range2Max)
{
    return range2Min + (value - range1Min) / (range1Max - range1Min) * (range2Max - range2Min);
}
inline float Remap(float value, Vec2 range1, Vec2 range2)
{
    return Remap(value, range1.x, range1.y, range2.x, range2.y);
}

// Moves n towards the target by one frame's step, at accel per second of unscaled time, and never past the target.
float IncrementTowards(float n, float target, float accel);

}
