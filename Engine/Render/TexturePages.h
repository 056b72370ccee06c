#pragma once
#include "Render/Graphics.h"
#include "Render/Quad.h"
#include "Render/Texture.h"

// Most pictures lie together on a few large pages, so that quads with different pictures are drawn in one go. A picture gets its
// place when it is first drawn, and leaves it to others when it is destroyed. One from a bundle is unpacked there tile by tile,
// as quads show it. Full pages are emptied, and filled again with what is still drawn: places that the game has left take no
// room.
class TexturePages {
public:
    enum Kind {
        Colors,
        Indices // only the alpha of a picture: places in a palette, or the shape of a letter
    };
    static constexpr int Width = 2048 + 2, Height = 2048 + 2; // for the largest sheets
    static TexturePages& Of(Kind kind) { return both[kind]; }

    // Returns nullptr for pictures that must stand alone: smooth ones, very large ones, and those that are drawn into.
    const PagePlace* PlaceOf(const Texture& texture) { return PlaceOf(texture, WholePicture); }
    const PagePlace* PlaceOf(const Texture& texture, const Vertex (&shown)[4]) // unpacks only the part that is shown
    {
        const PagePlace* place = IsCurrent(texture.places[kind]) ? &texture.places[kind] : Add(texture);
        if (place && !place->MissingTiles.empty())
            FillIn(texture, shown);
        return place;
    }
    unsigned Handle() const { return context == Graphics::Generation() ? handle : 0; }

    static void Update(const Texture& texture, int firstRow, int lastRow); // on all pages that hold the picture
    static void Remove(const Texture& texture);

private:
    static constexpr int UsualLayers[] = {5, 3}; // by kind: for all that a fight may show at once
    static constexpr int MaxLayers = 12;
    static constexpr Vertex WholePicture[4] = {{.Point = {0, 0}}, {.Point = {0, 1}}, {.Point = {1, 1}}, {.Point = {1, 0}}};

    // The upper outline of what the last layer holds: pictures are set down where they end lowest.
    struct Step {
        int X, Y, Width;
    };

    // A free place among the pictures, most often left by a picture that is gone.
    struct Hole {
        int X, Y, Width, Height, Layer;
    };

    constexpr explicit TexturePages(Kind kind)
        : kind(kind)
    {
    }
    bool IsCurrent(const PagePlace& place) const { return place.Generation == generation && context == Graphics::Generation(); }
    const PagePlace* Add(const Texture& texture);
    bool FindHole(int width, int height, PagePlace& place);
    bool Find(int width, int height, PagePlace& place);
    int HeightAt(size_t step, int width) const;
    void SetDown(size_t step, int width, int top);
    bool MayGrow() const;
    void MakeRoom(int layers);
    void AddLayer();
    void Prepare(); // makes the pages if the context is new
    void StartAnew();
    void FillIn(const Texture& texture, const Vertex (&shown)[4]);
    void UploadTile(const Texture& texture, int column, int row);
    void UploadRows(const Texture& texture, int firstRow, int lastRow);
    void Upload(const Texture& texture, Graphics::Area part, const void* values);

    static TexturePages both[2];

    const Kind kind;
    std::vector<Step> outline;
    std::vector<Hole> holes;
    int layers = 0; // in use
    int room = 0;   // layers that the texture has
    unsigned handle = 0;
    int context = 0;
    int generation = 0;
    int startedAt = 0; // frame
};
