/*
 * Works out coefficients for bell and shelf equalisers. The Biquad constructor divides them all by
 * the fourth value, and each result starts with an empty memory, so each channel needs its own.
 */
#include "Filter.h"

// The usual formulas for equalisers.

Biquad Biquad::Bell(float frequency, float decibels, float q)
{
    // Only half the decibels, since this factor raises the numerator and lowers the denominator:
    // for 12 dB it is about 2, and the gain at the bell's centre is its square, about 4.
    const double a = std::pow(10.0, decibels / 40);
    const double w = TwoPi * frequency / SampleRate;
    const double alpha = std::sin(w) / (2 * q);
    return {1 + alpha * a, -2 * std::cos(w), 1 - alpha * a, 1 + alpha / a, -2 * std::cos(w), 1 - alpha / a};
}

Biquad Biquad::LowShelf(float frequency, float decibels)
{
    const double a = std::pow(10.0, decibels / 40);
    const double w = TwoPi * frequency / SampleRate;
    const double c = std::cos(w);
    const double slope = std::sqrt(a) * std::sin(w) * std::numbers::sqrt2;
    return {a * ((a + 1) - (a - 1) * c + slope), 2 * a * ((a - 1) - (a + 1) * c), a * ((a + 1) - (a - 1) * c - slope),
        (a + 1) + (a - 1) * c + slope, -2 * ((a - 1) + (a + 1) * c), (a + 1) + (a - 1) * c - slope};
}

Biquad Biquad::HighShelf(float frequency, float decibels)
{
    const double a = std::pow(10.0, decibels / 40);
    const double w = TwoPi * frequency / SampleRate;
    const double c = std::cos(w);
    const double slope = std::sqrt(a) * std::sin(w) * std::numbers::sqrt2;
    return {a * ((a + 1) + (a - 1) * c + slope), -2 * a * ((a - 1) + (a + 1) * c), a * ((a + 1) + (a - 1) * c - slope),
        (a + 1) - (a - 1) * c + slope, 2 * ((a - 1) - (a + 1) * c), (a + 1) - (a - 1) * c - slope};
}
