#include "Scene/RectTransform.h"

// Returns the point that the anchored position counts from, relative to the parent's pivot. Also gives the rectangle's size.
Vec2 RectTransform::AnchorPoint(Vec2& wholeSize) const
{
    const bool hangsOnRect = Parent() && Parent()->IsRect();
    const Rect area = hangsOnRect ? static_cast<const RectTransform*>(Parent())->LocalRect() : Rect{};
    wholeSize = sizeDelta + (anchorMax - anchorMin) * area.Size();
    const Vec2 share = anchorMin + (anchorMax - anchorMin) * pivot;
    return area.Min() + share * area.Size();
}

void RectTransform::ResolveRect() const
{
    isRectStale = false;
    const Vec2 anchor = AnchorPoint(size);
    localPosition = {anchor + anchoredPosition, localPosition.z};
}

void RectTransform::OnMoved(Vec3 position)
{
    Vec2 unused;
    anchoredPosition = position.XY() - AnchorPoint(unused);
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max)
{
    anchorMin = min;
    anchorMax = max;
    MarkRectChanged();
}

void RectTransform::SetPivot(Vec2 value)
{
    pivot = value;
    MarkRectChanged();
}

void RectTransform::SetSizeDelta(Vec2 value)
{
    if (value == sizeDelta)
        return;
    sizeDelta = value;
    MarkRectChanged();
}

void RectTransform::SetAnchoredPosition(Vec2 position)
{
    if (position == anchoredPosition)
        return;
    anchoredPosition = position;
    MarkRectChanged();
}

Vec2 RectTransform::Size() const
{
    LocalPosition();
    return size;
}

Rect RectTransform::LocalRect() const
{
    const Vec2 now = Size();
    return {-pivot.x * now.x, -pivot.y * now.y, now.x, now.y};
}

void RectTransform::WorldCorners(Vec3 (&corners)[4]) const
{
    const Rect area = LocalRect();
    const Vec2 min = area.Min(), max = area.Max();
    corners[0] = TransformPoint({min.x, min.y});
    corners[1] = TransformPoint({min.x, max.y});
    corners[2] = TransformPoint({max.x, max.y});
    corners[3] = TransformPoint({max.x, min.y});
}

void RectTransform::SetSize(Vec2 wanted)
{
    SetSizeDelta(sizeDelta + wanted - Size());
}

void RectTransform::SetInsetFromEdge(RectEdge edge, float distance, float length)
{
    const bool isHorizontal = edge == RectEdge::Left || edge == RectEdge::Right;
    const bool isAtEnd = edge == RectEdge::Right || edge == RectEdge::Top;
    const auto axis = [&](Vec2& v) -> float& { return isHorizontal ? v.x : v.y; };
    axis(anchorMin) = axis(anchorMax) = isAtEnd ? 1 : 0;
    axis(sizeDelta) = length;
    axis(anchoredPosition) = isAtEnd ? -distance - length * (1 - axis(pivot)) : distance + length * axis(pivot);
    MarkRectChanged();
}
