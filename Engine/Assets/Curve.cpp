#include "Assets/Curve.h"

float AnimationCurve::Evaluate(float time) const
{
    if (Keys.empty())
        return time;
    if (time <= Keys.front().Time)
        return Keys.front().Value;
    if (time >= Keys.back().Time)
        return Keys.back().Value;

    const auto after = std::upper_bound(Keys.begin(), Keys.end(), time, [](float t, const CurveKey& key) { return t < key.Time; });
    const CurveKey& b = *after;
    const CurveKey& a = *(after - 1);
    const float length = b.Time - a.Time;
    const float t = (time - a.Time) / length, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.Out + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * length * b.In;
}
