#include "Assets/Curve.h"

float AnimationCurve::Evaluate(float time) const
{
    if (Keys.empty())
        return time;
    if (!(time > Keys.front().Time)) // not-a-number, too
        return Keys.front().Value;
    if (time >= Keys.back().Time)
        return Keys.back().Value;

    const auto next
        = std::upper_bound(Keys.begin(), Keys.end(), time, [](float at, const CurveKey& key) { return at < key.Time; });
    const CurveKey &a = *std::prev(next), &b = *next;
    const float length = b.Time - a.Time, t = (time - a.Time) / length;
    const float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.Out + (3 * t2 - 2 * t3) * b.Value
        + (t3 - t2) * length * b.In;
}
