#include "UI/CanvasRenderer.h"
#include "UI/CanvasWalk.h"
#include "UI/Painter.h"
#include "UI/Pointer.h"

void CanvasRenderer::Draw()
{
    const CanvasWalk& walk = CanvasWalk::Now();
    PointerEvents::Follow(walk);
    Painter painter;
    for (const CanvasWalk::Item& item : walk.Items) {
        if (item.Alpha <= 0 || item.What->GetColor().a <= 0)
            continue;
        painter.Alpha = item.Alpha;
        painter.Clip = item.Clip < 0 ? std::nullopt : std::optional(walk.Clips[size_t(item.Clip)]);
        Guarded([&] { item.What->Paint(painter); });
    }
}
