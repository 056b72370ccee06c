/*
 * Turns six kinds of line into pictures of power: rays, lightning, fire, a ground wave, a crystal
 * and a serpent. Each drawing function takes its arguments from the words in the order they stand,
 * prepares its geometry, and hands canvas.Shade a function that gives a pixel its tone, or Nothing
 * where the pixel stays empty. The words go along to Shade with the colours still unread, so the
 * arguments must be used up first. Chance comes from seeded dice or seeded noise, so adding,
 * dropping or reordering a roll changes the pictures that existing lines produce.
 */
#include "Effects.h"

using namespace Forge;

namespace PixelMaps {

namespace {

// Adds a bolt of lightning: long strides forward, and after each a short hook to the other side.
void Zigzag(std::vector<Taper>& tapers, Point from, Point to, float radius, int forks, Dice& dice)
{
    // If both ends coincide, length is 0: the loop below adds no joint, and radiusAt, which
    // divides by length, is not called.
    const float length = Distance(from, to), heading = std::atan2(to.Y - from.Y, to.X - from.X);
    const float stride = std::clamp(length / 2.8f, 6.f, 24.f);
    const auto radiusAt = [&](float way) { return std::max(0.55f, radius * (1 - 0.75f * way / length)); };
    std::vector<Taper> trunk;
    float side = dice.Chance(0.5f) ? 1 : -1, way = 0;
    // Even joints are strides and odd ones hooks. As side flips each time, strides end on one side
    // of the straight line and hooks on the other. A hook may step back by a tenth of a stride,
    // but a stride gains at least 0.6, so each pair moves on and the loop ends.
    for (int joint = 0; way < length; ++joint, side = -side) {
        const float next = std::min(length, way + stride * (joint % 2 ? Between(dice, -0.1f, 0.35f) : Between(dice, 0.6f, 1.4f)));
        // The last joint gets no stray, so the bolt ends exactly at its target.
        const float stray = next < length ? side * stride * Between(dice, 0.12f, 0.36f) : 0;
        const Point corner = Toward(Toward(from, heading, next), heading + FullTurn / 4, stray);
        const bool isHook = joint % 2;
        const float root = joint ? 0.7f : 0.4f; // strides swell towards their end, hooks thin out again
        trunk.push_back({joint ? trunk.back().To : from, corner, radiusAt(way) * (isHook ? 1.15f : root),
            radiusAt(next) * (isHook ? 0.7f : 1.15f)});
        way = next;
    }
    for (int fork = 0; fork < forks && !trunk.empty(); ++fork, side = -side) {
        // Forks leave from the first two thirds of the trunk: with 9 joints the index goes up to
        // 6. The reference stays valid because the call below appends to tapers and not to trunk.
        const Taper& at = trunk[dice.Roll(0, int(trunk.size()) * 2 / 3)];
        const float angle = heading + side * Between(dice, 28, 58) * Degrees;
        // Passing 0 forks ends the recursion after one level.
        Zigzag(tapers, at.To, Toward(at.To, angle, std::min(34.f, length * Between(dice, 0.25f, 0.45f))), at.ToRadius * 0.5f, 0,
            dice);
    }
    tapers.insert(tapers.end(), trunk.begin(), trunk.end());
}

// Long and short rays in turn. With age they leave the centre and thin out to needles.
// Arguments: centre, reach, thickness, rays, direction in degrees from the right, how much it leans that way, age, seed, colours
void Burst(Canvas& canvas, Words& words)
{
    const Point centre = words.Corner();
    const float reach = words.Number(), thickness = words.Number();
    const int count = words.Whole();
    const float direction = words.Number() * Degrees, lean = words.Number(), age = words.Number();
    Dice dice(words.Whole());
    std::vector<Taper> rays;
    for (int i = 0; i < count; ++i) {
        // The remainder brings the angle to within half a turn either way, so 0 is the main
        // direction and the leaning below works alike on both sides.
        const float even = std::remainder((i + Between(dice, -0.3f, 0.3f)) * FullTurn / count, FullTurn);
        // Leaning draws rays towards the main direction: with a lean of 1, a ray at 90 degrees
        // moves to about 56, while those at 0 and 180 stay.
        const float aside = even - lean * 0.6f * std::sin(even),
                    share = i % 2 ? Between(dice, 0.42f, 0.66f) : Between(dice, 0.78f, 1);
        // A ray straight ahead keeps its length, and one straight behind keeps 1 - lean of it, so
        // a lean of 1 leaves nothing there.
        const float length = reach * share * (1 - lean * (1 - std::cos(aside)) / 2);
        // The tail starts in the centre at age 0 and has followed to 90% of the tip's distance at
        // age 1.
        const float tip = length * (0.8f + 0.2f * Braked(age)), tail = tip * 0.9f * std::pow(age, 0.85f);
        const float radius = std::min(thickness / 2 * share * (1 - age), (tip - tail) / (age > 0 ? 9 : 5)) + 0.35f;
        const Point widest = Toward(centre, direction + aside, std::lerp(tail, tip, age > 0 ? 0.3f + 0.4f * age : 0.1f));
        // Two tapers meet at the widest place. At age 0 the inner one keeps its full radius down
        // to the centre, so that the rays join there; later both ends are sharp.
        rays.push_back({widest, Toward(centre, direction + aside, tip), radius, 0.25f});
        rays.push_back({widest, Toward(centre, direction + aside, tail), radius, age > 0 ? 0.25f : radius});
    }
    canvas.Shade(words, [&](float x, float y) { return DepthIn(rays, x, y) * std::max(1.5f, 2.4f - thickness / 8) * (1 + age); });
}

// Arguments: from, to, width at its root, forks, seed, colours. The first colour is a glow around the bolt
void Bolt(Canvas& canvas, Words& words)
{
    const Point from = words.Corner(), to = words.Corner();
    const float width = words.Number();
    const int forks = words.Whole();
    Dice dice(words.Whole());
    std::vector<Taper> tapers;
    Zigzag(tapers, from, to, width / 2, forks, dice);
    canvas.Shade(words, [&](float x, float y) {
        const float depth = DepthIn(tapers, x, y);
        // Pixels less than 0.95 outside the bolt get tone 0, the glow, and the bolt itself starts
        // at 1. Bolts wider than 4 heat up more slowly: at width 12, a depth of 3 gives 1 + 3 *
        // 2.2 / 3 = 3.2.
        return depth < 0 ? (depth > -0.95f ? 0 : Nothing) : 1 + depth * 2.2f / std::max(1.f, width / 4);
    });
}

// Tongues of fire that wave, stretch and let go of their tips.
// Arguments: root, tip, width, phase (a loop from 0 to 1), seed, how many tones the flame's heart has, colours
void Flame(Canvas& canvas, Words& words)
{
    struct Tongue {
        float Side, Length, Radius, Phase;
    };
    const Point root = words.Corner(), tip = words.Corner();
    const float width = words.Number(), phase = words.Number();
    Dice dice(words.Whole());
    const float heat = words.Number(), length = std::max(1.f, Distance(root, tip));
    const Point axis{(tip.X - root.X) / length, (tip.Y - root.Y) / length};
    // The count is odd, so one tongue stands in the middle: a width of 20 gives 5. At least 3 also
    // keeps count - 1 below from being 0.
    const int count = std::clamp(int(width / 9) * 2 + 1, 3, 9);
    std::vector<Tongue> tongues;
    for (int i = 0; i < count; ++i) {
        const float side = 2.f * i / (count - 1) - 1;
        tongues.push_back({side, length * (1 - std::abs(side) * Between(dice, 0.25f, 0.5f)),
            width * (0.12f + 0.42f / count) * (1.2f - 0.45f * std::abs(side)), phase + i * 0.38f + Between(dice, 0, 0.2f)});
    }
    canvas.Shade(words, [&](float x, float y) {
        // From here on the flame has its own axes: along runs from root to tip, across at right
        // angles to it. The tongues need not know which way the flame points.
        const float along = (x - root.X) * axis.X + (y - root.Y) * axis.Y, across = (y - root.Y) * axis.X - (x - root.X) * axis.Y;
        float most = Nothing;
        for (const Tongue& tongue : tongues) {
            const float up = along / tongue.Length;
            if (up < -0.3f || up > 1)
                continue;
            const float wave = (up * std::max(1.3f, tongue.Length / 34) - tongue.Phase) * FullTurn, ahead = std::max(0.f, up);
            // Tongues start at 45% of their spread and reach all of it a quarter of the way up.
            // The sway grows from 0 at the root, so the foot stands still. Phase enters as whole
            // turns, which makes 1 look like 0.
            const float middle = tongue.Side * width * 0.36f * std::min(1.f, 0.45f + ahead * 2.2f)
                + std::sin(wave) * ahead * std::min(width * 0.16f, 4.5f);
            const float belly
                = along < 0 ? std::sqrt(std::max(0.f, 1 - std::pow(along / tongue.Radius, 2.f))) : 1 - std::pow(up, 1.7f);
            // The sine bites into the tongue as the wave climbs. Near the tip the belly is thinner
            // than the deepest bite, so the radius falls below 0 there and the piece above comes
            // loose.
            const float radius
                = tongue.Radius * (belly - 0.42f * ahead * (1 - ahead * 0.6f) * (1 + std::sin(wave + 1.2f)) * 1.3f);
            if (const float depth = radius - std::abs(across - middle); depth > 0)
                most = std::max(most, depth / tongue.Radius * heat * (1.25f - 0.45f * ahead - 0.3f * std::abs(tongue.Side)));
        }
        return most;
    });
}

// A wave over the ground, thick in front, jagged, and torn more and more.
// Arguments: centre, radius, thickness, flatness, age, seed, colours
void Shock(Canvas& canvas, Words& words)
{
    const Point centre = words.Corner();
    const float radius = words.Number(), thickness = words.Number(), flat = words.Number(), age = words.Number();
    const uint32_t seed = words.Whole();
    canvas.Shade(words, [&](float x, float y) {
        // Dividing by flat, which must not be 0, stretches the ellipse to a circle. The lower
        // limit on away spares the centre a division by 0.
        const float dx = x - centre.X, dy = (y - centre.Y) / flat, away = std::max(0.01f, std::hypot(dx, dy));
        const float cos = dx / away, sin = dy / away;
        // Says how much of the wave is left in this direction. Without noise, the side of greater
        // y starts at 1.25 and the opposite one at 0.65, so the latter tears first; the noise
        // gains weight with age.
        const float left = 0.95f + 0.3f * sin - age + (0.3f + 0.6f * age) * Noise(cos * 3.4f + 9, sin * 2 + 9, seed);
        const float half = thickness / 2 * std::min(left, 1.3f);
        const float middle = radius - thickness * (0.7f + 0.35f * Noise(cos * 8 + 9, sin * 3 + 9, seed + 1));
        // Makes the band thinner where the ellipse is flattened: it is 1 at the left and right and
        // the root of flat at front and back. With a flatness of 0.25 the band is half as thick
        // there.
        const float squeeze = std::hypot(cos, sin * std::sqrt(flat)) / std::hypot(cos, sin / flat) / std::hypot(cos, sin * flat);
        const float depth = half - std::abs(away - middle) * squeeze;
        return half < 0.5f || depth < 0 ? Nothing : depth * 1.1f;
    });
}

// A prism with three faces and a cut point. Arguments: root, tip, width, four colours from shade to glint
void Crystal(Canvas& canvas, Words& words)
{
    const Point root = words.Corner(), tip = words.Corner();
    const float half = words.Number() / 2, length = Distance(root, tip), point = std::min(length * 0.45f, half * 3);
    const Point axis{(tip.X - root.X) / length, (tip.Y - root.Y) / length};
    canvas.Shade(words, [&](float x, float y) {
        const float along = (x - root.X) * axis.X + (y - root.Y) * axis.Y, across = (y - root.Y) * axis.X - (x - root.X) * axis.Y;
        // side runs from -1 to 1 between the edges, which draw together over the last stretch of
        // length point. At or past the tip the divisor is 0 or negative, so the test below must
        // reject those pixels before side is used.
        const float side = across / (half * std::min(1.15f - 0.3f * along / length, (length - along) / point));
        if (along < -half || along >= length || std::abs(side) > 1)
            return Nothing;
        const bool isCut = length - along < point * (1.05f - 0.3f * std::abs(side));
        // Slanting flaws 2.6 wide come every 24 pixels. Unless the crystal is many times wider
        // than long, half * 9 keeps the sum positive; fmod would return negative remainders
        // otherwise, and all of those would count as flaws.
        const bool isFlaw = std::fmod(along + across * 1.2f + half * 9, 24.f) < 2.6f;
        return (side < -0.35f ? 2.f : side < 0.35f ? 1.f : 0.f) + (isCut || (isFlaw && side < 0.35f));
    });
}

// Arguments: neck, tip of the tail, width, how far it swings, waves, phase (a loop from 0 to 1), height of its crest, `scales`,
// `stripes`, `strands` or `diamonds`, and four colours: skin, pattern, belly and crest, rim
void Serpent(Canvas& canvas, Words& words)
{
    constexpr int Bones = 120;
    const Point neck = words.Corner(), tail = words.Corner();
    const float half = words.Number() / 2, swing = words.Number(), waves = words.Number(), phase = words.Number();
    const float crest = words.Number();
    const std::string pattern = words.Text();
    std::vector<Point> spine;
    std::vector<float> way;
    for (int i = 0; i <= Bones; ++i) {
        // The swing fades in over the first 2/9 of the body, so the neck stays where the line puts
        // it. It shifts y alone, whichever way the serpent lies.
        const float share = float(i) / Bones, aside = std::min(1.f, share * 4.5f) * std::sin((share * waves - phase) * FullTurn);
        spine.push_back({std::lerp(neck.X, tail.X, share), std::lerp(neck.Y, tail.Y, share) + swing * aside});
        way.push_back(i ? way.back() + Distance(spine[i - 1], spine[i]) : 0);
    }
    canvas.Shade(words, [&](float x, float y) {
        float away = 9999, along = 0, up = 0;
        for (int i = 0; i < Bones; ++i) {
            const Point a = spine[i], b = spine[i + 1];
            float part;
            if (const float distance = DistanceToSegment(x, y, a, b, part); distance < away) {
                away = distance;
                along = std::lerp(way[i], way[i + 1], part);
                // The sign of the cross product tells the two sides of the spine apart. With the
                // tail to the left of the neck, it is positive towards smaller y, which is where
                // the crest grows.
                up = std::copysign(distance, (b.X - a.X) * (y - a.Y) - (b.Y - a.Y) * (x - a.X));
            }
        }
        const float share = along / way.back(), radius = 0.6f + half * (1 - std::pow(share, 1.7f)), side = up / radius;
        const auto saw = [](float value) { return value - std::floor(value); };
        if (away > radius) {
            // The crest is a row of teeth 11 pixels apart, slanted by over and lower towards the
            // tail. The limits on share below keep it off the round ends.
            const float over = away - radius, height = crest * (1 - 0.55f * share) * saw((along - over * 1.1f) / 11);
            return up > 0 && over < height && share > 0 && share < 1 ? 2.f : Nothing;
        }
        if (away > radius - 1.6f)
            return 3.f;
        if (pattern == "stripes")
            return saw((along - std::abs(side) * 4) / 11) < 0.36f ? 2.f : 0.f;
        if (pattern == "strands") {
            const float streak = Noise(along / 34 - phase * 2, up / 2.6f, 3);
            return streak > 0.3f ? 2.f : streak > -0.15f ? 1.f : 0.f;
        }
        // The belly comes after stripes and strands have returned, so those two patterns run right
        // round the body.
        if (side < -0.3f)
            return saw(along / 6) < 0.24f ? 1.f : 2.f;
        if (pattern == "diamonds") {
            const float out = std::abs(saw(along / 17) - 0.5f) * 2 + std::abs(side - 0.32f) * 1.7f;
            return out < 0.38f ? 3.f : out < 0.9f ? 1.f : 0.f;
        }
        // Any pattern word not matched above ends here as scales. Every other row is shifted by
        // half a scale, and the square bends each edge into an arc.
        const float row = up / 6, scale = saw(row) - 0.5f;
        return saw(along / 8 + std::floor(row) / 2 + scale * scale * 2.2f) < 0.3f ? 1.f : 0.f;
    });
}

}

const Shapes& Powers()
{
    static const Shapes shapes = {
        {"burst", Burst},
        {"bolt", Bolt},
        {"flame", Flame},
        {"shock", Shock},
        {"crystal", Crystal},
        {"serpent", Serpent},
    };
    return shapes;
}

}
