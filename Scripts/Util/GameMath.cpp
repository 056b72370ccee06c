/*
 * Computes the random, growing and capped numbers of the game; the vector, logarithmic and capped
 * forms build on the plain float formulas.
 */
#include "Util/GameMath.h"
#include "Util/ZintRandom.h"

namespace GameCode {

float GetVarriedForce(float force, float variance)
{
    return variance > 0 && variance < 1 ? force * ZintRandom::Inclusive(variance, 1.f) : force;
}

Vec2 GetVarriedForce(Vec2 force, Vec2 variance)
{
    const float x = GetVarriedForce(force.x, variance.x);
    return {x, GetVarriedForce(force.y, variance.y)};
}

float GetLogScaledValue(float base, float growth, int level, float mul)
{
    const float log = float(std::log10(double(level)));
    // The level must be above 0 for a finite logarithm. Base 5, growth 2, level 10 and mul 1 give
    // 23 * 2 = 46.
    return GetLinearScaledValue(base, growth, level) * ((log + 1) * mul);
}

float GetLinearScaledValue(float base, float growth, int level)
{
    return base + float(level - 1) * growth;
}

float GetLinearScaledValue(float base, float growth, int level, float cap)
{
    const float value = GetLinearScaledValue(base, growth, level);
    return cap > 0 && value > cap ? cap : value;
}

void OverflowGuard(uint64_t& increment, uint64_t currentValue, uint64_t maxValue)
{
    // Comparing first keeps the unsigned subtraction from wrapping: at 90 of 100, an increment of
    // 25 becomes 10.
    increment = currentValue < maxValue ? std::min(increment, maxValue - currentValue) : 0;
}

Vec2 GetRandomCircle(float scaleX, float scaleY)
{
    return Random::InsideUnitCircle() * Vec2{scaleX, scaleY} * Clock::TimeScale();
}

}
