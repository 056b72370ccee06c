#include "UI/Canvas.h"
#include "Render/Window.h"

static std::vector<Canvas*> live;

const std::vector<Canvas*>& Canvas::Live()
{
    return live;
}

void Canvas::OnEnable()
{
    live.push_back(this);
}

void Canvas::OnDisable()
{
    std::erase(live, this);
}

static const Canvas* CanvasAbove(const Canvas& canvas)
{
    for (const Transform* above = canvas.GetTransform().Parent(); above; above = above->Parent())
        if (const Canvas* found = above->Owner().Find<Canvas>())
            return found;
    return nullptr;
}

bool Canvas::IsOutermost() const
{
    return !CanvasAbove(*this);
}

float Canvas::ScaleFactor() const
{
    const Canvas* outermost = this;
    while (const Canvas* above = CanvasAbove(*outermost))
        outermost = above;
    return outermost->GetTransform().WorldScale().x;
}

void CanvasScaler::OnEnable()
{
    Tick();
}

void CanvasScaler::Tick()
{
    if (!GetTransform().IsRect() || Window::Height() <= 0)
        return;
    auto& area = static_cast<RectTransform&>(GetTransform());
    const Vec2 screen{float(Window::Width()), float(Window::Height())};
    const float scale = screen.y / ReferenceHeight;
    area.SetLocalScale({scale, scale, 1});
    area.SetSize(screen / scale);
    area.SetPosition(screen * area.Pivot());
}
