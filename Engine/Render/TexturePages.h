#pragma once
#include "Render/Texture.h"

// Most pictures lie together on a few large pages, so that quads with different pictures are drawn in one go. A picture gets its
// place when it is first drawn. When the pages are full they start anew, with what is still drawn.
class TexturePages {
public:
    enum Kind {
        Colors,
        Indices // the alpha of a picture alone: places in a palette
    };
    static TexturePages& Of(Kind kind);

    // Nothing for pictures that must stand alone: smooth ones, very large ones, and those that are drawn into.
    const PagePlace* PlaceOf(const Texture& texture);
    unsigned Handle() const { return handle; }

    static void Update(const Texture& texture, int firstRow, int lastRow); // wherever it lies

private:
    static constexpr int Side = 2048 + 2; // for the largest sheets
    static constexpr int MaxLayers = 12;

    // The upper outline of what the last layer holds: pictures are set down where they end lowest.
    struct Step {
        int X, Y, Width;
    };

    explicit TexturePages(Kind kind)
        : kind(kind)
    {
    }
    bool IsCurrent(const PagePlace& place) const;
    bool Find(int width, int height, PagePlace& place);
    int HeightAt(size_t step, int width) const;
    void SetDown(size_t step, int width, int top);
    void AddLayer();
    void StartAnew();
    void Upload(const Texture& texture, int firstRow, int lastRow);

    const Kind kind;
    std::vector<Step> outline;
    int layers = 0;
    unsigned handle = 0;
    int context = 0;
    int generation = 0;
};
