#include "Brush.h"
#include "FigureSource.h"

namespace Figure {

namespace {

using Forge::Pixel;

constexpr Pixel OutlineColour{0x16, 0x0e, 0x1e, 255};
constexpr Pixel AfterImageEdge{255, 255, 255, 254};
constexpr Pixel LampColour{0xff, 0xe0, 0xa0, 255}, SkyColour{0x9a, 0x9c, 0xf0, 255}, FlashColour{0xff, 0xfc, 0xf0, 255};
constexpr int SilhouetteRow = 1;

float Luma(Pixel colour)
{
    return std::min(1.f, (colour.r * 0.3f + colour.g * 0.55f + colour.b * 0.15f) / 210);
}

// The silhouette's row makes after-images, which the game tints: three half clear greys inside a bright edge.
Pixel AfterImage(Pixel source)
{
    const float luma = Luma(source);
    const uint8_t grey = luma > 0.9f ? 205 : luma > 0.5f ? 150 : 80;
    return {grey, grey, grey, uint8_t(luma > 0.5f ? 170 : 120)};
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
    {13, 3, {30, 20, 90, 255}, {255, 255, 170, 255}, {0.3f, 1.f, 0.6f, 0}},       // electrified
    {16, 1, {50, 6, 30, 255}, {250, 120, 140, 255}, {0.8f, 0, 0, 0}},             // drained
};

// What glows from within keeps nothing of its own colours: its tones are steps on a ramp, and its eyes shine.
using Ramp = std::array<Pixel, 6>;
constexpr Ramp Embers{
    {{40, 16, 30, 255}, {106, 28, 44, 255}, {200, 44, 36, 255}, {245, 110, 36, 255}, {255, 200, 64, 255}, {255, 250, 220, 255}}};
constexpr Ramp Fever{{{44, 12, 68, 255}, {96, 20, 128, 255}, {176, 24, 168, 255}, {255, 48, 176, 255}, {255, 120, 208, 255},
    {255, 200, 240, 255}}};
constexpr Pixel ShiningEye{250, 255, 130, 255};
struct Glow {
    int Row;
    const Ramp& Colours;
    float Heat; // how many steps up the ramp
};
constexpr Glow Glows[] = {{5, Embers, -1.2f}, {6, Embers, -0.5f}, {7, Embers, 0.4f}, {8, Embers, -0.7f}, {17, Fever, 0.4f}};

std::vector<Material> Glowing(std::vector<Material> materials, const Glow& glow)
{
    for (Material& material : materials)
        for (size_t i = 0; i < material.Tones.size(); ++i) {
            Pixel& tone = material.Tones[i];
            const float light = float(i + 1) / float(material.Tones.size()); // its shades stay apart
            const int step = std::clamp(int(std::lround(Luma(tone) * 4 + light * 2.6f - 1.7f + glow.Heat)), 0, 5);
            tone = material.Name == "eye" ? ShiningEye : glow.Colours[material.Name == "ink" ? 0 : step];
        }
    return materials;
}

// What is large and dies before a wall of fire must stand dark against it: only its lights catch the glow.
std::vector<Material> Charred(std::vector<Material> materials, const Glow& glow)
{
    for (Material& material : materials)
        for (Pixel& tone : material.Tones) {
            const int step = std::clamp(int(std::lround(Luma(tone) * Luma(tone) * 3.4f + 0.3f + glow.Heat * 0.5f)), 0, 4);
            tone = Forge::Mix(tone, glow.Colours[step], 0.55f);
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
                    rows[status.FirstRow + i][ink] = Tinted(painted[ink], status.Dark, status.Light, status.Share[i]);
        }
    if (source.StatusRows) {
        rows[SilhouetteRow][0] = painted[0];
        for (const Glow& glow : Glows) {
            rows.resize(std::max(rows.size(), size_t(glow.Row) + 1), painted);
            const bool chars = source.Chars && &glow.Colours == &Embers;
            rows[glow.Row] = Row((chars ? Charred : Glowing)(source.Look.Materials, glow));
        }
    }
    for (const auto& [number, look] : source.Looks) {
        rows.resize(std::max(rows.size(), size_t(number) + 1), painted);
        rows[number] = Row(look);
    }
    return rows;
}

}
