/*
 * Writes colours as hexadecimal text, recolours what is drawn, and copies pixels to and from lists
 * of colours. Most setters for alpha read the present colour and write it back with only the alpha
 * replaced. Reading a sprite and reading a texture row share AppendRow, but the row functions
 * first turn a row counted from the top into one counted from the bottom.
 */
#include "Util/ZintColorExtensions.h"
#include "Util/ZintStringExtensions.h"

static std::string Hex(int byte)
{
    // At least two digits keep the joined text aligned: 5 becomes 05.
    return TextArg(byte).Text(HexFormat);
}

std::string RHex(Color c)
{
    return Hex(RByte(c));
}

std::string GHex(Color c)
{
    return Hex(GByte(c));
}

std::string BHex(Color c)
{
    return Hex(BByte(c));
}

std::string AHex(Color c)
{
    return Hex(AByte(c));
}

std::string RGBHex(Color c)
{
    return RHex(c) + GHex(c) + BHex(c);
}

std::string RGBAHex(Color c)
{
    return RGBHex(c) + AHex(c);
}

void SetAlpha(Arg<SpriteRenderer> renderer, float alpha)
{
    if (renderer)
        renderer->SetColor(renderer->GetColor().WithAlpha(alpha));
}

void SetRGB(Arg<SpriteRenderer> renderer, Color rgb)
{
    if (renderer)
        renderer->SetColor(SetRGB(renderer->GetColor(), rgb));
}

void SetBrightness(Arg<SpriteRenderer> renderer, Color color, float factor)
{
    // Starts from the given colour, not the renderer's, so repeated calls do not add up.
    if (renderer)
        renderer->SetColor(MulRGB(color, factor));
}

void SetAlpha(Arg<Material> material, float alpha)
{
    const PropertyId id = PropertyOf("_Color");
    const PropertyValue* value = material->Properties.Find(id);
    // A property that is missing or holds another type counts as white, and is then stored as a
    // colour.
    const Color* color = value ? std::get_if<Color>(value) : nullptr;
    material->Properties.Set(id, (color ? *color : Color::White()).WithAlpha(alpha));
}

void SetAlphaEX(Arg<Graphic> graphic, float alpha)
{
    graphic->SetColor(graphic->GetColor().WithAlpha(alpha));
}

void SetAlpha255(Arg<Graphic> graphic, uint8_t alpha)
{
    Color32 color(graphic->GetColor());
    color.a = alpha;
    graphic->SetColor(Color::From(color));
}

void SetAlpha(Arg<CanvasGroup> group, float alpha)
{
    group->Alpha = alpha;
}

Vec4 GetUVVec4(Arg<const Sprite> sprite)
{
    const float width = float(sprite->Picture->Width()), height = float(sprite->Picture->Height());
    // An area of 64 by 32 at (128, 0) in a 256 by 128 texture gives 0.25, 0.25, 0.5, 0.
    return {sprite->Area.w / width, sprite->Area.h / height, sprite->Area.x / width, sprite->Area.y / height};
}

static void AppendRow(List<Color>& colors, Arg<const Texture> texture, int x, int y, int width)
{
    for (int i = 0; i < width; ++i)
        colors.push_back(Color::From(texture->Pixel(x + i, y)));
}

List<Color> GetColors(Arg<const Sprite> sprite)
{
    List<Color> colors;
    const int bottom = Truncate(sprite->Area.y);
    for (int row = 0; row < Truncate(sprite->Area.h); ++row)
        AppendRow(colors, *sprite->Picture, Truncate(sprite->Area.x), bottom + row, Truncate(sprite->Area.w));
    return colors;
}

List<Color> GetRowColors(Arg<const Texture> texture, int row)
{
    List<Color> colors;
    // In a texture 64 pixels high, row 0 is read at y 63.
    AppendRow(colors, texture, 0, texture->Height() - 1 - row, texture->Width());
    return colors;
}

void SetRowColors(Arg<Texture> texture, int row, const List<Color>& colors)
{
    // Stops at the shorter of the two: surplus colours are ignored, and pixels without a colour
    // stay.
    for (int x = 0; x < std::min(texture->Width(), colors.Count()); ++x)
        texture->SetPixel(x, texture->Height() - 1 - row, Color32(colors[size_t(x)]));
}
