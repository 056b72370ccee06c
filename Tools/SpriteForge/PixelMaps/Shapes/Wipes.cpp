#include "Shapes.h"

using namespace Forge;

namespace PixelMaps {

namespace {

// A pixel of the screen that a wipe covers.
struct Place {
    int X, Y;
    float Across, Down; // from 0 to 1
    float Aside, Away;  // from the middle: 1 at the sides, 1 in the corners
    float Angle;        // about the middle
};

// When each place is covered, from 0 to 1.
using Order = std::function<float(const Place& at)>;

// Runs down the screen in drips nine pixels wide.
Order Drips(int width)
{
    Dice dice(7);
    std::vector<float> drips(width);
    for (size_t x = 0; x < drips.size(); ++x)
        drips[x] = x % 9 ? drips[x - 1] : dice.Roll(0, 100) / 100.f;
    return [drips](const Place& at) { return at.Down * 0.62f + drips[at.X] * 0.38f; };
}

float Doors(const Place& at) // close from both sides
{
    return 1 - std::abs(at.Aside);
}

float Iris(const Place& at)
{
    return 1 - at.Away;
}

float Spin(const Place& at)
{
    return std::fmod((at.Angle / 6.2832f + 0.5f) * 3 + at.Away * 1.5f, 1.f) * 0.55f + (1 - at.Away) * 0.45f;
}

float Diamonds(const Place& at) // a grid that fills from the left
{
    return (std::abs(at.X % 20 - 9.5f) + std::abs(at.Y % 20 - 9.5f)) / 19 * 0.4f + at.Across * 0.6f;
}

float Rays(const Place& at) // lines of speed towards the middle
{
    const bool isRay = std::abs(std::sin(at.Angle * 23) + 0.5f * std::sin(at.Angle * 61)) > 1.05f;
    return isRay && at.Away > 0.42f + 0.2f * std::abs(std::sin(at.Angle * 37)) ? 0 : 1;
}

float Glow(const Place& at)
{
    return std::floor(std::clamp(1.15f - at.Away * 1.1f, 0.f, 1.f) * 7 + DitherAt(at.X, at.Y)) / 7;
}

Order OrderCalled(const std::string& kind, int width)
{
    static const std::map<std::string, Order> orders
        = {{"doors", Doors}, {"iris", Iris}, {"spin", Spin}, {"diamonds", Diamonds}, {"rays", Rays}, {"glow", Glow}};
    if (kind == "drips")
        return Drips(width);
    const auto found = orders.find(kind);
    if (found == orders.end())
        throw std::runtime_error("no wipe is called \"" + kind + "\"");
    return found->second;
}

}

// A shape for the screen's wipes: dark places are covered first. In red, it covers with the negative of what lies below,
// but for the rays, which stay plain.
void Wipe(Canvas& canvas, Words& words)
{
    const std::string kind = words.Text();
    const bool isNegative = words.More() && words.Text() == "red";
    const Order order = OrderCalled(kind, canvas.Painted.Width);
    const float width = canvas.Painted.Width, height = canvas.Painted.Height;
    for (int y = 0; y < canvas.Painted.Height; ++y)
        for (int x = 0; x < canvas.Painted.Width; ++x) {
            const float dx = (x + 0.5f - width / 2) / (width / 2), dy = (y + 0.5f - height / 2) / (height / 2);
            const float away = std::hypot(dx, dy * height / width) / std::hypot(1.f, height / width);
            const float share = order({x, y, x / width, y / height, dx, away, std::atan2(dy, dx)});
            const uint8_t value = uint8_t(std::clamp(share, 0.f, 1.f) * 254 + 1);
            const uint8_t green = kind == "rays" && share < 0.5f ? 255 : 0;
            canvas.Painted.Set(x, y, isNegative ? Pixel{255, green, 0, 255} : Pixel{value, value, value, 255});
        }
}

}
