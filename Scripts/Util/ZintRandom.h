#pragma once
#include "Core/Random.h"
#include "Core/Ref.h"
#include "Util/int2d.h"

// A value and its relative chance.
struct WeightedValue {
    int Value = 0;
    int Weight = 0;

    int GetWeight() const { return Weight; }
};

// A type that has a relative chance in a weighted choice.
template <class T>
concept IHasWeight = requires(const T& value) {
    {
        value.GetWeight()
    } -> std::same_as<int>;
};

// All random numbers come from the game's one shared source.
namespace ZintRandom {

inline int Inclusive(int a, int b)
{
    return Random::Range(a, b + 1);
}
inline int Exclusive(int a, int b)
{
    return Random::Range(a, b);
} // never returns b
inline float Inclusive(float a, float b)
{
    return Random::Range(a, b);
}
inline float PlusMinus(float x)
{
    return Random::Range(-x, x);
}
inline float RandomValue(Vec2 ends)
{
    return Random::Range(ends.x, ends.y);
}
inline int RandomValue(int2d ends)
{
    return Inclusive(ends.Value1, ends.Value2);
}
inline bool RollChance(float chanceNormalized)
{
    return chanceNormalized >= Random::Value();
}
inline bool CoinFlip()
{
    return Random::Value() >= 0.5f;
}
inline int Sign()
{
    return CoinFlip() ? 1 : -1;
}
inline float Neg1To1()
{
    return 2 * Random::Value() - 1;
}

// Returns a random element. For an empty list, returns the type's default and uses no random number.
template <class C>
    requires requires(const C& values) { std::size(values), values.begin(); }
auto RandomValue(const C& values)
{
    using Element = std::remove_cvref_t<decltype(*values.begin())>;
    const int count = int(std::size(values));
    return count ? Element(*(values.begin() + Exclusive(0, count))) : Element{};
}

inline int WeightOf(int weight)
{
    return weight;
}
template <IHasWeight T> int WeightOf(const T& value)
{
    return value.GetWeight();
}
template <IHasWeight T> int WeightOf(const Ref<T>& value)
{
    return value->GetWeight();
}

// Returns a random index by weight. The elements are whole numbers, or have a GetWeight.
// Chooses among sum + 1 values, which favours the first positive weight a little: the odds of the game are tuned with it.
// If all weights are 0, returns the last index. For an empty list it returns 0, which callers must not use.
template <class C> int GetWeightedChoice(const C& values)
{
    int sum = 0;
    for (const auto& value : values)
        sum += WeightOf(value);
    int left = Random::Range(0, sum + 1);
    int index = 0;
    for (const auto& value : values) {
        const int weight = WeightOf(value);
        if (weight > 0 && weight >= left)
            return index;
        left -= std::max(weight, 0);
        ++index;
    }
    return std::max(index - 1, 0);
}

// Returns the points of a grid, column by column, each moved at random by up to the radius, in shares of a cell.
List<Vec3> ScatterPoints(float centerX, float centerY, float width, float height, int rows, int cols, float radius);

}
