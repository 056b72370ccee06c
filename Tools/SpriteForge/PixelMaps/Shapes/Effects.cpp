/*
 * Supplies random values, easing, smooth noise and the depth inside tapered strokes, from which
 * effects are put together. Only Between uses dice; the others give the same result for the same
 * arguments.
 */
#include "Effects.h"

using namespace Forge;

namespace PixelMaps {

float Between(Dice& dice, float low, float high)
{
    return std::lerp(low, high, dice.Roll(0, 1000) / 1000.f);
}

float Braked(float age)
{
    // The clamp also keeps pow from a negative base, which would give NaN. Age 0.5 yields about
    // 0.84.
    return 1 - std::pow(1 - std::clamp(age, 0.f, 1.f), 2.6f);
}

float Noise(float x, float y, uint32_t seed)
{
    const auto corner = [seed](float column, float row) {
        uint32_t hash = uint32_t(int(column)) * 374761393u + uint32_t(int(row)) * 668265263u + seed * 2246822519u;
        hash = (hash ^ hash >> 13) * 1274126177u;
        return float((hash ^ hash >> 16) & 1023) / 511.5f - 1;
    };
    // Flat at 0 and 1, so that neighbouring cells join without a crease.
    const auto eased = [](float share) { return share * share * (3 - 2 * share); };
    const float left = std::floor(x), top = std::floor(y), across = eased(x - left);
    return std::lerp(std::lerp(corner(left, top), corner(left + 1, top), across),
        std::lerp(corner(left, top + 1), corner(left + 1, top + 1), across), eased(y - top));
}

float DepthIn(const std::vector<Taper>& tapers, float x, float y)
{
    float depth = Nothing;
    for (const Taper& taper : tapers) {
        float along;
        const float away = DistanceToSegment(x, y, taper.From, taper.To, along);
        // Radii 4 and 2 give 3 halfway along; 1 pixel off the axis the depth is 2.
        depth = std::max(depth, std::lerp(taper.FromRadius, taper.ToRadius, along) - away);
    }
    return depth;
}

}
