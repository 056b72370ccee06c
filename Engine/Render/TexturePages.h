#pragma once
#include "Render/Texture.h"

// Most pictures lie together in a few large ones, so that quads with different pictures are drawn in one go. A picture gets its
// place when it is first drawn. When the pages are full they start anew, with what is still drawn.
class TexturePages {
public:
    static constexpr int Side = 2048;

    // Nothing for pictures that must stand alone: smooth ones, very large ones, and those that are drawn into.
    static const PagePlace* PlaceOf(const Texture& texture);
    static void Update(const Texture& texture, int firstRow, int lastRow);
    static unsigned Handle();

private:
    static bool Find(int width, int height, PagePlace& place);
    static void StartAnew();
    static void Upload(const Texture& texture, int firstRow, int lastRow);
};
