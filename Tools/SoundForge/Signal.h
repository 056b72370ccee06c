/*
 * Holds what the rest of the tool computes sound with. Times become sample counts at one fixed
 * rate, and levels go back and forth between decibels and factors. Signal carries the two
 * channels, and Chance supplies repeatable noise.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>
#include <vector>

inline constexpr int SampleRate = 44100;
inline constexpr float TwoPi = 2 * std::numbers::pi_v<float>;

inline size_t Samples(double seconds)
{
    // Rounds to the nearest sample, so 0.01 seconds are 441; a negative time gives 0.
    return static_cast<size_t>(std::max(0.0, std::round(seconds * SampleRate)));
}
inline float FromDecibels(float decibels)
{
    return std::pow(10.f, decibels / 20);
}
inline float ToDecibels(float level)
{
    // The floor turns silence into -180 decibels, where the logarithm of 0 would be minus
    // infinity.
    return 20 * std::log10(std::max(level, 1e-9f));
}

// Two channels of equal length.
struct Signal {
    std::vector<float> Left, Right;

    Signal() = default;
    explicit Signal(size_t length)
        : Left(length)
        , Right(length)
    {
    }

    size_t Length() const { return Left.size(); }

    // Both channels have to change together, because Length looks only at the left one. New
    // samples are zero.
    void Resize(size_t length)
    {
        Left.resize(length);
        Right.resize(length);
    }

    void Scale(float factor)
    {
        for (float& sample : Left)
            sample *= factor;
        for (float& sample : Right)
            sample *= factor;
    }

    // Adds the other signal from a sample on. Grows if the other signal reaches further.
    void Mix(const Signal& other, size_t at = 0, float factor = 1)
    {
        // Has to come before the loop, which writes up to this length: 50 samples added at 100
        // need 150.
        if (Length() < at + other.Length())
            Resize(at + other.Length());
        for (size_t i = 0; i < other.Length(); i++) {
            Left[at + i] += other.Left[i] * factor;
            Right[at + i] += other.Right[i] * factor;
        }
    }

    float Peak() const
    {
        float peak = 0;
        for (size_t i = 0; i < Length(); i++)
            peak = std::max({peak, std::abs(Left[i]), std::abs(Right[i])});
        return peak;
    }
};

// The same seed gives the same noise on every machine.
class Chance {
public:
    explicit Chance(uint32_t seed)
        : state(seed * 747796405u + 2891336453u)
    {
    }

    uint32_t Next()
    {
        // Unsigned arithmetic wraps around by definition, which keeps the sequence the same
        // everywhere.
        state = state * 747796405u + 2891336453u;
        const uint32_t word = ((state >> ((state >> 28) + 4)) ^ state) * 277803737u;
        return (word >> 22) ^ word;
    }
    // Keeps 24 bits, which a float holds exactly, so the result stays below 1.
    float Unit() { return static_cast<float>(Next() >> 8) / 16777216.f; } // 0..1
    float Swing() { return Unit() * 2 - 1; }                              // -1..1

private:
    uint32_t state;
};
