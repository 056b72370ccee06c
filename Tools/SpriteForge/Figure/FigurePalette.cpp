#include "Brush.h"
#include "FigureSource.h"

namespace Figure {

namespace {

#include "../../../Assets/materials/Marks.glsl" // this text is also valid C++

using Forge::Pixel;

constexpr Pixel OutlineColour{0x16, 0x0e, 0x1e, 255};
constexpr Pixel AfterImageEdge{255, 255, 255, EdgeMark};
constexpr Pixel LampColour{0xff, 0xe0, 0xa0, 255}, SkyColour{0x9a, 0x9c, 0xf0, 255}, FlashColour{0xff, 0xfc, 0xf0, 255};
constexpr Pixel ElectricOutline{0x26, 0x44, 0xb4, 255}, DrainedOutline{0x46, 0x38, 0xa0, 255}; // both equally bright
constexpr int SilhouetteRow = 1;

// Returns whether a blow only warms the colours of this palette row. It does so for burning enemies, which are dark, and for
// electrified ones, which are hit five times a second.
bool KeepsItsColours(size_t row)
{
    return (row >= 5 && row <= 8) || (row >= 13 && row <= 16);
}

float Luma(Pixel colour)
{
    return std::min(1.f, (colour.r * 0.3f + colour.g * 0.55f + colour.b * 0.15f) / 210);
}

// The silhouette's row makes after-images, which the game tints: four dark greys, not quite opaque, inside a bright edge.
Pixel AfterImage(Pixel source)
{
    const float luma = Luma(source);
    if (luma < 0.11f) // eyes and mouths are drawn as the edge is
        return AfterImageEdge;
    const uint8_t grey = luma > 0.9f ? LitGrey : luma > 0.68f ? HalfGrey : luma > 0.45f ? DimGrey : DeepGrey;
    return {grey, grey, grey, ShadeMark};
}

// A status effect changes an enemy's colours. Most effects have four palette rows, which are shown in turn. Flesh takes a light
// ramp and clothes take a dark one, so that one sees in a crowd which head and hands belong to whom.
using Ramp = std::array<Pixel, 6>;
constexpr Ramp Hex(std::array<uint32_t, 6> colours)
{
    Ramp ramp;
    for (size_t i = 0; i < ramp.size(); ++i)
        ramp[i] = {uint8_t(colours[i] >> 16), uint8_t(colours[i] >> 8), uint8_t(colours[i]), 255};
    return ramp;
}
constexpr Ramp Frost = Hex({0x23408a, 0x4a98e4, 0x84d0fc, 0xb8f0ff, 0xe0f8ff, 0xffffff});
constexpr Ramp DeepIce = Hex({0x16225c, 0x203c94, 0x2c5cc0, 0x3f84e4, 0x58a4f0, 0x8cd0fc});
constexpr Ramp Ash = Hex({0x2c2030, 0x483844, 0x685458, 0x8c7470, 0xb49888, 0xd8bca0});
constexpr Ramp Coals = Hex({0x6a1c2c, 0x922428, 0xb83028, 0xdc4828, 0xf0682c, 0xf5862e});
constexpr Ramp Venom = Hex({0x2c5c24, 0x5c9c2c, 0x94d038, 0xc4f050, 0xe8fc88, 0xfcffd0});
constexpr Ramp Mould = Hex({0x205840, 0x2e7648, 0x3c944a, 0x50b04c, 0x6cc850, 0x8cd858});
constexpr Ramp Navy = Hex({0x24307c, 0x3c5cbc, 0x5c8ce8, 0x84b4fc, 0xa8d0ff, 0xd4ecff});
constexpr Ramp DeepNavy = Hex({0x1c2464, 0x283480, 0x36489c, 0x465cb8, 0x5a74d0, 0x7490e4});
constexpr Ramp Current = Hex({0x3868e4, 0x5094fc, 0x80c4ff, 0xb8e4ff, 0xfff27a, 0xffffff}); // runs along the edges
constexpr Ramp Pallor = Hex({0x342c64, 0x5c54a4, 0x8480cc, 0xa8a4e8, 0xc4c0f8, 0xe0dcff});
constexpr Ramp Shroud = Hex({0x281e5c, 0x362a78, 0x463a94, 0x584cac, 0x6c60c4, 0x8478d8});
constexpr Ramp Fever = Hex({0x4c1058, 0x8c1c80, 0xc8309c, 0xf458ac, 0xff94c8, 0xffd0e4});
constexpr Ramp Soot = Hex({0x1a1422, 0x221e2c, 0x302e3e, 0x444456, 0x545668, 0x686a7c});
constexpr Ramp Flames = Hex({0x6a1c2c, 0xc82c24, 0xf04c24, 0xf56e24, 0xffb830, 0xffec60});
constexpr Pixel ShiningEye{250, 255, 130, 255};

struct Status {
    int Row;
    const Ramp& Flesh;
    const Ramp* Cloth; // none: clothes, bones and bellies stay as they are
    float Heat;        // how many steps up the ramps
    float Own = 0;     // the share of the enemy's own colours in the mix
};
constexpr Status States[] = {
    // frozen
    {1, Frost, &DeepIce, 0}, {2, Frost, &DeepIce, 0.3f}, {3, Frost, &DeepIce, 0}, {4, Frost, &DeepIce, 0.5f},
    // burning
    {5, Ash, &Coals, 0}, {6, Ash, &Coals, 0.4f}, {7, Ash, &Coals, 0.9f}, {8, Ash, &Coals, 0.2f},
    // poisoned
    {9, Venom, &Mould, -0.2f}, {10, Venom, &Mould, 0.2f}, {11, Venom, &Mould, 0}, {12, Venom, &Mould, 0.5f},
    // electrified: enemies keep their own colours in a blue light, and only their lit edges flicker, since a whole crowd of
    // flickering bodies could harm some players. Row 16 is as dark as the others; drained enemies have it, too
    {13, Navy, &DeepNavy, 0, 0.7f}, {14, Navy, &DeepNavy, 0, 0.7f}, {15, Navy, &DeepNavy, 0, 0.7f},
    {16, Pallor, &Shroud, 0, 0.6f},
    // frenzied
    {17, Fever, nullptr, -0.1f}};

// Returns whether the material has the same tones as a material with one of these names.
bool IsLike(const Material& material, const std::vector<Material>& all, std::initializer_list<std::string_view> names)
{
    const auto isSame = [](Pixel a, Pixel b) { return a.r == b.r && a.g == b.g && a.b == b.b; };
    return std::ranges::any_of(all, [&](const Material& other) {
        return std::ranges::count(names, other.Name) > 0 && std::ranges::equal(material.Tones, other.Tones, isSame);
    });
}

bool IsBeast(const std::vector<Material>& all)
{
    return std::ranges::find(all, "skin", &Material::Name) == all.end();
}

bool IsFlesh(const Material& material, const std::vector<Material>& all)
{
    return IsBeast(all) ? !IsLike(material, all, {"wing", "band", "lid", "tail"})
                        : IsLike(material, all, {"skin", "bone", "belly", "white", "eye"});
}

bool TakesFever(const Material& material, const std::vector<Material>& all)
{
    return IsBeast(all) ? !IsLike(material, all, {"bone", "belly", "white", "band"}) : IsLike(material, all, {"skin", "eye"});
}

std::vector<Material> Suffering(const std::vector<Material>& plain, const Status& status)
{
    constexpr float ClothShade = 0.7f; // steps down its ramp, so that even white linen is darker than a face
    std::vector<Material> materials = plain;
    for (Material& material : materials) {
        const bool isFlesh = !status.Cloth || IsFlesh(material, plain);
        if (material.Name == "ink" || (!status.Cloth && !TakesFever(material, plain)))
            continue;
        const Ramp& ramp = isFlesh ? status.Flesh : *status.Cloth;
        for (size_t i = 0; i < material.Tones.size(); ++i) {
            Pixel& tone = material.Tones[i];
            const float light = float(i + 1) / float(material.Tones.size()); // keeps the material's shades apart
            const float step = Luma(tone) * 3.2f + light * 2.8f - 1.3f + status.Heat - (isFlesh ? 0 : ClothShade);
            if (material.Name != "eye")
                tone = Forge::Mix(ramp[std::clamp(int(std::lround(step)), 0, 5)], tone, status.Own);
            else if (tone.b < 255) // teeth stay white
                tone = &ramp == &Fever || &ramp == &Ash ? ShiningEye : FlashColour;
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

// A burning enemy has glowing clothes inside a dark outline, and flames along its lit edges. A frozen one glints at its edges,
// first on one side and then on the other.
std::vector<Pixel> StatusRow(const Source& source, const Status& status)
{
    const std::vector<Material>& materials = source.Look.Materials;
    std::vector<Pixel> row = Row(Suffering(materials, status));
    const int flare = status.Heat > 0.25f ? 1 : 0;
    const bool isElectric = &status.Flesh == &Navy;
    const int beat = status.Row % 3;
    if (isElectric)
        row[0] = ElectricOutline;
    else if (&status.Flesh == &Pallor)
        row[0] = DrainedOutline;
    size_t first = 1;
    for (const Material& material : materials) {
        if (material.Tones.size() > 2 && material.Name != "eye") {
            Pixel &lamp = row[first + material.Ink(Material::WarmRim)], &sky = row[first + material.Ink(Material::CoolRim)];
            if (&status.Flesh == &Ash) {
                if (!IsFlesh(material, materials))
                    row[first + material.Tones.size() - 1] = Flames[3 + flare];
                lamp = Flames[4 + flare];
                sky = Flames[4 - flare];
            } else if (&status.Flesh == &Frost) {
                lamp = Frost[5];
                sky = Frost[3 + 2 * flare];
                row[first + material.Tones.size() - 1] = Frost[IsFlesh(material, materials) ? 3 + flare : 5 - 2 * flare];
            } else if (isElectric) {
                lamp = Current[3 + beat];
                sky = Current[5 - beat];
            }
        }
        if (isElectric || &status.Flesh == &Pallor) // no white flash: each shock would turn the whole crowd white
            row[first + material.Ink(Material::Flash)] = row[first + material.Tones.size() / 2];
        first += material.Tones.size() + Material::Extras;
    }
    return row;
}

// A large enemy on fire keeps its own hues, with sooty shadows and a rim of flame, since it dies in front of a wall of fire.
// All its looks share these rows, so materials that differ between the looks are all soot.
std::vector<Pixel> CharredRow(const Source& source, const Status& status)
{
    std::vector<Pixel> row{OutlineColour};
    const int flare = status.Heat > 0.3f ? 1 : 0;
    for (size_t m = 0; m < source.Look.Materials.size(); ++m) {
        const std::vector<Pixel>& tones = source.Look.Materials[m].Tones;
        const bool differs = std::ranges::any_of(
            source.Looks, [&](const auto& look) { return Luma(look.second[m].Tones.back()) != Luma(tones.back()); });
        for (size_t i = 0; i < tones.size(); ++i)
            row.push_back(differs ? Soot[(i + 1) * (Soot.size() - 1) / tones.size()]
                                  : Forge::Mix(tones[i], OutlineColour, (0.45f - 0.1f * status.Heat) * (1 - Luma(tones[i]))));
        row.insert(row.end(), {Flames[4 + flare], Flames[3 + flare], Flames[5]}); // lamp, sky, flash
    }
    return row;
}

// A blow reddens what an enemy wears and the shadows of its flesh. The lit flesh keeps its colour, and with it the face.
void SpareLitFlesh(std::vector<Pixel>& row, const std::vector<Material>& materials)
{
    size_t first = 1;
    for (const Material& material : materials) {
        const size_t tones = material.Tones.size();
        if (IsFlesh(material, materials) && material.Name != "ink")
            for (size_t i = tones / 2; i <= tones; ++i) // and the warm rim
                row[first + i].a = SparedMark;
        first += tones + 3;
    }
}

void MarkAir(std::vector<Pixel>& row, const Source& source)
{
    size_t first = 1;
    for (int m = 0; m < std::ssize(source.Look.Materials); ++m) {
        const Material& material = source.Look.Materials[m];
        const size_t inks = material.Tones.size() + Material::Extras;
        for (size_t i = first; i < first + inks; ++i)
            if ((material.Airy || m == source.SwooshMaterial) && row[i].a == 255)
                row[i].a = AirMark;
        first += inks;
    }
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
            rows.resize(std::max(rows.size(), size_t(status.Row) + 1), painted);
            rows[status.Row] = source.Chars && &status.Flesh == &Ash ? CharredRow(source, status) : StatusRow(source, status);
        }
    for (const auto& [number, look] : source.Looks) {
        rows.resize(std::max(rows.size(), size_t(number) + 1), painted);
        rows[number] = Row(look);
    }
    if (!source.Chars && source.StatusRows) {
        for (size_t row = 1; row < rows.size(); ++row)
            if (KeepsItsColours(row))
                for (Pixel& colour : rows[row])
                    colour.a = SootMark;
            else
                SpareLitFlesh(rows[row], source.Look.Materials);
    }
    if (source.Chars && source.StatusRows)
        for (std::vector<Pixel>& row : rows)
            for (Pixel& colour : row)
                colour.a = colour.a == 255 ? SparedMark : colour.a;
    for (std::vector<Pixel>& row : rows)
        MarkAir(row, source);
    return rows;
}

}
