/*
 * Draws the animated effects of PixelMapsPen: smoke, rays, lightning, fire, drops, shards,
 * crystals, serpents and shock waves. Apart from Neon, which recolours what is drawn, each method
 * reads its numbers from the line in a fixed order, computes its geometry, and hands Shade a
 * function that returns a colour index for a place. Shade then reads the rest of the line as
 * colours, so the numbers must be used up by that point. Several effects build their bodies from
 * Tapers and measure them with DepthIn. Random details come from dice seeded by the line, so that
 * frames with the same seed differ by age or phase alone.
 */
#include "PixelMapsWords.h"

using namespace Forge;
using Point = PixelMapsPen::Point;

namespace {

constexpr float FullTurn = 360 * Degrees;
// Shade leaves a place clear for any value below 0, so a negative depth can be returned as it is.
constexpr float Nothing = -1;

float Between(Dice& dice, float low, float high)
{
    // Takes one roll, in steps of a thousandth. The callers share one sequence of rolls, so an
    // added or removed call changes everything that is rolled after it.
    return std::lerp(low, high, dice.Roll(0, 1000) / 1000.f);
}

// Fast at first, then slowly up to 1.
float Braked(float age)
{
    // At half the age, 1 - 0.5^2.6 is about 0.84 of the way. The clamp also keeps the base of the
    // power from turning negative, which would give no number.
    return 1 - std::pow(1 - std::clamp(age, 0.f, 1.f), 2.6f);
}

// Soft hills from -1 to 1, about one unit apart.
float Noise(float x, float y, uint32_t seed)
{
    const auto corner = [seed](float column, float row) {
        // The detour over int matters for columns left of 0, as a negative float can't be
        // converted to an unsigned number directly. The products may wrap around, which unsigned
        // numbers do in a defined way.
        uint32_t hash = uint32_t(int(column)) * 374761393u + uint32_t(int(row)) * 668265263u + seed * 2246822519u;
        hash = (hash ^ hash >> 13) * 1274126177u;
        // Ten bits, 0 to 1023, become -1 to 1.
        return float((hash ^ hash >> 16) & 1023) / 511.5f - 1;
    };
    // The slope is 0 at both ends, so no creases show where two cells meet.
    const auto eased = [](float share) { return share * share * (3 - 2 * share); };
    const float left = std::floor(x), top = std::floor(y), across = eased(x - left);
    return std::lerp(std::lerp(corner(left, top), corner(left + 1, top), across),
        std::lerp(corner(left, top + 1), corner(left + 1, top + 1), across), eased(y - top));
}

Point Toward(Point from, float angle, float distance)
{
    return {from.X + std::cos(angle) * distance, from.Y + std::sin(angle) * distance};
}

float Distance(Point a, Point b)
{
    return std::hypot(a.X - b.X, a.Y - b.Y);
}

// A straight piece of a ray, a bolt or a drop.
struct Taper {
    Point From, To;
    float FromRadius, ToRadius;
};

// How many pixels deep a place lies in any of them.
float DepthIn(const std::vector<Taper>& tapers, float x, float y)
{
    // The floor of -1 also answers for an empty list and for places far outside. Results between
    // -1 and 0 lie within a pixel of the edge, which Bolt uses for its glow.
    float depth = Nothing;
    for (const Taper& taper : tapers) {
        float along;
        const float away = DistanceToSegment(x, y, taper.From.X, taper.From.Y, taper.To.X, taper.To.Y, along);
        // The radius is taken at the nearest point of the segment: with radii 4 and 2, a place 1
        // away from the middle is 3 - 1 = 2 deep.
        depth = std::max(depth, std::lerp(taper.FromRadius, taper.ToRadius, along) - away);
    }
    return depth;
}

// A thread of smoke that winds tighter towards its end. Its foot dissolves with age.
void Curl(std::vector<Taper>& tapers, Point at, float heading, float side, float length, float radius, float age)
{
    constexpr int Steps = 18;
    // The drawn part of the thread runs from `foot` to `end`. At age 0.5 that is 0.14 to 0.95, so
    // 14 of the 18 steps are drawn, the fourth to the seventeenth.
    const float foot = age * age * 0.55f, end = std::min(1.f, 0.45f + age);
    // Half a sine wave: thin at both ends and widest halfway between them.
    const auto radiusAt = [&](float way) { return 0.45f + radius * std::sin((way - foot) / (end - foot) * FullTurn / 2); };
    for (int step = 0; step < Steps; ++step) {
        const float from = float(step) / Steps, to = float(step + 1) / Steps;
        // The high power hardly bends the first steps and turns the last ones by up to 4.6
        // radians. The sine lets the thread lean a little the other way first.
        const Point next = Toward(at, heading + side * (4.6f * std::pow(to, 3.4f) - 0.9f * std::sin(to * 5)), length / Steps);
        if (from >= foot && to <= end)
            tapers.push_back({at, next, radiusAt(from), radiusAt(to)});
        // Moves on for skipped steps too, so the rest of the thread stays where it was while its
        // foot dissolves.
        at = next;
    }
}

// Long strides forward, each ended by a short hook to the other side.
void Zigzag(std::vector<Taper>& tapers, Point from, Point to, float radius, int forks, Dice& dice)
{
    const float length = Distance(from, to), heading = std::atan2(to.Y - from.Y, to.X - from.X);
    // A bolt of length 56 gets strides of about 20 pixels.
    const float stride = std::clamp(length / 2.8f, 6.f, 24.f);
    const auto radiusAt = [&](float way) { return std::max(0.55f, radius * (1 - 0.75f * way / length)); };
    std::vector<Taper> trunk;
    float side = dice.Chance(0.5f) ? 1 : -1, way = 0;
    // Even joints are long strides, odd ones are hooks that may even go back a little. A stride
    // gains at least 0.6 of its length, more than a hook can lose, so the loop ends. With a length
    // of 0 the trunk stays empty.
    for (int joint = 0; way < length; ++joint, side = -side) {
        const float next = std::min(length, way + stride * (joint % 2 ? Between(dice, -0.1f, 0.35f) : Between(dice, 0.6f, 1.4f)));
        // The last joint doesn't stray, so the bolt ends exactly at its target.
        const float stray = next < length ? side * stride * Between(dice, 0.12f, 0.36f) : 0;
        const Point corner = Toward(Toward(from, heading, next), heading + FullTurn / 4, stray);
        // Each piece starts where the one before ended, and the factors match there: 1.15 where a
        // stride meets a hook, 0.7 where a hook meets a stride. The root is thinner still.
        trunk.push_back({joint ? trunk.back().To : from, corner,
            radiusAt(way)
                * (joint % 2    ? 1.15f
                        : joint ? 0.7f
                                : 0.4f),
            radiusAt(next) * (joint % 2 ? 0.7f : 1.15f)});
        way = next;
    }
    // Forks start in the first two thirds of the trunk and have no forks of their own. They are
    // added to `tapers` and not to `trunk`, which keeps the reference `at` valid and later forks
    // off earlier ones.
    for (int fork = 0; fork < forks && !trunk.empty(); ++fork, side = -side) {
        const Taper& at = trunk[dice.Roll(0, int(trunk.size()) * 2 / 3)];
        const float angle = heading + side * Between(dice, 28, 58) * Degrees;
        Zigzag(tapers, at.To, Toward(at.To, angle, std::min(34.f, length * Between(dice, 0.25f, 0.45f))), at.ToRadius * 0.5f, 0,
            dice);
    }
    tapers.insert(tapers.end(), trunk.begin(), trunk.end());
}

}

void PixelMapsPen::Shade(Words& words, const std::function<float(float x, float y)>& tone)
{
    // A word may name a whole ramp, so the index counts through the tones of all words in a row.
    Ramp colours;
    do {
        const Ramp more = Tones(words.Text());
        colours.insert(colours.end(), more.begin(), more.end());
    } while (words.More());
    Picture layer(picture.Width, picture.Height);
    for (int y = 0; y < layer.Height; ++y)
        for (int x = 0; x < layer.Width; ++x) {
            const Point at = Source(x, y);
            // The index is cut down to a whole number: 0.9 is the first colour, 2.7 the third.
            // Values past the end take the last colour.
            if (const float value = tone(at.X, at.Y); value >= 0 && (!kept || picture.Get(x, y).a))
                layer.Set(x, y, colours[std::min(size_t(value), colours.size() - 1)]);
        }
    // The layer holds this shape alone, so the outline doesn't run around what was painted before.
    if (edged)
        ::Outline(layer, edge);
    Blend(picture, layer);
}

// Centre, radii, age from 0 to 1, rise, seed, the tone of its body, how many tones hotter its heart is.
// Billows swell, drift apart and up, and end: they unwind into curls, crumble to dust from below, or hollow out to bubbles.
void PixelMapsPen::Smoke(Words& words, Ending ending)
{
    // Hollow is the radius of the empty middle; at 0 or below the billow is full. Heat decides
    // which billow lies in front and how bright it is when lit from within.
    struct Billow {
        Point Centre;
        float Radius, Hollow, Heat;
    };
    // The values in braces are read from left to right, which the language guarantees. Plain
    // function arguments would have no such order.
    const Point centre{words.Number(), words.Number()};
    const float rx = words.Number(), ry = words.Number(), age = words.Number(), rise = words.Number();
    const uint32_t seed = words.Whole();
    const float body = words.Number(), heart = words.Number();

    Dice dice(seed);
    // With radii of 20 and 10 a billow measures 1.6 + 2.2 + 1.2 = 5 pixels, and the cloud gets
    // int(200 / 25 * 1.7) + 4 = 17 of them.
    const float size = std::min(1.6f + std::min(rx, ry) * 0.22f + std::max(rx, ry) * 0.06f, 12.f),
                grown = 0.55f + 0.5f * Braked(age);
    const int count = int(rx * ry / (size * size) * 1.7f) + 4;
    std::vector<Billow> billows;
    std::vector<Taper> curls;
    for (int i = 0; i < count; ++i) {
        // The square root spreads the billows evenly over the area, and steps of 2.4 radians,
        // close to the golden angle, keep them from lining up in spokes.
        const float out = std::sqrt((i + 0.3f) / count), angle = i * 2.4f + seed + Between(dice, -0.4f, 0.4f);
        const float far = out * grown * Between(dice, 0.78f, 1.08f), life = age * Between(dice, 0.85f, 1.25f);
        const float radius
            = size * (1.35f - 0.6f * out) * Between(dice, 0.62f, 1.3f) * (0.45f + 0.6f * grown) * (1 - 0.45f * life * life);
        const Point at{centre.X + std::cos(angle) * far * (rx - size * 0.4f),
            centre.Y + std::sin(angle) * far * (ry - size * 0.4f) - rise * age * Between(dice, 0.5f, 1.2f)};
        // Stays 0 until a billow has lived 0.34, then reaches 1 at a life of 1. It may pass 1,
        // because some billows age faster than the cloud.
        const float eaten = std::max(0.f, life - 0.34f) / 0.66f;
        // All rolls of a billow are made before the tests below, even those that an ending doesn't
        // use. A roll that depended on age would make the rest of the cloud jump between frames.
        const float stray = Between(dice, -0.7f, 0.7f), heat = 1 - out + Between(dice, -0.18f, 0.18f);
        // Dust billows grow, as they are removed by dithering later. Bubbles keep 0.4 of their
        // radius at 1, and curling ones are gone at 0.8.
        const float left = ending == Ending::Dust ? 1 + 0.7f * eaten : 1 - eaten * (ending == Ending::Holes ? 0.6f : 1.25f);
        const float shown = radius * left;
        // Bubbles burst in four groups, at 0.45, 0.67, 0.89 and 1.11.
        const bool hasPopped = ending == Ending::Holes && eaten > 0.45f + 0.22f * float(i % 4);
        // Two groups of four hollow out, with a rim of at least 1.1 pixels: at 0.5 eaten, a radius
        // of 6 gets a hollow of 4.8.
        if (shown > (eaten > 0 ? 1.6f : 0) && !hasPopped)
            billows.push_back(
                {at, shown, ending == Ending::Holes && i % 4 > 1 ? std::min(shown - 1.1f, shown * (eaten * 3 - 0.7f)) : 0, heat});
        // One billow in four unwinds. Its thread starts at the billow's lower edge and heads up
        // and away from the cloud's centre.
        if (ending == Ending::Curls && i % 4 == 1 && eaten > 0.12f && eaten < 1.1f) {
            const float side = at.X < centre.X ? -1 : 1, spent = std::min(eaten, 1.f);
            Curl(curls, {at.X, at.Y + radius}, -FullTurn / 4 + side * 0.5f + stray * 0.6f, side, size * (4.4f + stray * 2),
                size * 0.36f * (1.05f - spent), spent);
        }
    }
    // Hot and low billows come first and so lie in front, since billowAt returns the first hit.
    std::ranges::sort(billows, std::greater(), [&](const Billow& b) { return b.Heat + b.Centre.Y / ry; });

    // The pointer leads into `billows`, which must not change from here on. A place in a hollow
    // passes on to the billows behind.
    const auto billowAt = [&](float x, float y) -> const Billow* {
        for (const Billow& billow : billows)
            if (const float away = Distance({x, y}, billow.Centre); away < billow.Radius && away >= billow.Hollow)
                return &billow;
        return nullptr;
    };
    Shade(words, [&](float px, float py) {
        // Bends the place that is looked up, not the billows. The ragged edges grow with the
        // square of the age, while bubbles stay nearly round.
        const float wind = size * (0.04f + (ending == Ending::Holes ? 0 : 0.42f) * age * age), grain = size * 0.9f + 1;
        const float x = px + wind * Noise(px / grain, py / grain + age, seed),
                    y = py + wind * 0.6f * Noise(px / grain, py / grain + age, seed + 1);
        const Billow* billow = billowAt(x, y);
        // A pixel with no covered neighbour on its four sides is dropped as a speck, though a curl
        // may still show there. Curls are measured at the unbent place.
        if (!billow || (!billowAt(x - 1, y) && !billowAt(x + 1, y) && !billowAt(x, y - 1) && !billowAt(x, y + 1))) {
            const float depth = DepthIn(curls, px, py);
            return depth < 0 ? Nothing : body + (depth > 0.7f ? 1 : 0);
        }
        const float r = billow->Radius;
        if (ending == Ending::Dust) {
            const float low = (y - centre.Y + rise * age) / ry, rim = Distance({x, y}, billow->Centre) / r;
            // Grows with age, towards the bottom and towards a billow's rim. Compared with the
            // dither pattern, it lets more and more pixels go. The pattern uses the unbent place,
            // so it stays a regular grid.
            const float gone = (age - 0.62f) * 2.6f + 0.3f * low + 0.35f * (rim - 0.5f);
            if (age > 0.45f && std::round(gone * 4) / 4 > DitherAt(int(px + 64), int(py + 64)))
                return Nothing;
        }
        if (billow->Hollow > 0)
            return body + 1;
        if (heart > 0) { // lit from within
            const float away = Distance({x, y}, {billow->Centre.X - r * 0.15f, billow->Centre.Y - r * 0.4f}) / r;
            const float near = 1 - std::hypot((x - centre.X) / rx, (y - centre.Y + rise * age * 0.8f) / ry) / grown;
            // Held at 0, because a negative tone would punch a clear hole into the smoke.
            return std::max(0.f, body + heart * (billow->Heat + near) / 2 + (away < 0.78f ? 0.8f : away < 1.12f ? -0.2f : -1));
        }
        // If a short step down and to the right leaves the cloud, the place is on its underside
        // and gets one tone less. The step becomes flatter with age.
        const bool isUnderside = !billowAt(x + size * 0.12f, y + size * 0.42f * (1 - age));
        const float away = Distance({x, y}, {billow->Centre.X - r * 0.3f, billow->Centre.Y - r * 0.5f}) / r;
        return std::max(0.f,
            body
                + (isUnderside                                                             ? -1
                        : away < (billow->Centre.Y < centre.Y + ry * 0.2f ? 0.76f : 0.56f) ? 1
                                                                                           : 0));
    });
}

// Centre, reach, thickness, rays, direction in degrees from the right, how much it leans that way, age, seed.
// Long and short rays take turns. With age they leave the centre and thin out to needles.
void PixelMapsPen::Burst(Words& words)
{
    const Point centre{words.Number(), words.Number()};
    const float reach = words.Number(), thickness = words.Number();
    const int count = words.Whole();
    const float direction = words.Number() * Degrees, lean = words.Number(), age = words.Number();
    Dice dice(words.Whole());
    std::vector<Taper> rays;
    for (int i = 0; i < count; ++i) {
        // Brings the angle into the range from minus to plus half a turn around the main
        // direction, so that leaning treats both sides alike.
        const float even = std::remainder((i + Between(dice, -0.3f, 0.3f)) * FullTurn / count, FullTurn);
        // The sine draws rays towards the main direction. Odd rays are the short ones.
        const float aside = even - lean * 0.6f * std::sin(even),
                    share = i % 2 ? Between(dice, 0.42f, 0.66f) : Between(dice, 0.78f, 1);
        // With a lean of 1, a ray to the side has half its length and one straight back has none.
        const float length = reach * share * (1 - lean * (1 - std::cos(aside)) / 2);
        // At age 0.5 the tail is halfway to the tip, at age 1 it has covered 0.9 of the way.
        const float tip = length * (0.8f + 0.2f * Braked(age)), tail = tip * 0.9f * std::pow(age, 0.85f);
        // The second limit ties the radius to the length that is left, so short rays stay slender.
        // The added 0.35 keeps old rays from vanishing.
        const float radius = std::min(thickness / 2 * share * (1 - age), (tip - tail) / (age > 0 ? 9 : 5)) + 0.35f;
        const Point widest = Toward(centre, direction + aside, std::lerp(tail, tip, age > 0 ? 0.3f + 0.4f * age : 0.1f));
        // Two pieces back to back, both from the widest place. At age 0 the inner one keeps its
        // full radius, so the rays merge at the centre.
        rays.push_back({widest, Toward(centre, direction + aside, tip), radius, 0.25f});
        rays.push_back({widest, Toward(centre, direction + aside, tail), radius, age > 0 ? 0.25f : radius});
    }
    // The factors are positive, so places outside stay negative and clear. Age raises the tone,
    // which keeps thin needles bright.
    Shade(words, [&](float x, float y) { return DepthIn(rays, x, y) * std::max(1.5f, 2.4f - thickness / 8) * (1 + age); });
}

// From, to, width at its root, forks, seed. The first colour is a glow around it.
void PixelMapsPen::Bolt(Words& words)
{
    const Point from{words.Number(), words.Number()}, to{words.Number(), words.Number()};
    const float width = words.Number();
    const int forks = words.Whole();
    Dice dice(words.Whole());
    std::vector<Taper> tapers;
    Zigzag(tapers, from, to, width / 2, forks, dice);
    Shade(words, [&](float x, float y) {
        const float depth = DepthIn(tapers, x, y);
        // Index 0 is kept for the glow, up to 0.95 pixels outside. Inside, a width of 8 gives 1 +
        // 2 * 2.2 / 2 = 3.2 at a depth of 2, the fourth colour.
        return depth < 0 ? (depth > -0.95f ? 0 : Nothing) : 1 + depth * 2.2f / std::max(1.f, width / 4);
    });
}

// From its root to its tip, width, phase (a loop from 0 to 1), seed, how many tones its heart has.
// Tongues wave, stretch and let go of their tips.
void PixelMapsPen::Flame(Words& words)
{
    struct Tongue {
        float Side, Length, Radius, Phase;
    };
    const Point root{words.Number(), words.Number()}, tip{words.Number(), words.Number()};
    const float width = words.Number(), phase = words.Number();
    Dice dice(words.Whole());
    // At least 1, so a flame whose tip lies on its root doesn't divide by 0.
    const float heat = words.Number(), length = std::max(1.f, Distance(root, tip));
    const Point axis{(tip.X - root.X) / length, (tip.Y - root.Y) / length};
    // An odd number, so that one tongue stands in the middle: a width of 30 gives int(3.33) * 2 +
    // 1 = 7, and the fourth has Side 0.
    const int count = std::clamp(int(width / 9) * 2 + 1, 3, 9);
    std::vector<Tongue> tongues;
    for (int i = 0; i < count; ++i) {
        const float side = 2.f * i / (count - 1) - 1;
        tongues.push_back({side, length * (1 - std::abs(side) * Between(dice, 0.25f, 0.5f)),
            width * (0.12f + 0.42f / count) * (1.2f - 0.45f * std::abs(side)), phase + i * 0.38f + Between(dice, 0, 0.2f)});
    }
    Shade(words, [&](float x, float y) {
        // Turns the place into the flame's own directions: along its axis from root to tip, and
        // across it.
        const float along = (x - root.X) * axis.X + (y - root.Y) * axis.Y, across = (y - root.Y) * axis.X - (x - root.X) * axis.Y;
        float most = Nothing;
        for (const Tongue& tongue : tongues) {
            const float up = along / tongue.Length;
            if (up < -0.3f || up > 1)
                continue;
            // The phase enters the shape through this wave alone. A phase greater by 1 shifts it
            // by a full turn, so the last frame leads back to the first.
            const float wave = (up * std::max(1.3f, tongue.Length / 34) - tongue.Phase) * FullTurn, ahead = std::max(0.f, up);
            // The sway is multiplied by the way up, so the root stands still while the tip swings.
            const float middle = tongue.Side * width * 0.36f * std::min(1.f, 0.45f + ahead * 2.2f)
                + std::sin(wave) * ahead * std::min(width * 0.16f, 4.5f);
            // Below the root the tongue closes in a round foot; above, it narrows to nothing at
            // the tip.
            const float belly
                = along < 0 ? std::sqrt(std::max(0.f, 1 - std::pow(along / tongue.Radius, 2.f))) : 1 - std::pow(up, 1.7f);
            // Subtracts a waist that travels with the wave. Where the radius falls below 0 the
            // tongue is cut, and the piece above it floats free.
            const float radius
                = tongue.Radius * (belly - 0.42f * ahead * (1 - ahead * 0.6f) * (1 + std::sin(wave + 1.2f)) * 1.3f);
            if (const float depth = radius - std::abs(across - middle); depth > 0)
                most = std::max(most, depth / tongue.Radius * heat * (1.25f - 0.45f * ahead - 0.3f * std::abs(tongue.Side)));
        }
        return most;
    });
}

// Start, reach, direction and spread in degrees, count, size, age, how far they fall, seed: drops, embers, splinters.
void PixelMapsPen::Spray(Words& words)
{
    const Point start{words.Number(), words.Number()};
    const float reach = words.Number(), direction = words.Number(), spread = words.Number();
    const int count = words.Whole();
    const float size = words.Number(), age = words.Number(), fall = words.Number();
    Dice dice(words.Whole());
    std::vector<Taper> drops;
    for (int i = 0; i < count; ++i) {
        // Each drop has its own slice of the spread, which avoids clumps. With a spread of 90 and
        // 3 drops around direction 0, the first flies between -42 and -18 degrees.
        const float angle = (direction + spread * ((i + Between(dice, 0.1f, 0.9f)) / count - 0.5f)) * Degrees;
        const float far = reach * Between(dice, 0.45f, 1), left = 1 - std::pow(age * Between(dice, 0.75f, 1.1f), 2.f);
        const float radius = size / 2 * Between(dice, 0.55f, 1) * left;
        // Gives the place at any time, so the trail can be aimed at where the drop was 0.14
        // earlier and follows the curve of its fall.
        const auto placeAt = [&](float time) {
            const Point flown = Toward(start, angle, far * (0.2f + 0.8f * Braked(time * 0.8f)));
            return Point{flown.X, flown.Y + fall * time * time};
        };
        const Point head = placeAt(age), before = placeAt(std::max(0.f, age - 0.14f));
        const float trail = std::min(Distance(head, before), size * 2.2f);
        // Drops that have nearly faded are left out; the others keep a radius of at least 0.65 so
        // they still cover pixels.
        if (left > 0.1f)
            drops.push_back(
                {head, Toward(head, std::atan2(before.Y - head.Y, before.X - head.X), trail), std::max(radius, 0.65f), 0.35f});
    }
    Shade(words, [&](float x, float y) { return DepthIn(drops, x, y) * 2; });
}

// Start, reach, direction and spread in degrees, count, size, age, how far they fall, seed.
// A crown of liquid: its points grow to strings with a drop at the end, and the strings tear into beads.
void PixelMapsPen::Splash(Words& words)
{
    constexpr int Beads = 14;
    const Point start{words.Number(), words.Number()};
    const float reach = words.Number(), direction = words.Number(), spread = words.Number();
    const int count = words.Whole();
    const float size = words.Number(), age = words.Number(), fall = words.Number();
    Dice dice(words.Whole());
    std::vector<Taper> strings;
    for (int i = 0; i < count; ++i) {
        const float angle = (direction + spread * ((i + Between(dice, 0.25f, 0.75f)) / count - 0.5f)) * Degrees;
        const float far = reach * (i % 2 ? Between(dice, 0.5f, 0.72f) : Between(dice, 0.8f, 1)) * (0.3f + 0.7f * Braked(age));
        const float drop = size / 2 * Between(dice, 0.7f, 1) * (1 - age * age), ripple = Between(dice, 0, 6);
        // `way` runs along the string from 0 at its root to 1 at its end. The end sags most, and
        // more with age.
        const auto placeAt = [&](float way) {
            const Point flown = Toward(start, angle, far * way);
            return Point{flown.X, flown.Y + fall * (0.2f + age * age) * std::pow(way, 2.6f)};
        };
        const auto radiusAt = [&](float way) {
            // The thick root thins out and, past an age of about 0.48, turns into a loss, so the
            // strings tear at the root first.
            const float root = 2.1f * (1 - way) * (1 - way) * (1 - 2.1f * age);
            // The sine swells and pinches the string more and more with age.
            return size / 2 * (root + 0.5f - 0.72f * age + 0.42f * age * std::sin(way * 19 + ripple));
        };
        for (int bead = 0; bead < Beads; ++bead) {
            const float from = float(bead) / Beads, to = float(bead + 1) / Beads;
            // Pieces too thin at both ends are left out, and these gaps part the string into
            // beads.
            if (std::max(radiusAt(from), radiusAt(to)) > 0.6f)
                strings.push_back({placeAt(from), placeAt(to), radiusAt(from), radiusAt(to)});
        }
        strings.push_back({placeAt(1), placeAt(1 - drop * 2 / far), drop, drop * 0.3f});
    }
    Shade(words, [&](float x, float y) {
        const float depth = DepthIn(strings, x, y);
        if (depth < 0)
            return Nothing;
        // Compares the depth one pixel further to the lower right, away from the light. Where it
        // gets deeper, the place lies on the lit upper left side.
        const float lit = DepthIn(strings, x + 0.8f, y + 0.6f) - depth; // 1 where it faces the lamp
        return lit > 0.6f && depth > 0.8f && depth < 2 ? 3.f : lit > 0.05f ? 2.f : lit > -0.5f || depth > 1.2f ? 1.f : 0.f;
    });
}

// Start, reach, direction and spread in degrees, count, size, age, how far they fall, seed.
// Hard pieces that tumble, with a dark face, a light one and an edge that glints: sugar, stones, paper.
void PixelMapsPen::Shards(Words& words)
{
    struct Shard {
        Point At;
        float Angle, Length, Width;
    };
    const Point start{words.Number(), words.Number()};
    const float reach = words.Number(), direction = words.Number(), spread = words.Number();
    const int count = words.Whole();
    const float size = words.Number(), age = words.Number(), fall = words.Number();
    Dice dice(words.Whole());
    std::vector<Shard> shards;
    for (int i = 0; i < count; ++i) {
        const float angle = (direction + spread * ((i + Between(dice, 0.1f, 0.9f)) / count - 0.5f)) * Degrees;
        const Point flown = Toward(start, angle, reach * Between(dice, 0.45f, 1) * (0.15f + 0.85f * Braked(age * 0.85f)));
        const float length = size / 2 * Between(dice, 0.5f, 1) * (1 - 0.5f * std::pow(age, 4.f)), spin = Between(dice, -9, 9);
        // The age at which a shard vanishes is rolled for each one, whether it is still there or
        // not, so the shards after it keep their values.
        if (age < Between(dice, 0.8f, 1.2f))
            shards.push_back({{flown.X, flown.Y + fall * age * age}, angle + spin * age, length,
                length * (0.4f + 0.4f * std::abs(std::cos(spin * age * 1.7f + i)))});
    }
    Shade(words, [&](float x, float y) {
        for (const auto& [at, angle, length, width] : shards) {
            // Turns the place into the shard's directions and scales it, so that the outline lies
            // at 1. The two halves slant differently, which makes the piece irregular. The first
            // shard that holds the place hides the others.
            const float dx = x - at.X, dy = y - at.Y, along = (dx * std::cos(angle) + dy * std::sin(angle)) / length;
            const float across = (dy * std::cos(angle) - dx * std::sin(angle)) / width;
            if (across < 0 ? std::abs(along + across * 0.4f) - across < 1 : std::abs(along - across * 0.5f) + across < 1)
                return across * std::cos(angle) > 0.1f ? 0.f : along > 0.1f ? 2.f : 1.f;
        }
        return Nothing;
    });
}

// Where they hang, how widely, how far they fall, count, size, age, seed: thick drops that draw a thread, and tear off.
void PixelMapsPen::Drips(Words& words)
{
    const Point start{words.Number(), words.Number()};
    const float width = words.Number(), fall = words.Number();
    const int count = words.Whole();
    const float size = words.Number(), age = words.Number();
    Dice dice(words.Whole());
    std::vector<Taper> drips;
    for (int i = 0; i < count; ++i) {
        // Puts the thread on the middle of a pixel column, so that it stays a sharp line.
        const float x = std::floor(start.X + width * ((i + Between(dice, 0.1f, 0.9f)) / count - 0.5f)) + 0.5f;
        const float high = fall * Between(dice, 0.6f, 1.15f), life = age * Between(dice, 0.9f, 1.3f) - Between(dice, 0, 0.25f);
        // The square makes the drop speed up: with a fall and height of 40, it is 10 pixels down
        // at a life of 0.5 and on the ground at 1.
        const float radius = size / 2 * Between(dice, 0.6f, 1), ground = start.Y + fall, y = ground - high * (1 - life * life);
        // Below 0 the drop hasn't formed yet. From 1 to 1.25 two small splashes stand beside the
        // place where it landed.
        if (life > 0 && life < 1) {
            drips.push_back({{x, y}, {x, y - radius * 2.4f}, radius, 0.5f});
            // The thread above the drop shortens as the life nears 1.
            drips.push_back({{x, y}, {x, std::max(ground - high * 1.1f, y - high * 0.6f * (1 - life) - radius * 3)}, 0.6f, 0.5f});
        } else if (life >= 1 && life < 1.25f)
            for (const float side : {-1.f, 1.f})
                drips.push_back({{x + side * radius * 2, ground - radius * 1.6f}, {x + side, ground}, radius * 0.5f, 0.5f});
    }
    Shade(words, [&](float x, float y) {
        const float depth = DepthIn(drips, x, y);
        // The last comparison gives 1 or 0 as the colour index.
        return depth < 0 ? Nothing : depth > 0.7f && DepthIn(drips, x + 1, y + 0.6f) > depth + 0.3f ? 2.f : depth > 0.45f;
    });
}

// From its root to its tip, width: a prism with three faces and a cut point, in four colours from shade to glint.
void PixelMapsPen::Crystal(Words& words)
{
    const Point root{words.Number(), words.Number()}, tip{words.Number(), words.Number()};
    // Root and tip must differ, since the axis is divided by their distance.
    const float half = words.Number() / 2, length = Distance(root, tip), point = std::min(length * 0.45f, half * 3);
    const Point axis{(tip.X - root.X) / length, (tip.Y - root.Y) / length};
    Shade(words, [&](float x, float y) {
        const float along = (x - root.X) * axis.X + (y - root.Y) * axis.Y, across = (y - root.Y) * axis.X - (x - root.X) * axis.Y;
        // The body narrows slowly and the point evenly down to 0. With a length of 40 and a width
        // of 10 the point is 15 long, so at 30 the half width is 5 * 10 / 15 = 3.3.
        const float side = across / (half * std::min(1.15f - 0.3f * along / length, (length - along) / point));
        if (along < -half || along >= length || std::abs(side) > 1)
            return Nothing;
        const bool isCut = length - along < point * (1.05f - 0.3f * std::abs(side));
        // A slanting streak every 24 pixels. The added half * 9 keeps the sum above 0 for a
        // crystal longer than it is wide, as fmod would return negative values otherwise.
        const bool isFlaw = std::fmod(along + across * 1.2f + half * 9, 24.f) < 2.6f;
        // A cut or a flaw adds one tone, not two, so the index ends at 3, the glint.
        return (side < -0.35f ? 2.f : side < 0.35f ? 1.f : 0.f) + (isCut || (isFlaw && side < 0.35f));
    });
}

// From its neck to the tip of its tail, width, how far it swings, waves, phase (a loop from 0 to 1), height of its crest,
// `scales`, `stripes`, `strands` or `diamonds`. Four colours: skin, pattern, belly and crest, rim.
void PixelMapsPen::Serpent(Words& words)
{
    constexpr int Bones = 120;
    const Point neck{words.Number(), words.Number()}, tail{words.Number(), words.Number()};
    const float half = words.Number() / 2, swing = words.Number(), waves = words.Number(), phase = words.Number();
    const float crest = words.Number();
    const std::string pattern = words.Text();
    std::vector<Point> spine;
    std::vector<float> way;
    for (int i = 0; i <= Bones; ++i) {
        // The swing grows over the first two ninths of the body, so the neck holds still. A phase
        // of 1 gives the same spine as 0.
        const float share = float(i) / Bones, aside = std::min(1.f, share * 4.5f) * std::sin((share * waves - phase) * FullTurn);
        spine.push_back({std::lerp(neck.X, tail.X, share), std::lerp(neck.Y, tail.Y, share) + swing * aside});
        // The length along the bent spine, so that patterns keep their spacing in the curves. Neck
        // and tail must not coincide, as the total is a divisor.
        way.push_back(i ? way.back() + Distance(spine[i - 1], spine[i]) : 0);
    }
    Shade(words, [&](float x, float y) {
        float away = 9999, along = 0, up = 0;
        for (int i = 0; i < Bones; ++i) {
            const Point a = spine[i], b = spine[i + 1];
            float part;
            if (const float distance = DistanceToSegment(x, y, a.X, a.Y, b.X, b.Y, part); distance < away) {
                away = distance;
                along = std::lerp(way[i], way[i + 1], part);
                // The distance gets a sign for the side of the spine: positive is above it when
                // the tail lies to the left of the neck.
                up = std::copysign(distance, (b.X - a.X) * (y - a.Y) - (b.Y - a.Y) * (x - a.X));
            }
        }
        const float share = along / way.back(), radius = 0.6f + half * (1 - std::pow(share, 1.7f)), side = up / radius;
        const auto saw = [](float value) { return value - std::floor(value); };
        if (away > radius) {
            // Saw teeth 11 pixels apart that lean along the body and become lower towards the
            // tail. Places past either end have a share of exactly 0 or 1 and get no crest.
            const float over = away - radius, height = crest * (1 - 0.55f * share) * saw((along - over * 1.1f) / 11);
            return up > 0 && over < height && share > 0 && share < 1 ? 2.f : Nothing;
        }
        if (away > radius - 1.6f)
            return 3.f;
        if (pattern == "stripes")
            return saw((along - std::abs(side) * 4) / 11) < 0.36f ? 2.f : 0.f;
        if (pattern == "strands") {
            // The noise is stretched 34 along the body and 2.6 across it, which draws it out into
            // strands.
            const float streak = Noise(along / 34 - phase * 2, up / 2.6f, 3);
            return streak > 0.3f ? 2.f : streak > -0.15f ? 1.f : 0.f;
        }
        // Stripes and strands have returned by now, so the belly with its cross lines belongs to
        // the other patterns.
        if (side < -0.3f)
            return saw(along / 6) < 0.24f ? 1.f : 2.f;
        if (pattern == "diamonds") {
            const float out = std::abs(saw(along / 17) - 0.5f) * 2 + std::abs(side - 0.32f) * 1.7f;
            return out < 0.38f ? 3.f : out < 0.9f ? 1.f : 0.f;
        }
        const float row = up / 6, scale = saw(row) - 0.5f;
        // Every other row is moved by half a scale, like bricks, and the square bends the lines
        // into arcs. Any pattern name not handled above ends up here.
        return saw(along / 8 + std::floor(row) / 2 + scale * scale * 2.2f) < 0.3f ? 1.f : 0.f;
    });
}

// Centre, radius, thickness, flatness, age, seed: a wave over the ground, thick in front, jagged, and torn more and more.
void PixelMapsPen::Shock(Words& words)
{
    const Point centre{words.Number(), words.Number()};
    const float radius = words.Number(), thickness = words.Number(), flat = words.Number(), age = words.Number();
    const uint32_t seed = words.Whole();
    Shade(words, [&](float x, float y) {
        // Dividing by the flatness, which must be above 0, makes the ellipse a circle. The lower
        // limit keeps the centre from dividing by 0.
        const float dx = x - centre.X, dy = (y - centre.Y) / flat, away = std::max(0.01f, std::hypot(dx, dy));
        const float cos = dx / away, sin = dy / away;
        // What is left of the wave in this direction: more in front, less with age. The noise is
        // looked up by cosine and sine, so it closes around the ring without a seam.
        const float left = 0.95f + 0.3f * sin - age + (0.3f + 0.6f * age) * Noise(cos * 3.4f + 9, sin * 2 + 9, seed);
        const float half = thickness / 2 * std::min(left, 1.3f);
        const float middle = radius - thickness * (0.7f + 0.35f * Noise(cos * 8 + 9, sin * 3 + 9, seed + 1));
        // 1 at the sides and the root of the flatness in front and behind. With a flatness of
        // 0.25, a pixel up or down counts 4 in distance but 2 in depth.
        const float squeeze = std::hypot(cos, sin * std::sqrt(flat)) / std::hypot(cos, sin / flat) / std::hypot(cos, sin * flat);
        const float depth = half - std::abs(away - middle) * squeeze;
        // Where the wave has become too thin it is left out, which tears the gaps.
        return half < 0.5f || depth < 0 ? Nothing : depth * 1.1f;
    });
}

// A ramp of five tones. What is drawn turns to tubes of light: bright lines get a white-hot heart and a glow,
// dark planes a breath of colour. What is half clear already stays as it is.
void PixelMapsPen::Neon(Words& words)
{
    constexpr int Reach = 4;
    const Ramp tones = Tones(words.Text());
    // A copy, so that the glow is measured from the lines as drawn and not from pixels changed in
    // this loop.
    const Picture drawn = picture;
    const auto isLit
        = [&](int x, int y) { return std::ranges::find(tones.begin() + 2, tones.end(), drawn.Get(x, y)) != tones.end(); };
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            const Pixel pixel = drawn.Get(x, y);
            // Stays at 5 if no bright pixel lies within reach.
            float away = Reach + 1;
            for (int dy = -Reach; dy <= Reach; ++dy)
                for (int dx = -Reach; dx <= Reach; ++dx)
                    if (isLit(x + dx, y + dy))
                        away = std::min(away, std::hypot(float(dx), float(dy)));
            // The order of the tests counts. Bright pixels come first, then their direct
            // neighbours; other opaque pixels are replaced by a faded tone even out of reach, and
            // what remains gets a glow laid over it. The limit of 2.3 takes in a knight's move,
            // 2.24, but not two steps diagonally, 2.83.
            if (away == 0)
                picture.Set(x, y, tones.at(pixel == tones[2] ? 3 : 4));
            else if (away <= 1)
                picture.Set(x, y, tones[2]);
            else if (pixel.a == 255)
                picture.Set(x, y, Faded(tones[1], away < 2.3f ? 0.85f : 0.42f));
            else if (away <= Reach)
                picture.Set(x, y, Over(Faded(tones[away < 2.3f ? 2 : 1], away < 2.3f ? 0.5f : 0.3f), pixel));
        }
}
