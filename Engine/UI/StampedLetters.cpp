#include "UI/StampedLetters.h"
#include "Core/Clock.h"
#include "UI/PixelFace.h"
#include "UI/PixelPainter.h"
#include "UI/TextLayout.h"

// Of the label's alpha.
static constexpr float ShowsFrom = 0.2f, FlashesUpTo = 0.5f, DarkensBelow = 0.6f;

static constexpr Vec2 BandMargin{5, 3};
static constexpr int Strand = 2; // rows of one bristle
static constexpr float RayLength = 18, SparkRise = 14;
static constexpr double StepsASecond = 12; // of all that glows

// The same for the same number, from 0 to 1.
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
        return {3, 1.5f};
    return BandMargin + Vec2{float(Band.Fray + 3), float(Depth + Band.Flames) / 2 + (Band.BulbStep > 0 || Band.Rays > 0 ? 5 : 2)};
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
        return {.Tones = tones.first(1), .IsFlash = true};
    return {tones.subspan(isDark ? 1 : 0, tones.size() - 1), tones.back()};
}

// The band

// It leans as the letters do, and its bristles leave it frayed at both ends.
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

// Pointed, long and short by turns.
static void PaintRays(const PixelPainter& pixels, Rect area, const LetterBand& band, int step, Color outline)
{
    const int half = band.Rays / 2;
    for (int ray = 0; ray < 2 * half; ++ray) {
        const float along = float(ray % half) / float(half - 1) * 2 - 1, side = ray < half ? 1 : -1;
        const Vec2 root = area.Center() + Vec2{along * (area.w / 2 - 2), side * area.h / 2};
        const float length = (RayLength - std::abs(along) * 3) * ((ray + step / 2) % 2 ? 1 : 0.55f) * (side > 0 ? 1 : 0.55f);
        for (const bool isRim : {true, false})
            for (float out = 0; out < length; ++out) {
                const float width = std::ceil((1 - out / length) * 8);
                const Rect row{std::round(root.x + along * out * 0.9f - width / 2), std::round(root.y + side * out), width, 1};
                pixels.Fill(isRim ? Grown(row, {1, 1}) : row, isRim ? outline : band.Glow[1]);
                if (!isRim && width > 2)
                    pixels.Fill({row.x, row.y, std::floor(width / 2), 1}, band.Glow[2]);
            }
    }
}

// Tongues side by side, each flickering on its own.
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

void StampedLetters::PaintBand(const PixelPainter& pixels, Rect letters) const
{
    if (Band.Fill.a <= 0)
        return;
    const float whole = letters.h + float(Depth) + 2 * (BandMargin.y + (Band.BulbStep > 0 ? 3 : 0));
    const float height = Strand * std::ceil(whole / Strand);
    const Rect area{std::round(letters.x - BandMargin.x), std::round(letters.Center().y - (float(Depth) + height) / 2),
        std::round(letters.w) + 2 * BandMargin.x - 1, height};
    const int step = int(Clock::UnscaledTime() * StepsASecond);
    const bool glows = Band.Glow.size() == 3;
    if (glows && Band.Rays > 0)
        PaintRays(pixels, area, Band, step, OutlineColor);
    PaintStroke(pixels, area, Band.Fray, 2, OutlineColor, OutlineColor);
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
    int larger = laid.PixelCut;
    while (moment.IsFlash && larger >= 0 && larger + 1 < face.Cuts.Count()
        && float(face.Cuts[size_t(larger)].Height) <= laid.FontSize)
        ++larger;
    const bool isLarger = larger != laid.PixelCut;
    Vec2 start = laid.Area.Center(); // of the larger letters
    if (isLarger) {
        start.y -= float(face.Cuts[size_t(larger)].Height) / 2;
        for (const TextLayout::Glyph& each : laid.Glyphs)
            start.x -= float(face.GlyphOf(larger, each.Number).Advance) / 2;
    }
    const auto forGlyphs = [&](auto draw) {
        Vec2 pen = start;
        for (const TextLayout::Glyph& each : laid.PixelGlyphs()) {
            const int cut = isLarger ? larger : each.Style, height = face.Cuts[size_t(cut)].Height;
            const PixelFace::Glyph& glyph = face.GlyphOf(cut, each.Number);
            const Vec2 at = isLarger ? pen : each.Pen;
            draw(face.PictureOf(cut), glyph, Vec2{std::floor(at.x + 0.5f), std::floor(at.y + 0.5f)} + glyph.Offset, height,
                std::min(Depth, height / 6));
            pen.x += float(glyph.Advance);
        }
    };
    const auto fallen = [](Vec2 at, int fall) { return at + Vec2{float(fall / 2), float(-fall)}; };

    forGlyphs([&](const Texture& picture, const PixelFace::Glyph& glyph, Vec2 at, int, int depth) {
        for (int fall = 0; fall <= std::max(depth, 1); ++fall)
            pixels.DrawRows(picture, glyph.Outline, fallen(at, fall), 0, glyph.Outline.h, OutlineColor);
    });
    forGlyphs([&](const Texture& picture, const PixelFace::Glyph& glyph, Vec2 at, int height, int depth) {
        for (int fall = 1; fall <= depth && depth > 1; ++fall)
            pixels.DrawRows(picture, glyph.Face, fallen(at, fall), 0, glyph.Face.h, moment.Side);
        const size_t count = moment.Tones.size();
        float top = glyph.Face.h;
        for (size_t tone = 0; tone < count; ++tone) {
            const float row = std::round(float(height) * float(count - 1 - tone) / float(count)) - glyph.Offset.y;
            const float foot = tone + 1 < count ? std::clamp(row, 0.f, top) : 0;
            pixels.DrawRows(picture, glyph.Face, at, foot, std::exchange(top, foot), moment.Tones[tone]);
        }
    });
}
