#pragma once
#include "Assets/Asset.h"
#include "Core/Color.h"
#include "Core/Vec.h"

enum class TextureFilter { Point, Smooth };

// A picture that can be drawn from. Pixels count from the bottom left corner, rows upwards.
class Texture : public Asset {
public:
    Texture() = default;
    Texture(int width, int height);
    ~Texture() override;
    static Ref<Texture> FromPng(std::span<const std::byte> file); // nothing when it cannot be read

    int Width() const { return width; }
    int Height() const { return height; }
    Color32 Pixel(int x, int y) const;
    void SetPixel(int x, int y, Color32 color); // shown after the next Apply
    void Apply();
    std::string ToPng() const; // the bytes of the file

    TextureFilter Filter = TextureFilter::Point;

    // For the renderer: the picture's name in the graphics library, uploaded when first drawn.
    unsigned Handle() const;

protected:
    int width = 0;
    int height = 0;
    std::vector<Color32> pixels; // empty for pictures that live on the graphics side only
    mutable unsigned handle = 0;
    mutable bool isChanged = true;
};

// A picture that cameras draw into.
class RenderTexture final : public Texture {
public:
    RenderTexture(int width, int height);
    ~RenderTexture() override;
    unsigned Framebuffer() const;

private:
    mutable unsigned framebuffer = 0;
};

// A part of a texture, with the point that it hangs and turns on.
class Sprite : public Asset {
public:
    Ref<Texture> Picture;
    Rect Area;             // in pixels of the texture, from the bottom left
    Vec2 Pivot;            // in pixels, from the sprite's bottom left
    float PixelsPerUnit = 1;
    std::array<float, 4> Border{}; // left, bottom, right, top: what stays unstretched in sliced images

    Vec2 Size() const { return Area.Size() / PixelsPerUnit; } // in units
};
