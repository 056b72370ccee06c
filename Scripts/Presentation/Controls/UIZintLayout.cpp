/*
 * Stacks the included children of a layout from one edge and then measures them in the world. Each
 * child is inset by the sizes and spacing of those before it, in sibling order. Centring stacks
 * from the left or top first and then shifts the children together, so PerformLayout and Center
 * call each other, one level deep.
 */
#include "Presentation/Controls/UIZintLayout.h"
#include "Presentation/Screens/RectInfo.h"
#include "UI/Canvas.h"

// Reads the scale of the canvas again, because the window may have changed its size.
static void RefreshCanvasScale(const Transform& transform)
{
    // The nearest canvas on the way up counts. Without one, the scale stays as the last layout
    // left it, because all layouts share it.
    for (const Transform* above = &transform; above; above = above->Parent())
        if (const Canvas* canvas = above->Owner().Find<Canvas>()) {
            UIZintLayout::GlobalCanvasScale = canvas->ScaleFactor();
            return;
        }
}

bool UIZintLayout::IsIncludedInLayout(const RectTransform& child) const
{
    const auto* element = child.Owner().Find<UIZintLayoutElement>();
    return child.Owner().IsActive() && !(element && element->IgnoreLayout);
}

Bounds UIZintLayout::PerformLayout(eLayoutType layout, eAlignmentType alignment)
{
    if (!transform().IsRect())
        return LayoutBounds;
    RefreshCanvasScale(transform());
    if (alignment == eAlignmentType::Center)
        return Center(layout);
    if (transform().ChildCount() == 0)
        return LayoutBounds;

    const bool isHorizontal = layout == eLayoutType::Horizontal;
    const RectEdge start = isHorizontal ? (alignment == eAlignmentType::Left ? RectEdge::Left : RectEdge::Right)
                                        : (alignment == eAlignmentType::Top ? RectEdge::Top : RectEdge::Bottom);
    float distance = 0;
    for (Transform* each : transform().Children()) {
        if (!each->IsRect())
            continue;
        auto& child = static_cast<RectTransform&>(*each);
        if (!IsIncludedInLayout(child))
            continue;
        const Vec2 size = child.SizeDelta();
        child.SetInsetFromEdge(start, distance, isHorizontal ? size.x : size.y);
        if (!KeepOtherEdge)
            child.SetInsetFromEdge(isHorizontal ? RectEdge::Top : RectEdge::Left, 0, isHorizontal ? size.y : size.x);
        // With a vertical spacing of 10 and heights of 40 and 60, the insets are 0 and 50, and a
        // third child would start at 120.
        distance += isHorizontal ? Spacing.x + size.x : Spacing.y + size.y;
    }
    LayoutBounds = GetChildBounds();
    // Only the extents become layout units: at a scale of 2, 300 becomes 150. The centre stays in
    // the world, because Center compares it with the position of the transform.
    LayoutBounds.Extents = LayoutBounds.Extents / GlobalCanvasScale;
    return LayoutBounds;
}

Bounds UIZintLayout::Center(eLayoutType layout)
{
    const bool isHorizontal = layout == eLayoutType::Horizontal;
    LayoutBounds = PerformLayout(layout, isHorizontal ? eAlignmentType::Left : eAlignmentType::Top);
    const Vec2 offset = transform().Position2() - LayoutBounds.Center.XY();
    // The offset is in the world but the children move in local units: at a scale of 2, a stack
    // that lies 80 too far left moves right by 40. All get the same shift, so the gaps stay.
    const Vec2 move = (isHorizontal ? Vec2{offset.x, 0} : Vec2{0, offset.y}) / GlobalCanvasScale;
    for (Transform* each : transform().Children())
        if (each->IsRect() && IsIncludedInLayout(static_cast<RectTransform&>(*each)))
            each->SetLocalPosition(each->LocalPosition2() + move);
    LayoutBounds.Center = Vec3(transform().Position2(), LayoutBounds.Center.z);
    return LayoutBounds;
}

Bounds UIZintLayout::GetChildBounds() const
{
    // Starts from the first child's box, so that no default box is merged into the result. Without
    // included children the result is a default Bounds.
    std::optional<Bounds> all;
    for (const Transform* each : transform().Children()) {
        if (!each->IsRect() || !IsIncludedInLayout(static_cast<const RectTransform&>(*each)))
            continue;
        const RectInfo info(static_cast<const RectTransform&>(*each));
        const Bounds box{info.MidCenter, info.Extents};
        if (all)
            all->Encapsulate(box);
        else
            all = box;
    }
    return all.value_or(Bounds());
}
