#include "Presentation/Animation/PalleteHelper.h"
#include "Util/ZintColorExtensions.h"

constexpr float Dark = 0.01f; // red, green and blue of every pixel; the pixel's alpha stores the number of its colour
constexpr int NoColor = 255;

namespace PalleteHelper {

static bool IsNear(float a, float b)
{
    constexpr float Least = std::numeric_limits<float>::denorm_min();
    return std::abs(a - b) < std::max(0.000001f * std::max(std::abs(a), std::abs(b)), 8 * Least);
}

bool CompareColors(Color c1, Color c2)
{
    return IsNear(c1.r, c2.r) && IsNear(c1.g, c2.g) && IsNear(c1.b, c2.b) && IsNear(c1.a, c2.a);
}

int FindColorIndex(Color sourceColor, const List<Color>& palleteRow)
{
    for (int i = 0; sourceColor.a > 0 && i < palleteRow.Count(); ++i)
        if (CompareColors(sourceColor, palleteRow[size_t(i)]))
            return i;
    return -1;
}

Ref<Texture> GenerateLookupFromTexture(const Texture& colorTex, const Texture& palleteTex)
{
    const List<Color> pallete = GetRowColors(palleteTex, 0);
    const Ref<Texture> lookup = New<Texture>(colorTex.Width(), colorTex.Height());
    for (int y = 0; y < colorTex.Height(); ++y)
        for (int x = 0; x < colorTex.Width(); ++x) {
            const int index = FindColorIndex(Color::From(colorTex.Pixel(x, y)), pallete);
            lookup->SetPixel(x, y, Color32(Color{Dark, Dark, Dark, float(index < 0 ? NoColor : index) / 255}));
        }
    lookup->Apply();
    return lookup;
}

}
