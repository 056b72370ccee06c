#include "Shapes.h"

using namespace Forge;

namespace PixelMaps {

namespace {

// A pixel of the screen that a wipe covers.
struct Spot {
    int X, Y;
    float Across, Down; // from 0 to 1
    float Aside, Away;  // from the middle: 1 at the sides, 1 in the corners
    float Angle;        // about the middle
};

// Returns when a place is covered, from 0 (first) to 1 (last).
using Order = std::function<float(const Spot& at)>;

// A theatre's curtain: swags of velvet that cords gather up, with a fringe at the hem.
constexpr float SwagWidth = 64, SwagDepth = 0.13f, FringeLength = 0.014f;

float Curtain(const Spot& at)
{
    const float aside = std::fmod(at.X + 0.5f, SwagWidth) / SwagWidth * 2 - 1; // 0 in the middle of a swag, where it hangs lowest
    const float fringe = at.X % 2 ? FringeLength : 0;
    return at.Down * (1 - SwagDepth - FringeLength) + aside * aside * SwagDepth + fringe;
}

// Returns how light the curtain's folds are, -1 to 1, in four tones. The folds run together at the cords.
float FoldsOf(const Spot& at)
{
    const float aside = std::fmod(at.X + 0.5f, SwagWidth) / SwagWidth * 2 - 1;
    const float fold = std::cos(aside * (9 + 2 * std::abs(aside)) + 0.6f * std::sin(at.Down * 5 + float(at.X / int(SwagWidth))));
    return (std::floor(std::clamp(fold - std::pow(std::abs(aside), 6.f), -1.f, 0.99f) * 2) + 0.5f) / 2;
}

float Doors(const Spot& at) // close from both sides
{
    return 1 - std::abs(at.Aside);
}

float Iris(const Spot& at)
{
    return 1 - at.Away;
}

float Spin(const Spot& at)
{
    return std::fmod((at.Angle / 6.2832f + 0.5f) * 3 + at.Away * 1.5f, 1.f) * 0.55f + (1 - at.Away) * 0.45f;
}

float Diamonds(const Spot& at) // a grid that fills from the left
{
    return (std::abs(at.X % 20 - 9.5f) + std::abs(at.Y % 20 - 9.5f)) / 19 * 0.4f + at.Across * 0.6f;
}

float Rays(const Spot& at) // lines of speed towards the middle
{
    const bool isRay = std::abs(std::sin(at.Angle * 23) + 0.5f * std::sin(at.Angle * 61)) > 1.05f;
    return isRay && at.Away > 0.42f + 0.2f * std::abs(std::sin(at.Angle * 37)) ? 0 : 1;
}

float Glow(const Spot& at)
{
    return std::floor(std::clamp(1.15f - at.Away * 1.1f, 0.f, 1.f) * 7 + DitherAt(at.X, at.Y)) / 7;
}

Order OrderCalled(const std::string& kind)
{
    static const std::map<std::string, Order> orders = {{"curtain", Curtain}, {"doors", Doors}, {"iris", Iris}, {"spin", Spin},
        {"diamonds", Diamonds}, {"rays", Rays}, {"glow", Glow}};
    const auto found = orders.find(kind);
    if (found == orders.end())
        throw std::runtime_error("no wipe is called \"" + kind + "\"");
    return found->second;
}

}

// Draws a mask for the screen's wipes: its dark places are covered first. A red mask covers the screen with the negative of the
// picture below, but for the rays, which stay plain. A curtain has folds: the light on them is the mask's blue less its green.
void Wipe(Canvas& canvas, Words& words)
{
    const std::string kind = words.Text();
    const bool isNegative = words.More() && words.Text() == "red";
    const Order order = OrderCalled(kind);
    const float width = canvas.Painted.Width, height = canvas.Painted.Height;
    for (int y = 0; y < canvas.Painted.Height; ++y)
        for (int x = 0; x < canvas.Painted.Width; ++x) {
            const float dx = (x + 0.5f - width / 2) / (width / 2), dy = (y + 0.5f - height / 2) / (height / 2);
            const float away = std::hypot(dx, dy * height / width) / std::hypot(1.f, height / width);
            const Spot at{x, y, x / width, y / height, dx, away, std::atan2(dy, dx)};
            const float share = std::clamp(order(at), 0.f, 1.f);
            const uint8_t value = uint8_t(share * 254 + 1), plain = kind == "rays" && share < 0.5f ? 255 : 0;
            canvas.Painted.Set(x, y,
                kind == "curtain" ? Pixel{uint8_t(share * 253 + 1), 128, uint8_t(128 + FoldsOf(at) * 100), 255}
                    : isNegative  ? Pixel{255, plain, plain, 255}
                                  : Pixel{value, value, value, 255});
        }
}

}
