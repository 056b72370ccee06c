#pragma once
#include "Assets/Asset.h"
#include "Core/Color.h"
#include "Core/HideFlags.h"
#include "Core/Vec.h"

class TiledPicture;

enum class TextureFilter { Point, Smooth };

// Where a picture lies among others. See TexturePages.
struct PagePlace {
    uint16_t X = 0, Y = 0, Layer = 0;
    int Generation = 0;                 // 0: nowhere
    std::vector<uint64_t> MissingTiles; // tiles not yet unpacked there: a number for each row, a bit for each tile. Empty: none
};

// A picture that can be drawn from. Pixels count from the bottom left corner, rows upwards.
class Texture : public Asset {
public:
    Texture() = default;
    Texture(int width, int height);
    ~Texture() override;
    // Both return nothing when the file cannot be read.
    static Ref<Texture> FromPng(std::string_view file);
    static Ref<Texture> FromTiles(std::string file); // see TiledPicture. Tiles are unpacked when they are needed

    PROPERTY int Width() const { return width; }
    PROPERTY int Height() const { return height; }
    Color32 Pixel(int x, int y) const;
    void SetPixel(int x, int y, Color32 color); // shown after the next Apply
    std::span<Color32> AllPixels();             // to set many: row by row from the bottom, shown after the next Apply
    void Apply();
    std::string ToPng() const; // the bytes of the file
    void ReleaseMemory(); // frees all but its packed tiles, which are unpacked again when needed. Keeps all of a changed picture
    bool HoldsPixels() const { return !pixels.empty(); }

    TextureFilter Filter = TextureFilter::Point;
    HideFlags Hiding = HideFlags::None;

    // For the renderer: returns the picture's own texture in the graphics library, up to date, or 0 if nothing can be drawn.
    virtual unsigned Handle() const;

protected:
    friend class TexturePages;

    virtual void NeedPixels() const; // fetches the pixels if they are not in memory
    virtual void AddAlphas(int firstRow, int lastRow, std::vector<uint8_t>& alphas) const; // adds the alphas of these rows
    void MarkChanged(int firstRow, int lastRow);
    void ForgetPixels() const; // after an upload: frees the pixels of large pictures that can be unpacked again
    std::span<const Color32> UnpackTile(int column, int row) const; // valid until the next call
    void Upload() const;
    bool HasHandle() const; // made in the graphics context that is open now

    mutable int width = 0;
    mutable int height = 0;
    mutable std::vector<Color32> pixels;
    std::shared_ptr<const TiledPicture> tiles; // nullptr once a pixel was changed
    int firstChanged = 0;                      // rows that were set since the last Apply
    int lastChanged = -1;
    mutable int version = 1; // grows with each Apply that changed something
    mutable unsigned handle = 0;
    mutable int handleGeneration = 0;
    mutable int handleVersion = 0;
    mutable PagePlace places[2]; // for each TexturePages::Kind
};

// A picture that cameras draw into. Reading its pixels fetches them all; drawing into it makes them stale.
class RenderTexture final : public Texture {
public:
    RenderTexture(int width, int height);
    ~RenderTexture() override;
    unsigned Handle() const override;
    unsigned Framebuffer(); // to draw into

private:
    void NeedPixels() const override;
    void Make() const;

    mutable unsigned framebuffer = 0;
};

// A part of a texture, with the pivot: the point that it is placed by and turns about.
class Sprite : public Asset {
public:
    Ref<Texture> Picture;
    Rect Area;  // in pixels of the texture, from the bottom left
    Vec2 Pivot; // in pixels, from the sprite's bottom left
    float PixelsPerUnit = 1;
    std::array<float, 4> Border{}; // left, bottom, right, top: what stays unstretched in sliced images

    Vec2 Size() const { return Area.Size() / PixelsPerUnit; } // in units
};
