#include "Render/GridScreen.h"
#include "Render/Graphics.h"
#include "Render/Quad.h"
#include "Render/Window.h"

GridScreen& GridScreen::Shared()
{
    static GridScreen shared;
    return shared;
}

void GridScreen::Begin()
{
    const int width = Window::UnitsWide(), height = Window::UnitsHigh;
    if (!picture || picture->Width() != width) {
        delete picture.Get();
        picture = New<RenderTexture>(width, height);
    }
    screen = {0, 0, float(Window::Width()), float(Window::Height())};
    scale = float(Window::PixelScale());
    fineCells.assign(size_t((height + CellUnits - 1) / CellUnits), {});
    fineQuads.clear();
    Graphics::SetTarget(picture.Get());
    Graphics::Clear(Color::Black());
}

void GridScreen::BeginInterface()
{
    Graphics::SetTarget(picture.Get());
    Batch::Shared().SetProjection(screen);
}

// Returns whether the quad's edges lie on whole units or outside of the screen, and no pixel of its picture is smaller than a
// unit.
bool GridScreen::LiesOnGrid(const Vertex (&corners)[4], const Texture& texture) const
{
    if (!IsUpright(corners) || texture.Filter != TextureFilter::Point)
        return false;
    const auto fits = [&](float from, float to, float limit, float pixels) {
        const auto isWhole = [&](float edge) { return edge <= 0 || edge >= limit || float(int(edge / scale)) * scale == edge; };
        return isWhole(from) && isWhole(to) && std::abs(pixels) * scale <= std::abs(to - from) + 0.01f;
    };
    const Vec2 from = corners[0].Position, to = corners[2].Position, share = corners[2].Point - corners[0].Point;
    return fits(from.x, to.x, screen.w, share.x * float(texture.Width()))
        && fits(from.y, to.y, screen.h, share.y * float(texture.Height()));
}

GridScreen::Cells GridScreen::CellsUnder(Rect area) const
{
    area = Overlap(area, screen);
    if (!(area.w > 0 && area.h > 0))
        return {};
    const float side = scale * CellUnits;
    return {int(area.x / side), int(area.y / side), int(std::ceil(area.Max().x / side)), int(std::ceil(area.Max().y / side))};
}

bool GridScreen::HasFine(Cells cells) const
{
    Row all;
    for (int row = cells.Bottom; row < cells.Top; ++row)
        all |= fineCells[size_t(row)];
    return (all & cells.Columns()).any();
}

void GridScreen::Quad(const Vertex (&corners)[4], const Texture& texture, const Material* material, std::optional<Rect> clip)
{
    const Cells cells = CellsUnder(clip ? Overlap(BoundsOf(corners), *clip) : BoundsOf(corners));
    if (cells.Left == cells.Right)
        return;
    if (clip || !LiesOnGrid(corners, texture)) {
        for (int row = cells.Bottom; row < cells.Top; ++row)
            fineCells[size_t(row)] |= cells.Columns();
        fineQuads.push_back({{corners[0], corners[1], corners[2], corners[3]}, &texture, material, clip});
    } else if (HasFine(cells)) {
        Split(corners, texture, material);
    } else {
        Batch::Shared().Quad(corners, texture, material);
    }
}

// Cuts the quad into rectangles. Those that cover finer quads are kept for later, the others are drawn now.
void GridScreen::Split(const Vertex (&corners)[4], const Texture& texture, const Material* material)
{
    const Cells cells = CellsUnder(BoundsOf(corners));
    const Row columns = cells.Columns();
    const float side = scale * CellUnits;
    for (int bottom = cells.Bottom, top = bottom; bottom < cells.Top; bottom = top) {
        const Row band = fineCells[size_t(bottom)] & columns;
        while (top < cells.Top && (fineCells[size_t(top)] & columns) == band)
            ++top;
        for (int left = cells.Left, right = left; left < cells.Right; left = right) {
            const bool isFine = band[size_t(left)];
            while (right < cells.Right && band[size_t(right)] == isFine)
                ++right;
            FineQuad piece{{corners[0], corners[1], corners[2], corners[3]}, &texture, material, {}};
            CutUpright(piece.Corners,
                {float(left) * side, float(bottom) * side, float(right - left) * side, float(top - bottom) * side});
            if (isFine)
                fineQuads.push_back(piece);
            else
                Batch::Shared().Quad(piece.Corners, texture, material);
        }
    }
}

void GridScreen::Finish()
{
    Batch& batch = Batch::Shared();
    batch.Flush();
    Graphics::EnlargeToScreen(*picture);
    for (const FineQuad& quad : fineQuads) {
        batch.SetClip(quad.Clip);
        if (quad.Picture)
            batch.Quad(quad.Corners, *quad.Picture, quad.Look);
    }
    batch.SetClip(std::nullopt);
}
