#include "UI/StampedLetters.h"
#include "Core/Clock.h"
#include "UI/PixelFace.h"
#include "UI/PixelPainter.h"
#include "UI/TextLayout.h"

#include <numbers>

// Limits of the label's alpha.
static constexpr float ShowsFrom = 0.2f, FlashesUpTo = 0.5f, DarkensBelow = 0.6f;

static constexpr Vec2 BandMargin{5, 3};
static constexpr int Strand = 2;      // rows of one bristle
static constexpr float Climb = 0.11f; // of thrown letters: rows for each column
static constexpr int ClimbsFrom = 10; // height: lower letters stay on their base line, or they would be misread
static constexpr int HeavyFrom = 8;   // height: a lower number would look like a brick in a heavy outline
static constexpr float SparkRise = 7;
static constexpr double StepsASecond = 12; // of all that glows

// Returns a value from 0 to 1 that looks random, but is always the same for the same number.
static float Dice(int number)
{
    uint32_t bits = uint32_t(number) * 0x9E3779B1u;
    bits = (bits ^ (bits >> 15)) * 0x85EBCA6Bu;
    return float(bits >> 16) / 65536;
}

static Rect Grown(Rect area, Vec2 by)
{
    return {area.x - by.x, area.y - by.y, area.w + 2 * by.x, area.h + 2 * by.y};
}

Vec2 StampedLetters::Margin() const
{
    if (Band.Fill.a <= 0)
        return {3, 3};
    if (Band.Spikes > 0)
        return {float(Band.Spikes), float(Band.Spikes)};
    return BandMargin
        + Vec2{float(Band.Fray + 3), float(Depth + Band.Flames) / 2 + float(Band.Rays + (Band.BulbStep > 0 ? 5 : 2))};
}

Rect StampedLetters::AreaOf(const PixelFace* face, const TextLayout& laid) const
{
    if (!face || Band.Fill.a <= 0)
        return laid.Area;
    float foot = laid.Area.y, top = laid.Area.Max().y;
    for (const TextLayout::Glyph& each : laid.PixelGlyphs()) {
        const PixelFace::Glyph& glyph = face->GlyphOf(each.Cut, each.Number);
        const float rim = each.Pen.y + glyph.Offset.y; // accents and tails may come nearer to the band's edge than capitals
        foot = std::min(foot, rim + 2);
        top = std::max(top, rim + glyph.Face.h - 2);
    }
    return {laid.Area.x, foot, laid.Area.w, top - foot};
}

StampedLetters::Moment StampedLetters::MomentOf(Color color, float scale) const
{
    if (color.a < ShowsFrom || Inks.empty())
        return {};
    const LetterInk& ink = *std::ranges::min_element(Inks, {}, [&](const LetterInk& it) {
        const Color off = it.For - color;
        return off.r * off.r + off.g * off.g + off.b * off.b;
    });
    const bool isGoing = scale < 1, isDark = isGoing && color.a < DarkensBelow;
    const std::span<const Color> tones(ink.Tones.data(), ink.Tones.size());
    if (Pops && !isGoing && color.a < FlashesUpTo)
        return {tones.first(1), tones.back()};
    if (isDark && Depth > 0 && tones.size() > 2) // feet in the tone of the sides would not stand out from them
        return {tones.subspan(1, tones.size() - 2), tones.back()};
    return {tones.subspan(isDark ? 1 : 0, tones.size() - 1), tones.back()};
}

// The band

// Paints the stroke of a brush. It leans as the letters do, and the bristles leave it frayed at both ends.
static void PaintStroke(const PixelPainter& pixels, Rect area, int fray, float grow, Color upper, Color lower)
{
    static constexpr float Bristles[] = {0.1f, 0.7f, 0.35f, 1, 0.45f, 0, 0.8f, 0.2f, 0.55f};
    const int strands = (int(area.h) + 1) / Strand;
    for (int i = 0; i < strands; ++i) {
        const float left = std::round(Bristles[(i + 4) % std::ssize(Bristles)] * float(fray));
        const float right = std::round(Bristles[i % std::ssize(Bristles)] * float(fray));
        const float lean = fray > 0 ? float((i - strands / 2) / 2) : 0;
        const Rect strand{area.x - left + lean, area.y + float(i * Strand), area.w + left + right, Strand};
        pixels.Fill(Grown(strand, {grow, grow}), i * 3 < strands ? lower : upper);
    }
}

// Paints short and broad rays side by side. A gleam runs along them.
static void PaintRays(const PixelPainter& pixels, Rect area, const LetterBand& band, int step, Color outline)
{
    const int width = 2 * band.Rays + 2, count = int(area.w - 4) / width;
    const float first = std::round(area.Center().x - float(count * width) / 2);
    for (const bool isRim : {true, false})
        for (int ray = 0; ray < count; ++ray)
            for (int out = 0; out <= band.Rays; ++out)
                for (const float y : {area.Max().y + float(out), area.y - 1 - float(out)}) {
                    const Rect row{first + float(ray * width + out), y, float(width - 2 * out), 1};
                    const Color lit = band.Glow[(count - ray + step) % 4 == 0 ? 2 : y > area.y ? 1 : 0];
                    pixels.Fill(isRim ? Grown(row, {1, 1}) : row, isRim ? outline : lit);
                }
}

// Paints tongues of fire side by side, each of which flickers on its own.
static void PaintFlames(const PixelPainter& pixels, Rect area, const LetterBand& band, int step, Color outline)
{
    constexpr int Tongue = 9;
    static constexpr float Outline[Tongue] = {0.15f, 0.3f, 0.4f, 0.55f, 0.8f, 1, 0.65f, 0.3f, 0.15f};
    for (int x = 0; x < int(area.w); ++x) {
        const int tongue = x / Tongue, seed = tongue * 31 + (step + tongue) % 6;
        const float shape = Outline[Dice(seed + 7) < 0.35f ? Tongue - 1 - x % Tongue : x % Tongue];
        const float height = 2 + shape * float(band.Flames) * (0.5f + 0.7f * Dice(seed));
        pixels.Fill({area.x + float(x), area.Max().y, 1, std::round(height) + 2}, outline);
        for (size_t tone = 0; tone < band.Glow.size(); ++tone)
            pixels.Fill({area.x + float(x), area.Max().y, 1, std::round(height * (1 - 0.3f * float(tone)) - float(tone) / 2) + 1},
                band.Glow[tone]);
    }
}

static void PaintSparks(const PixelPainter& pixels, Rect area, const LetterBand& band, int step)
{
    constexpr int Life = 7; // steps
    for (int spark = 0; spark < band.Sparks; ++spark) {
        const int age = (step + spark * 3) % Life, seed = spark * 101 + (step + spark * 3) / Life;
        const float rise = float(age) / Life * (SparkRise + float(band.Flames));
        const Vec2 at{std::round(area.x + Dice(seed) * area.w + rise / 3), std::round(area.Max().y + 2 + rise)};
        if (age < 4) {
            pixels.Fill({at.x - 1, at.y, 3, 1}, band.Glow[1]);
            pixels.Fill({at.x, at.y - 1, 1, 3}, band.Glow[1]);
        }
        pixels.Fill({at.x, at.y, 1, 1}, band.Glow[age < 5 ? 2 : 0]);
    }
}

static void PaintBulbs(const PixelPainter& pixels, Rect area, const LetterBand& band, int step)
{
    const int gaps = int(area.w - 4) / band.BulbStep;
    const float first = area.x + std::floor((area.w - float(gaps * band.BulbStep) - 2) / 2);
    for (int bulb = 0; bulb <= gaps; ++bulb)
        for (const bool isUpper : {true, false}) {
            const Vec2 at{first + float(bulb * band.BulbStep), isUpper ? area.Max().y - 3 : area.y + 1};
            const bool isLit = ((isUpper ? gaps - bulb : bulb) + step / 2) % 3 != 0;
            pixels.Fill({at.x, at.y, 2, 2}, band.Glow[isLit ? 1 : 0]);
            pixels.Fill({at.x, at.y + 1, 1, 1}, band.Glow[isLit ? 2 : 0]);
        }
}

// Paints a star round the letters, row by row. It climbs as they do.
static void PaintBurst(const PixelPainter& pixels, Rect letters, float spikes, float grow, Color color)
{
    static constexpr float Reaches[] = {1.2f, 0.9f, 0.7f, 1, 0.65f, 1.1f, 1.3f, 0.8f, 1, 0.6f, 0.95f, 0.85f};
    constexpr size_t Count = 2 * std::size(Reaches);
    std::array<Vec2, Count> corners;
    for (size_t i = 0; i < Count; ++i) {
        const float angle = float(i) / Count * 2 * std::numbers::pi_v<float>;
        const float out = i % 2 == 0 ? 2 + Reaches[i / 2] * spikes + 1.5f * grow : 1 + grow;
        const float x = std::cos(angle) * (letters.w / 2 + out);
        corners[i] = letters.Center() + Vec2{x, std::sin(angle) * (letters.h / 2 + 2 + out) + x * Climb};
    }
    const auto [lowest, highest] = std::ranges::minmax(corners, {}, &Vec2::y);
    for (float y = std::floor(lowest.y) + 0.5f; y < highest.y; ++y) {
        std::array<float, Count> edges;
        size_t count = 0;
        for (size_t i = 0; i < Count; ++i)
            if (const Vec2 a = corners[i], b = corners[(i + 1) % Count]; (a.y < y) != (b.y < y))
                edges[count++] = std::round(std::lerp(a.x, b.x, (y - a.y) / (b.y - a.y)));
        std::ranges::sort(std::span(edges).first(count));
        for (size_t i = 0; i + 1 < count; i += 2)
            pixels.Fill({edges[i], y - 0.5f, edges[i + 1] - edges[i], 1}, color);
    }
}

void StampedLetters::PaintBand(const PixelPainter& pixels, Rect letters) const
{
    if (Band.Fill.a <= 0)
        return;
    if (Band.Spikes > 0) {
        PaintBurst(pixels, letters, float(Band.Spikes), 1.3f, OutlineColor);
        PaintBurst(pixels, letters, float(Band.Spikes), 0, Band.Edge);
        PaintBurst(pixels, letters, float(Band.Spikes), -1.2f, Band.Fill);
        return;
    }
    const bool isLine = Band.Line > 0;
    const float whole = letters.h + float(Depth) + 2 * (BandMargin.y + (Band.BulbStep > 0 ? 3 : 0));
    const float height = isLine ? float(Band.Line) : Strand * std::ceil(whole / Strand), wider = isLine ? 1 : BandMargin.x;
    const float foot = isLine ? letters.y - float(Depth) - height : letters.Center().y - (float(Depth) + height) / 2;
    const Rect area{std::round(letters.x - wider), std::round(foot), std::round(letters.w) + 2 * wider - 1, height};
    const int step = int(Clock::UnscaledTime() * StepsASecond);
    const bool glows = Band.Glow.size() == 3;
    PaintStroke(pixels, area, Band.Fray, 2, OutlineColor, OutlineColor);
    if (glows && Band.Rays > 0)
        PaintRays(pixels, area, Band, step, OutlineColor);
    if (glows && Band.Flames > 0)
        PaintFlames(pixels, area, Band, step, OutlineColor);
    PaintStroke(pixels, area, Band.Fray, 1, Band.Edge, Band.Edge);
    PaintStroke(pixels, area, Band.Fray, 0, Band.Fill, Band.Shade);
    if (glows && Band.Sparks > 0)
        PaintSparks(pixels, area, Band, step);
    if (glows && Band.BulbStep > 0)
        PaintBulbs(pixels, area, Band, step);
}

// The letters

void StampedLetters::PaintLetters(
    const PixelPainter& pixels, const PixelFace& face, const TextLayout& laid, const Moment& moment) const
{
    const auto penOf = [&](const TextLayout::Glyph& each) {
        const bool climbs = IsThrown && face.Cuts[size_t(each.Cut)].Height >= ClimbsFrom;
        const float climb = climbs ? std::round((each.Pen.x + 3 - laid.Area.Center().x) * Climb) : 0;
        return Vec2{std::floor(each.Pen.x + 0.5f), std::floor(each.Pen.y + 0.5f) + climb};
    };
    const auto forGlyphs = [&](auto draw) {
        for (const TextLayout::Glyph& each : laid.PixelGlyphs()) {
            const int height = face.Cuts[size_t(each.Cut)].Height;
            const PixelFace::Glyph& glyph = face.GlyphOf(each.Cut, each.Number);
            draw(face.PictureOf(each.Cut), glyph, penOf(each) + glyph.Offset, height, std::min(Depth, height / 6));
        }
    };
    const auto fallen = [](Vec2 at, int fall) { return at + Vec2{float(fall / 2), float(-fall)}; };

    // The place above a decimal point is filled: a bright spot behind it would make the point look like a colon.
    for (const TextLayout::Glyph& each : laid.PixelGlyphs())
        if (each.Number == '.' && IsThrown)
            pixels.Fill({each.Pen.x - 1, penOf(each).y, float(face.GlyphOf(each.Cut, '.').Advance + 3),
                            float(face.Cuts[size_t(each.Cut)].Height)},
                OutlineColor);
    forGlyphs([&](const Texture& picture, const PixelFace::Glyph& glyph, Vec2 at, int height, int depth) {
        if (Depth == 0 && !IsThrown) { // small and flat letters: thicker outlines would run together
            for (const Vec2 side : {Vec2{-1, 0}, {1, 0}, {0, 1}, {0, -1}})
                pixels.DrawRows(picture, glyph.Face, at + side, 0, glyph.Face.h, OutlineColor);
            return;
        }
        if (IsThrown && height >= HeavyFrom && Band.Spikes == 0)
            for (const Vec2 side : {Vec2{-1, 0}, {1, 0}, {0, 1}, {1, -1}, {0, -2}})
                pixels.DrawRows(picture, glyph.Outline, at + side, 0, glyph.Outline.h, OutlineColor);
        for (int fall = 0; fall <= std::max(depth, 1); ++fall)
            pixels.DrawRows(picture, glyph.Outline, fallen(at, fall), 0, glyph.Outline.h, OutlineColor);
    });
    forGlyphs([&](const Texture& picture, const PixelFace::Glyph& glyph, Vec2 at, int height, int depth) {
        for (int fall = 1; fall <= depth && depth > 1; ++fall)
            pixels.DrawRows(picture, glyph.Face, fallen(at, fall), 0, glyph.Face.h, moment.Side);
        if (IsThrown) // letters that lean and climb would touch without this outline
            pixels.DrawRows(picture, glyph.Outline, at, 0, glyph.Outline.h, OutlineColor);
        if (IsThrown && height >= HeavyFrom) // the foot once more, lower and in the colour of the sides: holes stay dark
            pixels.DrawRows(picture, glyph.Face, fallen(at, 1), 0, 3, moment.Side);
        if (depth > 2) // a line parts the face from its sides
            pixels.DrawRows(picture, glyph.Outline, at, 0, glyph.Outline.h, OutlineColor);
        const size_t count = moment.Tones.size();
        float top = glyph.Face.h;
        for (size_t tone = 0; tone < count; ++tone) {
            const float row = std::round(float(height) * float(count - 1 - tone) / float(count)) - glyph.Offset.y;
            const float foot = tone + 1 < count ? std::clamp(row, 0.f, top) : 0;
            pixels.DrawRows(picture, glyph.Face, at, foot, std::exchange(top, foot), moment.Tones[tone]);
        }
    });
}
