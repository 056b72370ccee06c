#include "Effects.h"

using namespace Forge;

namespace PixelMaps {

namespace {

// Pieces that fly from a point into a fan, and fall. Arguments: start, reach, direction and spread in degrees, count, size,
// age from 0 to 1, how far all pieces fall, seed, colours
struct Fan {
    Point Start;
    float Reach, Direction, Spread;
    int Count;
    float Size, Age, Fall;
    Dice Chance;

    explicit Fan(Words& words)
        : Start(words.Corner())
        , Reach(words.Number())
        , Direction(words.Number())
        , Spread(words.Number())
        , Count(words.Whole())
        , Size(words.Number())
        , Age(words.Number())
        , Fall(words.Number())
        , Chance(words.Whole())
    {
    }

    // Returns a piece's angle. Each has its own part of the fan; `margin` is the share of it that stays free on either side.
    float AngleOf(int which, float margin)
    {
        return (Direction + Spread * ((which + Between(Chance, margin, 1 - margin)) / Count - 0.5f)) * Degrees;
    }
};

// Loose drops, embers, sparks.
void Spray(Canvas& canvas, Words& words)
{
    Fan fan(words);
    Dice& dice = fan.Chance;
    const float size = fan.Size, age = fan.Age;
    std::vector<Taper> drops;
    for (int i = 0; i < fan.Count; ++i) {
        const float angle = fan.AngleOf(i, 0.1f);
        const float far = fan.Reach * Between(dice, 0.45f, 1), left = 1 - std::pow(age * Between(dice, 0.75f, 1.1f), 2.f);
        const float radius = size / 2 * Between(dice, 0.55f, 1) * left;
        const auto placeAt = [&](float time) {
            const Point flown = Toward(fan.Start, angle, far * (0.2f + 0.8f * Braked(time * 0.8f)));
            return Point{flown.X, flown.Y + fan.Fall * time * time};
        };
        const Point head = placeAt(age), before = placeAt(std::max(0.f, age - 0.14f));
        const float trail = std::min(Distance(head, before), size * 2.2f);
        if (left > 0.1f)
            drops.push_back(
                {head, Toward(head, std::atan2(before.Y - head.Y, before.X - head.X), trail), std::max(radius, 0.65f), 0.35f});
    }
    canvas.Shade(words, [&](float x, float y) { return DepthIn(drops, x, y) * 2; });
}

// A crown of liquid: its points grow to strings with a drop at the end, and the strings tear into beads.
void Splash(Canvas& canvas, Words& words)
{
    constexpr int Beads = 14;
    Fan fan(words);
    Dice& dice = fan.Chance;
    const float size = fan.Size, age = fan.Age;
    std::vector<Taper> strings;
    for (int i = 0; i < fan.Count; ++i) {
        const float angle = fan.AngleOf(i, 0.25f);
        const float far = fan.Reach * (i % 2 ? Between(dice, 0.5f, 0.72f) : Between(dice, 0.8f, 1)) * (0.3f + 0.7f * Braked(age));
        const float drop = size / 2 * Between(dice, 0.7f, 1) * (1 - age * age), ripple = Between(dice, 0, 6);
        const auto placeAt = [&](float way) {
            const Point flown = Toward(fan.Start, angle, far * way);
            return Point{flown.X, flown.Y + fan.Fall * (0.2f + age * age) * std::pow(way, 2.6f)};
        };
        const auto radiusAt = [&](float way) {
            const float root = 2.1f * (1 - way) * (1 - way) * (1 - 2.1f * age);
            return size / 2 * (root + 0.5f - 0.72f * age + 0.42f * age * std::sin(way * 19 + ripple));
        };
        for (int bead = 0; bead < Beads; ++bead) {
            const float from = float(bead) / Beads, to = float(bead + 1) / Beads;
            if (std::max(radiusAt(from), radiusAt(to)) > 0.6f)
                strings.push_back({placeAt(from), placeAt(to), radiusAt(from), radiusAt(to)});
        }
        strings.push_back({placeAt(1), placeAt(1 - drop * 2 / far), drop, drop * 0.3f});
    }
    canvas.Shade(words, [&](float x, float y) {
        const float depth = DepthIn(strings, x, y);
        if (depth < 0)
            return Nothing;
        const float lit = DepthIn(strings, x + 0.8f, y + 0.6f) - depth; // 1 where the liquid faces the lamp
        return lit > 0.6f && depth > 0.8f && depth < 2 ? 3.f : lit > 0.05f ? 2.f : lit > -0.5f || depth > 1.2f ? 1.f : 0.f;
    });
}

// Hard pieces that tumble, with a dark face, a light one and an edge that glints: sugar, stones, paper.
void Shards(Canvas& canvas, Words& words)
{
    struct Shard {
        Point At;
        float Angle, Length, Width;
    };
    Fan fan(words);
    Dice& dice = fan.Chance;
    const float size = fan.Size, age = fan.Age;
    std::vector<Shard> shards;
    for (int i = 0; i < fan.Count; ++i) {
        const float angle = fan.AngleOf(i, 0.1f);
        const Point flown = Toward(fan.Start, angle, fan.Reach * Between(dice, 0.45f, 1) * (0.15f + 0.85f * Braked(age * 0.85f)));
        const float length = size / 2 * Between(dice, 0.5f, 1) * (1 - 0.5f * std::pow(age, 4.f)), spin = Between(dice, -9, 9);
        if (age < Between(dice, 0.8f, 1.2f))
            shards.push_back({{flown.X, flown.Y + fan.Fall * age * age}, angle + spin * age, length,
                length * (0.4f + 0.4f * std::abs(std::cos(spin * age * 1.7f + i)))});
    }
    canvas.Shade(words, [&](float x, float y) {
        for (const auto& [at, angle, length, width] : shards) {
            const float dx = x - at.X, dy = y - at.Y, along = (dx * std::cos(angle) + dy * std::sin(angle)) / length;
            const float across = (dy * std::cos(angle) - dx * std::sin(angle)) / width;
            if (across < 0 ? std::abs(along + across * 0.4f) - across < 1 : std::abs(along - across * 0.5f) + across < 1)
                return across * std::cos(angle) > 0.1f ? 0.f : along > 0.1f ? 2.f : 1.f;
        }
        return Nothing;
    });
}

// Thick drops that draw a thread, and tear off.
// Arguments: where they hang, the width of their row, how far they fall, count, size, age, seed, colours
void Drips(Canvas& canvas, Words& words)
{
    const Point start = words.Corner();
    const float width = words.Number(), fall = words.Number();
    const int count = words.Whole();
    const float size = words.Number(), age = words.Number();
    Dice dice(words.Whole());
    std::vector<Taper> drips;
    for (int i = 0; i < count; ++i) {
        const float x = std::floor(start.X + width * ((i + Between(dice, 0.1f, 0.9f)) / count - 0.5f)) + 0.5f;
        const float high = fall * Between(dice, 0.6f, 1.15f), life = age * Between(dice, 0.9f, 1.3f) - Between(dice, 0, 0.25f);
        const float radius = size / 2 * Between(dice, 0.6f, 1), ground = start.Y + fall, y = ground - high * (1 - life * life);
        if (life > 0 && life < 1) {
            drips.push_back({{x, y}, {x, y - radius * 2.4f}, radius, 0.5f});
            drips.push_back({{x, y}, {x, std::max(ground - high * 1.1f, y - high * 0.6f * (1 - life) - radius * 3)}, 0.6f, 0.5f});
        } else if (life >= 1 && life < 1.25f)
            for (const float side : {-1.f, 1.f})
                drips.push_back({{x + side * radius * 2, ground - radius * 1.6f}, {x + side, ground}, radius * 0.5f, 0.5f});
    }
    canvas.Shade(words, [&](float x, float y) {
        const float depth = DepthIn(drips, x, y);
        return depth < 0 ? Nothing : depth > 0.7f && DepthIn(drips, x + 1, y + 0.6f) > depth + 0.3f ? 2.f : depth > 0.45f;
    });
}

}

const Shapes& Splinters()
{
    static const Shapes shapes = {
        {"spray", Spray},
        {"splash", Splash},
        {"shards", Shards},
        {"drips", Drips},
    };
    return shapes;
}

}
