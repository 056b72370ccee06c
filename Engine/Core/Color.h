#pragma once
#include "Core/Numbers.h"

#include <algorithm>
#include <cstdint>

struct Color32 {
    uint8_t r = 0, g = 0, b = 0, a = 0;
    bool operator==(const Color32&) const = default;
};

struct Color {
    float r = 0, g = 0, b = 0, a = 0;

    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Black() { return {0, 0, 0, 1}; }

    bool operator==(const Color&) const = default;
    Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    Color operator-(Color o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    explicit operator Color32() const { return {Byte(r), Byte(g), Byte(b), Byte(a)}; }
    static Color From(Color32 c) { return {c.r / 255.f, c.g / 255.f, c.b / 255.f, c.a / 255.f}; }

private:
    static uint8_t Byte(float value)
    {
        // A fast way to round, since this runs for every sprite in every frame: floats from 2^23 on are whole numbers, so the
        // addition rounds, halves to even.
        static constexpr float Whole = 1 << 23;
        return uint8_t(int(std::clamp(value > 0 ? value : 0, 0.f, 1.f) * 255 + Whole));
    }
};
