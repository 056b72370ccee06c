#pragma once
#include "Core/Vec.h"
#include "Types/TypeDesc.h"

// Growth formulas, travel times and other numbers of the game.
namespace GameCode {

inline float Remap(float value, float min1, float max1, float min2, float max2)
{
    return (value - min1) / (max1 - min1) * (max2 - min2) + min2;
}

// The force times a random number between the variance and 1; a variance outside of 0..1 changes nothing.
float GetVarriedForce(float force, float variance);
Vec2 GetVarriedForce(Vec2 force, Vec2 variance);

template <class E> const std::string& GetEnumName(E value) // each name is built once
{
    static std::unordered_map<E, std::string> EnumNames;
    const auto [name, isNew] = EnumNames.try_emplace(value);
    if (isNew)
        name->second = EnumName(value);
    return name->second;
}

float GetLogScaledValue(float base, float growth, int level, float mul);
float GetLinearScaledValue(float base, float growth, int level);
float GetLinearScaledValue(float base, float growth, int level, float cap); // a cap of 0 means no cap

inline float GetDurationBetween(Vec2 a, Vec2 b, float speed)
{
    return Distance(a, b) / speed;
}
inline float GetDurationBetween(float a, float b, float speed)
{
    return std::abs(a - b) / speed;
}

// Lowers the increment so that current + increment never passes the maximum.
void OverflowGuard(uint64_t& increment, uint64_t currentValue, uint64_t maxValue);

// Returns a random point in the stretched unit disc. The slower time runs, the closer the point is to the centre.
Vec2 GetRandomCircle(float scaleX, float scaleY);

// Marks around code that a profiler measures. Here they do nothing.
inline void P_BEGIN(std::string_view) { }
inline void P_END() { }

}
