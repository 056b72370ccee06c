#include "Brush.h"
#include "FigureSource.h"

namespace Figure {

namespace {

using Forge::Pixel;

constexpr Pixel OutlineColour{0x16, 0x0e, 0x1e, 255};
constexpr Pixel AfterImageEdge{255, 255, 255, 254};
constexpr Pixel LampColour{0xff, 0xe0, 0xa0, 255}, SkyColour{0x9a, 0x9c, 0xf0, 255}, FlashColour{0xff, 0xfc, 0xf0, 255};
constexpr int SilhouetteRow = 1;
constexpr uint8_t LargeFigureAlpha = 253; // drawn opaque; the shader spares such colours most of a tint

float Luma(Pixel colour)
{
    return std::min(1.f, (colour.r * 0.3f + colour.g * 0.55f + colour.b * 0.15f) / 210);
}

// The silhouette's row makes after-images, which the game tints: three half clear greys inside a bright edge.
Pixel AfterImage(Pixel source)
{
    const float luma = Luma(source);
    const uint8_t grey = luma > 0.9f ? 245 : luma > 0.5f ? 218 : 184;
    return {grey, grey, grey, uint8_t(luma > 0.5f ? 225 : 195)};
}

Pixel Tinted(Pixel source, Pixel dark, Pixel light, float share)
{
    const float luma = Luma(source);
    const auto mix = [&](uint8_t from, uint8_t low, uint8_t high) {
        return uint8_t(std::lround(Mix(float(from), Mix(float(low), float(high), luma), share)));
    };
    return {mix(source.r, dark.r, light.r), mix(source.g, dark.g, light.g), mix(source.b, dark.b, light.b), source.a};
}

// What an enemy suffers is seen by its colours: four rows to an effect, shown in turn.
struct Status {
    int FirstRow, Rows;
    Pixel Dark, Light;
    float Share[4];
};
constexpr Status States[] = {
    {1, 4, {24, 60, 140, 255}, {190, 240, 255, 255}, {0.85f, 0.95f, 0.8f, 0.9f}}, // frozen
    {9, 4, {20, 60, 30, 255}, {180, 250, 90, 255}, {0.55f, 0.75f, 0.65f, 0.85f}}, // poisoned
};

// What glows from within loses its own colours: its tones are steps on a ramp, and its eyes shine.
using Ramp = std::array<Pixel, 6>;
constexpr Ramp Embers{
    {{40, 16, 30, 255}, {106, 28, 44, 255}, {200, 44, 36, 255}, {245, 110, 36, 255}, {255, 184, 48, 255}, {255, 236, 96, 255}}};
constexpr Ramp Fever{{{92, 16, 100, 255}, {148, 24, 140, 255}, {204, 32, 164, 255}, {255, 56, 168, 255}, {255, 124, 196, 255},
    {255, 196, 228, 255}}};
constexpr Ramp Current{{{44, 68, 188, 255}, {56, 112, 236, 255}, {84, 164, 255, 255}, {150, 224, 255, 255}, {255, 244, 120, 255},
    {255, 255, 224, 255}}};
constexpr Ramp Pallor{{{52, 80, 156, 255}, {76, 120, 196, 255}, {112, 164, 228, 255}, {156, 204, 248, 255}, {208, 236, 255, 255},
    {244, 250, 255, 255}}};
constexpr Pixel ShiningEye{250, 255, 130, 255}, ClothShade{16, 36, 72, 255}, ClothLight{110, 190, 200, 255};
constexpr Ramp Soot{
    {{26, 20, 34, 255}, {34, 30, 44, 255}, {48, 46, 62, 255}, {68, 68, 86, 255}, {84, 86, 104, 255}, {104, 106, 124, 255}}};
struct Glow {
    int Row;
    const Ramp& Colours;
    float Heat; // how many steps up the ramp
};
// Row 16 is that of the drained, and the last of the four through which the electrified flicker.
constexpr Glow Glows[] = {{5, Embers, 0.5f}, {6, Embers, 0.9f}, {7, Embers, 1.4f}, {8, Embers, 0.7f}, {13, Current, 0.6f},
    {14, Current, 1.3f}, {15, Current, 0.1f}, {16, Pallor, 0.6f}, {17, Fever, -0.25f}};

// Skin glows brighter than what it wears, so that heads and hands stand out of a crowd. Beasts wear nothing.
float Bareness(const Material& material, const std::vector<Material>& all)
{
    const auto skin = std::ranges::find(all, "skin", &Material::Name);
    if (skin == all.end() || material.Name == "bone" || material.Name == "eye")
        return 0;
    return Luma(material.Tones.back()) == Luma(skin->Tones.back()) ? 0.3f : -1.3f;
}

// A fever is in the flesh: clothes and hair only cool down beside it, and pale bellies and bones stay as they are.
bool SparedByFever(const Material& material, const std::vector<Material>& all)
{
    return Bareness(material, all) < 0 || material.Name == "bone" || material.Name == "belly" || material.Name == "white";
}

std::vector<Material> Glowing(const std::vector<Material>& plain, const Glow& glow)
{
    std::vector<Material> materials = plain;
    for (Material& material : materials) {
        const float bareness = Bareness(material, plain), heat = glow.Heat + bareness;
        const bool spared = &glow.Colours == &Fever && SparedByFever(material, plain);
        for (size_t i = 0; i < material.Tones.size() && material.Name != "ink"; ++i) {
            Pixel& tone = material.Tones[i];
            const float light = float(i + 1) / float(material.Tones.size()); // its shades stay apart
            const int step = std::clamp(int(std::lround(Luma(tone) * 4 + light * 2.6f - 1.7f + heat)), 0, 5);
            if (spared)
                tone = Tinted(tone, ClothShade, ClothLight, bareness < 0 ? 0.25f : 0);
            else if (material.Name != "eye")
                tone = glow.Colours[step];
            else if (tone.b < 255) // teeth stay white
                tone = ShiningEye;
        }
    }
    return materials;
}

std::vector<Pixel> Row(const std::vector<Material>& materials)
{
    std::vector<Pixel> row{OutlineColour};
    for (const Material& material : materials) {
        const std::vector<Pixel>& tones = material.Tones;
        row.insert(row.end(), tones.begin(), tones.end());
        row.push_back(Forge::Mix(tones.back(), LampColour, 0.22f));
        row.push_back(Forge::Mix(tones[std::min<size_t>(1, tones.size() - 1)], SkyColour, 0.3f));
        row.push_back(Forge::Mix(tones.back(), FlashColour, 0.82f));
    }
    return row;
}

// What is large and dies before a wall of fire stands against it in its own hues, with sooty shadows and a rim of flame.
// All its looks burn in the same rows, so whatever differs between them is all soot.
std::vector<Pixel> CharredRow(const Source& source, const Glow& glow)
{
    std::vector<Pixel> row{OutlineColour};
    const int flare = glow.Heat > 0.8f ? 1 : 0;
    for (size_t m = 0; m < source.Look.Materials.size(); ++m) {
        const std::vector<Pixel>& tones = source.Look.Materials[m].Tones;
        const bool differs = std::ranges::any_of(
            source.Looks, [&](const auto& look) { return Luma(look.second[m].Tones.back()) != Luma(tones.back()); });
        for (size_t i = 0; i < tones.size(); ++i)
            row.push_back(differs ? Soot[(i + 1) * (Soot.size() - 1) / tones.size()]
                                  : Forge::Mix(tones[i], OutlineColour, (0.5f - 0.1f * glow.Heat) * (1 - Luma(tones[i]))));
        row.insert(row.end(), {glow.Colours[4 + flare], glow.Colours[3 + flare], glow.Colours[5]}); // lamp, sky, flash
    }
    return row;
}

}

std::vector<std::vector<Pixel>> PaletteRows(const Source& source)
{
    const std::vector<Pixel> painted = Row(source.Look.Materials);
    std::vector<std::vector<Pixel>> rows(SilhouetteRow + 1, painted);
    std::ranges::transform(painted, rows[SilhouetteRow].begin(), AfterImage);
    rows[SilhouetteRow][0] = AfterImageEdge;

    if (source.StatusRows)
        for (const Status& status : States) {
            rows.resize(std::max(rows.size(), size_t(status.FirstRow + status.Rows)), painted);
            for (int i = 0; i < status.Rows; ++i)
                for (size_t ink = 1; ink < painted.size(); ++ink)
                    if (Luma(painted[ink]) > Luma(OutlineColour)) // mouths and pupils stay dark
                        rows[status.FirstRow + i][ink] = Tinted(painted[ink], status.Dark, status.Light, status.Share[i]);
        }
    if (source.StatusRows) {
        rows[SilhouetteRow][0] = painted[0];
        for (const Glow& glow : Glows) {
            rows.resize(std::max(rows.size(), size_t(glow.Row) + 1), painted);
            const bool chars = source.Chars && &glow.Colours == &Embers;
            rows[glow.Row] = chars ? CharredRow(source, glow) : Row(Glowing(source.Look.Materials, glow));
        }
    }
    for (const auto& [number, look] : source.Looks) {
        rows.resize(std::max(rows.size(), size_t(number) + 1), painted);
        rows[number] = Row(look);
    }
    if (source.Chars && source.StatusRows)
        for (std::vector<Pixel>& row : rows)
            for (Pixel& colour : row)
                colour.a = colour.a == 255 ? LargeFigureAlpha : colour.a;
    return rows;
}

}
