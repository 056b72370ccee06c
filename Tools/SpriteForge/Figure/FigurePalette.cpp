#include "Brush.h"
#include "FigureSource.h"

namespace Figure {

namespace {

using Forge::Pixel;

constexpr Pixel OutlineColour{0x16, 0x0e, 0x1e, 255};
constexpr Pixel SilhouetteColour{0xe8, 0xf4, 0xff, 255};
constexpr Pixel LampColour{0xff, 0xe0, 0xa0, 255}, SkyColour{0x9a, 0x9c, 0xf0, 255}, FlashColour{0xff, 0xfc, 0xf0, 255};
constexpr int SilhouetteRow = 1;

Pixel Tinted(Pixel source, Pixel dark, Pixel light, float share)
{
    const float luma = std::min(1.f, (source.r * 0.3f + source.g * 0.55f + source.b * 0.15f) / 210);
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
    {5, 4, {120, 20, 10, 255}, {255, 214, 90, 255}, {0.6f, 0.9f, 0.7f, 1.f}},     // burning
    {9, 4, {20, 60, 30, 255}, {180, 250, 90, 255}, {0.55f, 0.75f, 0.65f, 0.85f}}, // poisoned
    {13, 3, {30, 20, 90, 255}, {255, 255, 170, 255}, {0.3f, 1.f, 0.6f, 0}},       // electrified
    {16, 1, {50, 6, 30, 255}, {250, 120, 140, 255}, {0.8f, 0, 0, 0}},             // drained
    {17, 1, {110, 10, 30, 255}, {255, 130, 90, 255}, {0.6f, 0, 0, 0}},            // in a frenzy
};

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
    std::fill(rows[SilhouetteRow].begin(), rows[SilhouetteRow].end(), SilhouetteColour);

    if (source.StatusRows)
        for (const Status& status : States) {
            rows.resize(std::max(rows.size(), size_t(status.FirstRow + status.Rows)), painted);
            for (int i = 0; i < status.Rows; ++i)
                for (size_t ink = 1; ink < painted.size(); ++ink)
                    rows[status.FirstRow + i][ink] = Tinted(painted[ink], status.Dark, status.Light, status.Share[i]);
        }
    if (source.StatusRows)
        rows[SilhouetteRow][0] = painted[0];
    for (const auto& [number, look] : source.Looks) {
        rows.resize(std::max(rows.size(), size_t(number) + 1), painted);
        rows[number] = Row(look);
    }
    return rows;
}

}
