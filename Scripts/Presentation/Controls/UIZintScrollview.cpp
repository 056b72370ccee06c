/*
 * Adds to a scroll view a single position along its axis, a content length and a way to bring a
 * row into sight. Vertical positions are flipped on the way in and out, because the base class
 * counts them from the bottom.
 */
#include "Presentation/Controls/UIZintScrollview.h"
#include "Presentation/Screens/RectInfo.h"

static constexpr float SlowestSqr = 128; // square of a speed; slower scrolling stops at once

void UIZintScrollview::SetContentSize(UIZintLayout& layout)
{
    const Vec3 extents = layout.PerformLayout().Extents;
    // Extents are half sizes, hence the doubling.
    SetContentSize(2 * (layout.LayoutType == eLayoutType::Horizontal ? extents.x : extents.y));
}

void UIZintScrollview::SetContentSize(float value)
{
    if (!Content)
        return;
    const Vec2 size = Content->Size();
    Content->SetSize(IsVertical ? Vec2{size.x, value} : Vec2{value, size.y});
}

void UIZintScrollview::SetOnScroll(std::function<void(Vec2)> callback)
{
    OnScroll.Clear();
    if (callback)
        OnScroll.Add(std::move(callback));
}

void UIZintScrollview::SetPosition1D(float value)
{
    IsVertical ? SetVerticalPosition(value) : SetHorizontalPosition(value);
}

float UIZintScrollview::GetPosition1D() const
{
    return IsVertical ? 1 - Position().y : Position().x;
}

void UIZintScrollview::ShowRow(const Transform& row)
{
    const RectInfo page(static_cast<const RectTransform&>(GetTransform())), list(*Content),
        shown(static_cast<const RectTransform&>(row));
    const bool isOnFirstPage = list.Max.y - shown.Min.y <= page.Size.y;
    // With a list of 1000, a page of 200 and a row centre 500 below the top, this gives (500 -
    // 100) / 800 = 0.5. A list that fits on the page takes the first branch, so the divisor stays
    // above zero.
    SetPosition1D(isOnFirstPage ? 0 : (list.Max.y - shown.MidCenter.y - page.Extents.y) / (list.Size.y - page.Size.y));
}

void UIZintScrollview::LateTick()
{
    ScrollView::LateTick();
    // Checked after the base class has updated the velocity. Speeds up to about 11.3 become zero,
    // which cuts off the slow end of the glide.
    if (Velocity.SqrLength() <= SlowestSqr)
        Velocity = {};
}
