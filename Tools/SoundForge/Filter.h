#pragma once
#include "Signal.h"

// A state variable filter: low, band and high pass at once, stable while its cutoff moves.
class Filter {
public:
    // Resonance 0 is flat; at 1 the filter nearly sounds by itself.
    void Set(float cutoff, float resonance)
    {
        const float g = std::tan(std::numbers::pi_v<float> * std::clamp(cutoff, 10.f, SampleRate * 0.45f) / SampleRate);
        damping = std::numbers::sqrt2_v<float> * (1 - 0.975f * std::clamp(resonance, 0.f, 1.f));
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    }

    void Push(float input)
    {
        const float v3 = input - state2;
        band = a1 * state1 + a2 * v3;
        low = state2 + a2 * state1 + a3 * v3;
        state1 = 2 * band - state1;
        state2 = 2 * low - state2;
        high = input - damping * band - low;
    }

    float Low(float input)
    {
        Push(input);
        return low;
    }
    float High(float input)
    {
        Push(input);
        return high;
    }
    // The peak keeps its height however narrow the band.
    float Band(float input)
    {
        Push(input);
        return band * damping;
    }

private:
    float damping = 2, a1 = 0, a2 = 0, a3 = 0;
    float state1 = 0, state2 = 0;
    float low = 0, band = 0, high = 0;
};

// Two poles and two zeros, for equalisers and loudness.
class Biquad {
public:
    static Biquad Bell(float frequency, float decibels, float q);
    static Biquad LowShelf(float frequency, float decibels);
    static Biquad HighShelf(float frequency, float decibels);

    Biquad() = default;
    Biquad(double b0, double b1, double b2, double a0, double a1, double a2)
        : b0(b0 / a0)
        , b1(b1 / a0)
        , b2(b2 / a0)
        , a1(a1 / a0)
        , a2(a2 / a0)
    {
    }

    float operator()(float input)
    {
        const double output = b0 * input + state1;
        state1 = b1 * input - a1 * output + state2;
        state2 = b2 * input - a2 * output;
        return static_cast<float>(output);
    }

private:
    double b0 = 1, b1 = 0, b2 = 0, a1 = 0, a2 = 0;
    double state1 = 0, state2 = 0;
};
