#include "UI/Controls.h"

// Returns where a screen point lies along the longer side of a rectangle, 0..1 from its left or lower end.
static float ShareAlong(const RectTransform& bar, Vec2 screen)
{
    const Rect area = bar.LocalRect();
    const Vec2 point = bar.InverseTransformPoint(screen).XY() - area.Min();
    const bool isUpright = area.h > area.w;
    const float length = isUpright ? area.h : area.w;
    return length > 0 ? (isUpright ? point.y : point.x) / length : 0;
}

static RectTransform& RectOf(const Component& component)
{
    return static_cast<RectTransform&>(component.GetTransform());
}

// Puts both anchors of the bar's axis to shares of its length; the other axis stays.
static void Stretch(const RectTransform& bar, RectTransform& part, float from, float to)
{
    Vec2 min = part.AnchorMin(), max = part.AnchorMax();
    const bool isUpright = bar.Size().y > bar.Size().x;
    (isUpright ? min.y : min.x) = from;
    (isUpright ? max.y : max.x) = to;
    if (min != part.AnchorMin() || max != part.AnchorMax())
        part.SetAnchors(min, max);
}

void Slider::SetValue(float wanted)
{
    const float limited = std::isnan(wanted) ? Min : std::clamp(wanted, std::min(Min, Max), std::max(Min, Max));
    const bool isNew = limited != std::exchange(value, limited);
    ShowValue();
    if (isNew)
        OnChange.Fire(limited);
}

void Slider::ShowValue()
{
    const float share = Max != Min ? (value - Min) / (Max - Min) : 0;
    if (Handle)
        Stretch(RectOf(*this), *Handle, share, share);
    if (FillArea)
        Stretch(RectOf(*this), *FillArea, 0, share);
}

void Slider::OnEnable()
{
    ShowValue();
}

void Slider::OnPress(Vec2 screen)
{
    OnDrag(screen);
}

void Slider::OnDrag(Vec2 screen)
{
    SetValue(Min + (Max - Min) * std::clamp(ShareAlong(RectOf(*this), screen), 0.f, 1.f));
}

void ScrollBar::LateTick()
{
    if (!Handle)
        return;
    const float length = std::clamp(Size, 0.05f, 1.f), from = Value * (1 - length);
    Stretch(RectOf(*this), *Handle, from, from + length);
}

void ScrollBar::OnPress(Vec2 screen)
{
    // A press on the handle holds it at that point. A press elsewhere moves the middle of the handle there.
    const float length = std::clamp(Size, 0.05f, 1.f), middle = Value * (1 - length) + length / 2;
    const float at = ShareAlong(RectOf(*this), screen);
    grip = std::abs(at - middle) <= length / 2 ? at - middle : 0;
    OnDrag(screen);
}

void ScrollBar::OnDrag(Vec2 screen)
{
    const float length = std::clamp(Size, 0.05f, 1.f);
    const float middle = ShareAlong(RectOf(*this), screen) - grip;
    Value = length < 1 ? std::clamp((middle - length / 2) / (1 - length), 0.f, 1.f) : 0;
}
