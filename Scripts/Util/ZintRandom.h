#pragma once
#include "Core/Random.h"
#include "Core/Ref.h"
#include "Util/int2d.h"

// Something offered, and its relative chance.
struct WeightedValue {
    int Value = 0;
    int Weight = 0;

    int GetWeight() const { return Weight; }
};

// Whatever has a relative chance in a weighted choice.
template <class T>
concept IHasWeight = requires(const T& value) {
    {
        value.GetWeight()
    } -> std::same_as<int>;
};

// All draws come from the game's one shared source.
namespace ZintRandom {

inline int Inclusive(int a, int b)
{
    return Random::Range(a, b + 1);
}
inline int Exclusive(int a, int b)
{
    return Random::Range(a, b);
} // without b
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

// Any element of a list; an empty one gives the type's default and draws nothing.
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

// An index, by the weights: of whole numbers, or of what has a weight.
// Draws from sum + 1 values, which favours the first positive weight a little: odds of the game are tuned with it.
// All weights 0: the last index. An empty list: 0, which callers must not use.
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

// A grid whose points are moved by up to the radius, in shares of a cell. Column by column.
List<Vec3> ScatterPoints(float centerX, float centerY, float width, float height, int rows, int cols, float radius);

}
