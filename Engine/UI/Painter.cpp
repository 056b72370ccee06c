#include "UI/Painter.h"
#include "Render/GridScreen.h"

void Painter::Quad(Vertex (&corners)[4], const Texture& texture, const Material* material) const
{
    GridScreen& screen = GridScreen::Shared();
    if (!Clip)
        return screen.Quad(corners, texture, material);

    const Rect bounds = BoundsOf(corners), seen = Overlap(bounds, *Clip);
    if (seen.w <= 0 || seen.h <= 0)
        return;
    if (IsUpright(corners)) {
        CutUpright(corners, *Clip);
        return screen.Quad(corners, texture, material);
    }
    const bool isWithin
        = Clip->x <= bounds.x && Clip->y <= bounds.y && bounds.Max().x <= Clip->Max().x && bounds.Max().y <= Clip->Max().y;
    screen.Quad(corners, texture, material, isWithin ? std::nullopt : Clip);
}
