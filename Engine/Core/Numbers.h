#pragma once
#include <cmath>
#include <concepts>
#include <limits>

// Converts to a whole number. A value out of range becomes the nearest number that fits, not-a-number becomes 0.
template <std::integral I> I Saturated(double value)
{
    if (std::isnan(value))
        return 0;
    // A double cannot hold the largest 64-bit numbers exactly, so the value is compared with the power of two above them.
    if (value >= std::ldexp(1.0, std::numeric_limits<I>::digits))
        return std::numeric_limits<I>::max();
    if (value <= double(std::numeric_limits<I>::min()))
        return std::numeric_limits<I>::min();
    return I(value);
}

template <std::integral I = int> I Truncate(double value)
{
    return Saturated<I>(value);
}

// Exact halves go to the even neighbour.
template <std::integral I = int> I Round(double value)
{
    return Saturated<I>(std::nearbyint(value));
}

template <class T> T Lerp(T from, T to, float share)
{
    return from + (to - from) * share;
}
