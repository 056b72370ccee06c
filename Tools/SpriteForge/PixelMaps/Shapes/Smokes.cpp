#include "Effects.h"

using namespace Forge;

namespace PixelMaps {

namespace {

// A part of a cloud.
struct Billow {
    int Number;
    Point Centre;
    float Radius;
    float Heat;       // 1 in the middle of the cloud
    float Stray;      // what makes it differ from its neighbours
    float Ended;      // 0 until its end begins, 1 when it is over
    float Hollow = 0; // the radius of the hole in it

    bool Holds(Point at) const
    {
        const float away = Distance(at, Centre);
        return away < Radius && away >= Hollow;
    }
};

// Billows that swell, drift apart and up, and end. Each kind of cloud below ends them in its own way.
class Cloud {
public:
    explicit Cloud(Words& words);
    virtual ~Cloud() = default;

    void Draw(Canvas& canvas, Words& words);

protected:
    // Changes a billow that has begun to end. Returns whether it is still there.
    virtual bool End(Billow& billow) = 0;
    // Returns by how many pixels the wind bends the cloud's outline.
    virtual float Wind() const { return size * (0.04f + 0.42f * age * age); }
    // Returns whether a place of a billow has been blown away. The second point is the pixel that shows the place.
    virtual bool IsGone(const Billow&, Point, Point) const { return false; }

    const Point centre;
    const float radiusX, radiusY, age, rise;
    const uint32_t seed;
    const float size; // of a billow
    std::vector<Taper> threads;

private:
    void Swell();
    const Billow* Find(Point at) const;
    float ToneAt(Point pixel) const;
    float Glow(const Billow& billow, Point at) const;
    float Shade(const Billow& billow, Point at) const;

    const float body, heart; // the tone of its body, and how many tones hotter its heart is
    const float grown = 0.55f + 0.5f * Braked(age);
    std::vector<Billow> billows; // the nearest first
};

// Arguments: centre, radii, age from 0 to 1, rise, seed, tone of the cloud's body, how many tones hotter its heart is, colours
Cloud::Cloud(Words& words)
    : centre(words.Corner())
    , radiusX(words.Number())
    , radiusY(words.Number())
    , age(words.Number())
    , rise(words.Number())
    , seed(words.Whole())
    , size(std::min(1.6f + std::min(radiusX, radiusY) * 0.22f + std::max(radiusX, radiusY) * 0.06f, 12.f))
    , body(words.Number())
    , heart(words.Number())
{
}

void Cloud::Draw(Canvas& canvas, Words& words)
{
    Swell();
    canvas.Shade(words, [this](float x, float y) { return ToneAt({x, y}); });
}

void Cloud::Swell()
{
    Dice dice(seed);
    const int count = int(radiusX * radiusY / (size * size) * 1.7f) + 4;
    for (int i = 0; i < count; ++i) {
        const float out = std::sqrt((i + 0.3f) / count), angle = i * 2.4f + seed + Between(dice, -0.4f, 0.4f);
        const float far = out * grown * Between(dice, 0.78f, 1.08f), life = age * Between(dice, 0.85f, 1.25f);
        const float radius
            = size * (1.35f - 0.6f * out) * Between(dice, 0.62f, 1.3f) * (0.45f + 0.6f * grown) * (1 - 0.45f * life * life);
        const Point at{centre.X + std::cos(angle) * far * (radiusX - size * 0.4f),
            centre.Y + std::sin(angle) * far * (radiusY - size * 0.4f) - rise * age * Between(dice, 0.5f, 1.2f)};
        const float stray = Between(dice, -0.7f, 0.7f), heat = 1 - out + Between(dice, -0.18f, 0.18f);
        Billow billow{i, at, radius, heat, stray, std::max(0.f, life - 0.34f) / 0.66f};
        const bool isThere = End(billow);
        if (isThere && billow.Radius > (billow.Ended > 0 ? 1.6f : 0))
            billows.push_back(billow);
    }
    std::ranges::sort(billows, std::greater(), [&](const Billow& b) { return b.Heat + b.Centre.Y / radiusY; });
}

const Billow* Cloud::Find(Point at) const
{
    const auto found = std::ranges::find_if(billows, [at](const Billow& billow) { return billow.Holds(at); });
    return found == billows.end() ? nullptr : &*found;
}

float Cloud::ToneAt(Point pixel) const
{
    const float wind = Wind(), grain = size * 0.9f + 1;
    const Point at{pixel.X + wind * Noise(pixel.X / grain, pixel.Y / grain + age, seed),
        pixel.Y + wind * 0.6f * Noise(pixel.X / grain, pixel.Y / grain + age, seed + 1)};
    const Billow* billow = Find(at);
    const auto isSpeck = [&] { // a single pixel
        return !Find({at.X - 1, at.Y}) && !Find({at.X + 1, at.Y}) && !Find({at.X, at.Y - 1}) && !Find({at.X, at.Y + 1});
    };
    if (!billow || isSpeck()) {
        const float depth = DepthIn(threads, pixel.X, pixel.Y);
        return depth < 0 ? Nothing : body + (depth > 0.7f ? 1 : 0);
    }
    if (IsGone(*billow, at, pixel))
        return Nothing;
    if (billow->Hollow > 0)
        return body + 1;
    return std::max(0.f, body + (heart > 0 ? Glow(*billow, at) : Shade(*billow, at)));
}

// Returns how many tones to add in a cloud that is lit from within.
float Cloud::Glow(const Billow& billow, Point at) const
{
    const float r = billow.Radius, away = Distance(at, {billow.Centre.X - r * 0.15f, billow.Centre.Y - r * 0.4f}) / r;
    const float near = 1 - std::hypot((at.X - centre.X) / radiusX, (at.Y - centre.Y + rise * age * 0.8f) / radiusY) / grown;
    return heart * (billow.Heat + near) / 2 + (away < 0.78f ? 0.8f : away < 1.12f ? -0.2f : -1);
}

// Returns how many tones to add in a cloud that is lit from above.
float Cloud::Shade(const Billow& billow, Point at) const
{
    if (!Find({at.X + size * 0.12f, at.Y + size * 0.42f * (1 - age)})) // its underside
        return -1;
    const float r = billow.Radius, away = Distance(at, {billow.Centre.X - r * 0.3f, billow.Centre.Y - r * 0.5f}) / r;
    return away < (billow.Centre.Y < centre.Y + radiusY * 0.2f ? 0.76f : 0.56f) ? 1 : 0;
}

// Adds a thread of smoke that winds tighter towards its end. Its foot dissolves with age.
void Curl(std::vector<Taper>& tapers, Point at, float heading, float side, float length, float radius, float age)
{
    constexpr int Steps = 18;
    const float foot = age * age * 0.55f, end = std::min(1.f, 0.45f + age);
    const auto radiusAt = [&](float way) { return 0.45f + radius * std::sin((way - foot) / (end - foot) * FullTurn / 2); };
    for (int step = 0; step < Steps; ++step) {
        const float from = float(step) / Steps, to = float(step + 1) / Steps;
        const Point next = Toward(at, heading + side * (4.6f * std::pow(to, 3.4f) - 0.9f * std::sin(to * 5)), length / Steps);
        if (from >= foot && to <= end)
            tapers.push_back({at, next, radiusAt(from), radiusAt(to)});
        at = next;
    }
}

// A cloud whose billows unwind into curls.
struct Smoke : Cloud {
    using Cloud::Cloud;

    bool End(Billow& billow) override
    {
        const auto& [x, y] = billow.Centre;
        if (billow.Number % 4 == 1 && billow.Ended > 0.12f && billow.Ended < 1.1f) {
            const float side = x < centre.X ? -1 : 1, spent = std::min(billow.Ended, 1.f);
            Curl(threads, {x, y + billow.Radius}, -FullTurn / 4 + side * 0.5f + billow.Stray * 0.6f, side,
                size * (4.4f + billow.Stray * 2), size * 0.36f * (1.05f - spent), spent);
        }
        billow.Radius *= 1 - billow.Ended * 1.25f;
        return true;
    }
};

// A cloud that crumbles to dust, from below and from the rim of each billow.
struct Soot : Cloud {
    using Cloud::Cloud;

    bool End(Billow& billow) override
    {
        billow.Radius *= 1 + 0.7f * billow.Ended;
        return true;
    }
    bool IsGone(const Billow& billow, Point at, Point pixel) const override
    {
        const float low = (at.Y - centre.Y + rise * age) / radiusY, rim = Distance(at, billow.Centre) / billow.Radius;
        const float gone = (age - 0.62f) * 2.6f + 0.3f * low + 0.35f * (rim - 0.5f);
        return age > 0.45f && std::round(gone * 4) / 4 > DitherAt(int(pixel.X + 64), int(pixel.Y + 64));
    }
};

// A cloud whose billows hollow out to bubbles, which burst one after the other.
struct Foam : Cloud {
    using Cloud::Cloud;

    bool End(Billow& billow) override
    {
        billow.Radius *= 1 - billow.Ended * 0.6f;
        if (billow.Number % 4 > 1)
            billow.Hollow = std::min(billow.Radius - 1.1f, billow.Radius * (billow.Ended * 3 - 0.7f));
        return billow.Ended <= 0.45f + 0.22f * float(billow.Number % 4);
    }
    float Wind() const override { return size * 0.04f; }
};

template <class Kind> void Draw(Canvas& canvas, Words& words)
{
    Kind(words).Draw(canvas, words);
}

}

const Shapes& Smokes()
{
    static const Shapes shapes = {
        {"smoke", Draw<Smoke>},
        {"soot", Draw<Soot>},
        {"foam", Draw<Foam>},
    };
    return shapes;
}

}
