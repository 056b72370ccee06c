#include "Util/ZintMath.h"

namespace ZintMath {

float Normalize(float value)
{
    if (std::isnan(value)) {
        Log::Error("Normalizing NAN value!");
        return 0;
    }
    return std::clamp(value, 0.f, 1.f);
}

bool IsOverlappingAABB(const Bounds& a, const Bounds& b)
{
    return IsOverlappingAABB(a.Min().XY(), a.Max().XY(), b.Min().XY(), b.Max().XY());
}

bool IsOverlappingAABB(Vec2 min1, Vec2 max1, Vec2 min2, Vec2 max2)
{
    return min1.x <= max2.x && max1.x >= min2.x && min1.y <= max2.y && max1.y >= min2.y;
}

bool IsOverlappingPoint(Vec2 min, Vec2 max, Vec2 point)
{
    return min.x <= point.x && point.x <= max.x && min.y <= point.y && point.y <= max.y;
}

Vec3 QuardBezierPoint(float t, Vec3 start, Vec3 mid, Vec3 end)
{
    const float rest = 1 - t;
    return start * (rest * rest) + mid * (2 * t * rest) + end * (t * t);
}

float Bezier2DLength(Vec3 start, Vec3 mid, Vec3 end)
{
    // Steps are counted, not added up: a sum of tiny steps stops growing on a long way.
    const double step = 0.001 / double((end - start).Length());
    if (!(step < 1))
        return 0;
    double length = 0;
    Vec3 previous = start;
    for (int64_t i = 1; double(i) * step < 1; ++i) {
        const Vec3 point = QuardBezierPoint(float(double(i) * step), start, mid, end);
        length += double((point - previous).Length());
        previous = point;
    }
    return float(length);
}

float Remap01(float value, float range1Min, float range1Max, float range2Min, float range2Max)
{
    return range2Min + (range2Max - range2Min) * std::clamp((value - range1Min) / (range1Max - range1Min), 0.f, 1.f);
}

float IncrementTowards(float n, float target, float accel)
{
    if (n == target)
        return n;
    const float sign = target - n >= 0 ? 1.f : -1.f;
    const float moved = n + sign * accel * Clock::UnscaledDt();
    return (target - moved >= 0 ? 1.f : -1.f) == sign ? moved : target;
}

}
