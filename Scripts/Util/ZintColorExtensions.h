#pragma once
#include "Core/Color.h"
#include "Core/List.h"
#include "Render/SpriteRenderer.h"
#include "UI/Canvas.h"
#include "UI/Graphic.h"
#include "Util/Arg.h"
#include "Util/ZintVectorExtensions.h"

// Colours
inline Color SetAlpha(Color c, float alpha)
{
    return c.WithAlpha(alpha);
}
inline Color SetRGB(Color c, Color rgb)
{
    return rgb.WithAlpha(c.a);
}
inline Color MulRGB(Color c, float factor)
{
    return {c.r * factor, c.g * factor, c.b * factor, c.a};
}
inline Color MulAlpha(Color c, float factor)
{
    return c.WithAlpha(c.a * factor);
}
inline Color Inverse(Color c)
{
    return {1 - c.r, 1 - c.g, 1 - c.b, c.a};
}

// Components as bytes and in two hexadecimal digits. Not clamped: a component outside of 0..1 gives more digits.
inline int RByte(Color c)
{
    return Round(c.r * 255);
}
inline int GByte(Color c)
{
    return Round(c.g * 255);
}
inline int BByte(Color c)
{
    return Round(c.b * 255);
}
inline int AByte(Color c)
{
    return Round(c.a * 255);
}
inline constexpr std::string_view HexFormat = "X2";
std::string RHex(Color c);
std::string GHex(Color c);
std::string BHex(Color c);
std::string AHex(Color c);
std::string RGBHex(Color c); // FF8000
std::string RGBAHex(Color c);

// What is drawn in a colour. Setting the colour of a sprite renderer that is null does nothing.
inline bool IsVisible(Arg<const SpriteRenderer> renderer)
{
    return renderer->IsSeen();
}
inline bool WithinCamBounds(Arg<const SpriteRenderer>)
{
    return true;
}
inline bool IsFlippedX(Arg<const SpriteRenderer> renderer)
{
    return renderer->FlipX();
}
void SetAlpha(Arg<SpriteRenderer> renderer, float alpha);
void SetRGB(Arg<SpriteRenderer> renderer, Color rgb);
void SetBrightness(Arg<SpriteRenderer> renderer, Color color, float factor); // with the colour's own alpha
void SetAlpha(Arg<Material> material, float alpha);
void SetAlphaEX(Arg<Graphic> graphic, float alpha);
void SetAlpha255(Arg<Graphic> graphic, uint8_t alpha); // rounds the colour to 8 bits, too
void SetAlpha(Arg<CanvasGroup> group, float alpha);

// Sprites, in world units, and their pixels, from the bottom row up.
Vec4 GetUVVec4(Arg<const Sprite> sprite); // width, height, x and y as shares of the texture
inline float GetWidth(Arg<const Sprite> sprite)
{
    return sprite->Size().x;
}
inline float GetHeight(Arg<const Sprite> sprite)
{
    return sprite->Size().y;
}
List<Color> GetColors(Arg<const Sprite> sprite);

// Rows count from the top of the texture. Changed rows show after the texture's next Apply.
List<Color> GetRowColors(Arg<const Texture> texture, int row);
void SetRowColors(Arg<Texture> texture, int row, const List<Color>& colors);
