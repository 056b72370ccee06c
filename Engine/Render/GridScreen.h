#pragma once
#include "Render/Batch.h"

#include <bitset>

// The screen as a small picture of one pixel to a unit, which is enlarged once, when the frame is done. The world lies on that
// grid, and so does most of the interface: drawn small, it costs a sixteenth or less, which matters without a graphics card.
//
// Quads that are finer than the grid (smooth letters, and things that turn or glide) are kept, and drawn over the enlarged
// picture. If a later quad covers one of them, the covering part is kept, too. So nothing changes its order or loses an edge.
class GridScreen {
public:
    static GridScreen& Shared();

    RenderTexture& Picture() { return *picture; } // between Begin and Finish

    void Begin(); // with a black picture
    void BeginInterface();
    // Corners and clip in pixels of the screen.
    void Quad(const Vertex (&corners)[4], const Texture& texture, const Material* material, std::optional<Rect> clip = {});
    void Finish(); // leaves the screen as the target

private:
    static constexpr int CellUnits = 4;
    using Row = std::bitset<128>; // of cells

    struct Cells {
        int Left, Bottom, Right, Top; // without the column Right and the row Top
        Row Columns() const { return Right > Left ? ~Row() >> (Row().size() - size_t(Right - Left)) << size_t(Left) : Row(); }
    };

    struct FineQuad {
        Vertex Corners[4];
        Ref<const Texture> Picture;
        const Material* Look;
        std::optional<Rect> Clip;
    };

    bool LiesOnGrid(const Vertex (&corners)[4], const Texture& texture) const;
    Cells CellsUnder(Rect area) const;
    bool HasFine(Cells cells) const;
    void Split(const Vertex (&corners)[4], const Texture& texture, const Material* material);

    Ref<RenderTexture> picture;
    Rect screen;
    float scale = 1;            // pixels to a unit
    std::vector<Row> fineCells; // cells with something fine; rows from the bottom
    std::vector<FineQuad> fineQuads;
};
