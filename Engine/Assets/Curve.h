#pragma once
#include "Assets/Asset.h"

struct CurveKey {
    float Time = 0;
    float Value = 0;
    float In = 0;  // slope before the key
    float Out = 0; // slope after it
};

// A smooth function of time through authored keys. Before the first key and after the last one, its value stays
// the same. Without keys it is the straight line from (0, 0) to (1, 1).
struct AnimationCurve {
    List<CurveKey> Keys;

    float Evaluate(float time) const;
};

// A short-lived copy of a curve. It takes recycled memory, which costs no allocation.
class CurveCopy {
public:
    CurveCopy() = default;
    CurveCopy(const AnimationCurve& curve)
        : keys(curve.Keys.begin(), curve.Keys.end())
    {
    }
    float Evaluate(float time) const;

private:
    RecycledVector<CurveKey> keys;
};
