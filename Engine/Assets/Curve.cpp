/*
 * Evaluates curves by cubic Hermite interpolation between neighbouring keys. Both curve classes
 * share ValueAt, which needs keys sorted by time.
 */
#include "Assets/Curve.h"

static float ValueAt(std::span<const CurveKey> keys, float time)
{
    if (keys.empty())
        return time;
    if (!(time > keys.front().Time)) // also true when the time is not-a-number
        return keys.front().Value;
    if (time >= keys.back().Time)
        return keys.back().Value;

    // The time now lies strictly between the first and last key, so next has a key before it, and
    // length is above 0 even if keys share a time.
    const auto next
        = std::upper_bound(keys.begin(), keys.end(), time, [](float at, const CurveKey& key) { return at < key.Time; });
    const CurveKey &a = *std::prev(next), &b = *next;
    const float length = b.Time - a.Time, t = (time - a.Time) / length;
    const float t2 = t * t, t3 = t2 * t;
    // Slopes are per unit of time, so length scales them. From (0, 0) to (2, 4) with slopes 2,
    // time 1 gives 0 + 0.5 + 2 - 0.5 = 2.
    return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.Out + (3 * t2 - 2 * t3) * b.Value
        + (t3 - t2) * length * b.In;
}

float AnimationCurve::Evaluate(float time) const
{
    return ValueAt(Keys, time);
}

float CurveCopy::Evaluate(float time) const
{
    return ValueAt(keys, time);
}
