#pragma once
#include "Core/Vec.h"

#include <cstdint>
#include <deque>

// A source of random numbers. The same seed gives the same numbers on every machine.
class RandomSource {
public:
    explicit RandomSource(uint64_t seed) { Seed(seed); }

    void Seed(uint64_t seed);
    uint64_t Bits();
    float Value();                 // 0..1, both ends possible
    float Range(float a, float b); // both ends possible, also for a > b
    int Range(int a, int b);       // a..b-1; a when they are equal; also for a > b: b..a-1
    Vec2 InsideUnitCircle();       // uniform over the disc

    // Tests only: the next calls of Value give these numbers, and whole numbers are derived from them.
    void Script(std::initializer_list<float> values) { scripted.assign(values); }

private:
    uint64_t state[4];
    std::deque<float> scripted;
};

// The one shared source of the game, seeded from the system at the start.
namespace Random {

RandomSource& Shared();
inline float Value()
{
    return Shared().Value();
}
inline float Range(float a, float b)
{
    return Shared().Range(a, b);
}
inline int Range(int a, int b)
{
    return Shared().Range(a, b);
}
inline Vec2 InsideUnitCircle()
{
    return Shared().InsideUnitCircle();
}

}
