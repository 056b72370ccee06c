#include "UI/Parts/Falling.h"
#include "Core/Clock.h"

#include <numbers>

void Falling::Tick()
{
    constexpr float Sway = 4, Bends = 2; // how far aside, in layout units; how often, while the picture falls by one tile
    const float fallen = float(std::fmod(Clock::UnscaledTime() * Speed / TileHeight, 1.0));
    const float aside = Sway * std::sin(fallen * Bends * 2 * std::numbers::pi_v<float>);
    transform().SetLocalPosition(Vec2{std::round(aside), std::round(TileHeight * (0.5f - fallen))});
}
