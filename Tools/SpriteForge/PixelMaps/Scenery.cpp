/*
 * Paints foliage, stonework, shade, reflections, rims of light and houses pixel by pixel. Masonry,
 * Reflection and Rim work from pixels that exist already, so their subject has to be painted
 * first. Leaves builds a crown out of many calls of Spray, and House calls itself once at most for
 * a small structure on its roof. The caller's dice supply the variation, so an added or dropped
 * roll shifts those that follow.
 */
#include "Scenery.h"

#include <algorithm>
#include <cmath>

using namespace Forge;

namespace Scenery {

namespace {

constexpr Pixel Night{14, 10, 28, 255};

Pixel Brightened(Pixel pixel, float gain)
{
    // Night gets the pixel's own alpha, so that darkening does not change how opaque it is.
    if (gain < 0)
        return Mix(pixel, {Night.r, Night.g, Night.b, pixel.a}, -gain);
    const auto lift = [gain](uint8_t channel) { return uint8_t(std::min(255.f, channel * (1 + gain))); };
    return {lift(pixel.r), lift(pixel.g), lift(pixel.b), pixel.a};
}

// Single leaves round a dark heart; those that face the light are a tone or two lighter.
void Spray(Brush& brush, Dice& dice, float x, float y, float size, const Ramp& leaf, int tone)
{
    // The clamp keeps the tone inside the ramp when a leaf at either end of it asks for one step
    // more.
    const auto toned = [&](int more) { return leaf[size_t(std::clamp(tone + more, 0, int(leaf.size()) - 1))]; };
    brush.Disc(x, y + 1, size, size * 0.6f, toned(-1));
    for (int left = int(size * size * 1.1f); left > 0; --left) {
        // The square root spreads the leaves evenly over the disc; without it they would crowd in
        // the middle. The factor lets some stick out by up to 15 percent.
        const float angle = dice.Roll(0, 628) / 100.f, away = std::sqrt(dice.Roll(0, 100) / 100.f) * 1.15f;
        // Rows count downwards, so a leaf above the middle has a negative dy: straight up at
        // distance 1 gives light 1 and a lighter tone, straight right gives -0.4 and a darker one.
        const float dx = std::cos(angle) * away, dy = std::sin(angle) * away, light = -dx * 0.4f - dy;
        const Pixel colour = toned(light > 0.75f ? 1 : light > -0.25f ? 0 : -1);
        const int column = brush.Column(x + dx * size), row = brush.Row(y + dy * size * 0.65f);
        brush.Rect(column, row, 2, 1, colour);
        brush.Rect(column + (dx < 0 ? -1 : 1), row + 1, 2, 1, colour);
    }
}

}

void Leaves(Brush& brush, Dice& dice, float x, float y, float radiusX, float radiusY, const Ramp& leaf)
{
    const float size = std::clamp(std::min(radiusX, radiusY) * 0.45f, 1.6f, 6.f);
    // Radii of 10 and 8 give sprays of size 3.6 and 80 / 12.96 * 2.2, cut to 13, plus 3: 16
    // sprays. The 3 keeps tiny bushes from staying bare.
    const int sprays = int(radiusX * radiusY / (size * size) * 2.2f) + 3;
    for (int i = 0; i < sprays; ++i) { // from below, so that the lit ones lie on top
        const float dy = 1 - 2 * (i + 0.5f) / sprays, dx = std::sqrt(1 - dy * dy) * dice.Roll(-100, 100) / 100;
        const float light = -dx * 0.45f - dy + dice.Roll(-25, 25) / 100.f;
        // The two comparisons add up to tone 0, 1 or 2. Spray goes one tone further either way,
        // which is why four tones are needed.
        Spray(brush, dice, x + dx * (radiusX - size), y + dy * (radiusY - size * 0.6f), size * dice.Roll(80, 120) / 100, leaf,
            (light > -0.45f) + (light > 0.4f));
    }
}

void Masonry(Brush& brush, Dice& dice, Area area, int stoneWidth, int stoneHeight, int bond, float strength)
{
    // A size of 0 would keep the loops below from ever advancing.
    if (stoneWidth < 1 || stoneHeight < 1)
        throw std::runtime_error("stones need a size");
    // Odd rows start `bond` pixels left of the area; the max below cuts off what sticks out.
    for (int top = 0; top < area.Height; top += stoneHeight)
        for (int left = top / stoneHeight % 2 * -bond; left < area.Width; left += stoneWidth) {
            // Rolled once for each stone, so that its whole face has the same tone.
            const float own = dice.Chance(0.6f) ? 0 : dice.Roll(-2, 2) * 0.22f;
            for (int y = top; y < std::min(top + stoneHeight, area.Height); ++y)
                for (int x = std::max(left, 0); x < std::min(left + stoneWidth, area.Width); ++x) {
                    // The joint is the last row and column of a stone: one of 8 by 4 shows a face
                    // of 7 by 3.
                    const bool isJoint = y == top + stoneHeight - 1 || x == left + stoneWidth - 1;
                    const float gain = isJoint ? -1 : own + (y == top ? 0.45f : 0);
                    brush.Dot(area.X + x, area.Y + y, Brightened(brush.Get(area.X + x, area.Y + y), gain * strength));
                }
        }
}

void Footprint(Brush& brush, Pixel shade, int x, int y, int width)
{
    for (int row = 0; row < 3; ++row)
        for (int column = -2; column < width + 4 - row; ++column)
            brush.Lay(x + column, y + row, Faded(shade, row == 2 ? 0.25f : 0.5f));
}

void Reflection(const Brush& above, Brush& brush, Area area, float strength, float ripples)
{
    for (int y = 0; y < area.Height; ++y) {
        // Fades in four even steps: with a height of 8, two rows each at 1, 3/4, 1/2 and 1/4 of
        // the strength. Every third row is weaker still, like a ripple.
        const float share = strength * std::ceil(4 - 4.f * y / area.Height) / 4 * (y % 3 == 2 ? 0.6f : 1);
        for (int x = area.X; x < area.X + area.Width; ++x) {
            const int torn = x + int(std::lround(ripples * std::sin(y * 2.1f + x * 0.05f)));
            // Keeps the shifted column within the area, so that nothing from beside it is
            // mirrored.
            const int column = std::clamp(torn, area.X, area.X + area.Width - 1);
            // Rows 0, 1, 2, 3 read 1, 2, 4 and 5 rows above the area's top, which flattens the
            // image to two thirds.
            brush.Lay(x, area.Y + y, Faded(above.Get(column, area.Y - 1 - y * 3 / 2), share));
        }
    }
}

void Rim(Picture& picture, int towardsX, int towardsY, Pixel colour)
{
    // The copy keeps pixels already coloured from affecting the test of their neighbours.
    const Picture before = picture;
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x)
            if (before.Get(x, y).a > 127 && before.Contains(x + towardsX, y + towardsY)
                && before.Get(x + towardsX, y + towardsY).a <= 127)
                picture.Set(x, y, Over(before.Get(x, y), colour));
}

void House(Brush& brush, Dice& dice, const Block& block)
{
    const Ramp& wall = block.Wall;
    if (wall.size() < 5)
        throw std::runtime_error("a house needs a ramp of five tones");
    for (int x = -block.Left; x < block.Right; ++x) {
        const bool isSunny = x < 0;
        // Counts from 0 at the near corner on both walls, so that the foot rises one pixel for
        // every two columns on either side.
        const int along = isSunny ? -x - 1 : x, length = isSunny ? block.Left : block.Right;
        const int foot = block.Y - along / 2, eaves = foot - block.Height;
        brush.Rect(block.X + x, eaves, 1, block.Height, wall[isSunny ? 2 : 0]);
        brush.Dot(block.X + x, foot - 1, wall[isSunny ? 1 : 0]);
        // Windows stand in odd columns, but not in the outermost one. At height 12 they start 10,
        // 7 and 4 rows above the foot, which makes three storeys.
        for (int y = eaves + 2; block.Lit >= 0 && along % 2 && along < length - 1 && y < foot - 2; y += 3)
            brush.Rect(
                block.X + x, y, 1, 2, dice.Chance(block.Lit) ? Mix(block.Lamp, wall[2], dice.Roll(0, 2) * 0.22f) : wall[1]);

        // The roof's far corner lies at x = Right - Left. With Left 10 and Right 6 that is -4, and
        // 8 rows above the near corner's eaves.
        const int fromRidge = x - (block.Right - block.Left);
        const int back
            = block.Y - block.Height - (block.Left + block.Right) / 2 + (fromRidge < 0 ? -fromRidge - 1 : fromRidge) / 2;
        brush.Rect(block.X + x, back, 1, eaves - back, Mix(wall[1], wall[2], 0.6f));
        brush.Dot(block.X + x, back, wall[3]);
        brush.Dot(block.X + x, eaves - 1, isSunny ? wall[4] : wall[3]);
    }
    // The Lit of -1 passed on ends the recursion, and both walls need 6 columns to leave room on
    // the roof.
    if (block.Lit >= 0 && std::min(block.Left, block.Right) >= 6 && dice.Chance(0.7f)) // a staircase comes out on the roof
        House(brush, dice,
            {block.X + (block.Right - block.Left) / 2 + dice.Roll(-2, 2),
                block.Y - block.Height - (block.Left + block.Right) / 4 + 1, 2, dice.Roll(1, 2) * 2, dice.Roll(1, 3), wall,
                block.Lamp, -1});
}

}
