#pragma once
#include "Shapes.h"

// What the shapes of effects are made of.
namespace PixelMaps {

constexpr float Nothing = -1; // the tone of a place that stays clear

float Between(Forge::Dice& dice, float low, float high);
float Braked(float age);                      // fast at first, then slowly up to 1
float Noise(float x, float y, uint32_t seed); // soft hills from -1 to 1, about one unit apart

// A straight piece of a ray, a bolt or a drop. Its two ends may differ in thickness.
struct Taper {
    Point From, To;
    float FromRadius, ToRadius;
};
float DepthIn(const std::vector<Taper>& tapers, float x, float y); // how many pixels deep the place lies inside them

}
