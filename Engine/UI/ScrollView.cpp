#include "UI/Controls.h"

static constexpr float WheelStep = 24;   // layout units a step
static constexpr float WheelHaste = 14;  // how fast the content follows the wheel
static constexpr float ThrowMemory = 10; // how fast the speed follows the finger

const RectTransform& ScrollView::View() const
{
    return Viewport ? *Viewport : static_cast<const RectTransform&>(GetTransform());
}

Rect ScrollView::ContentArea() const
{
    Vec3 corners[4];
    Content->WorldCorners(corners);
    const RectTransform& view = View();
    const Vec2 min = view.InverseTransformPoint(corners[0]).XY(), max = view.InverseTransformPoint(corners[2]).XY();
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Vec2 ScrollView::Hidden() const
{
    const Vec2 more = ContentArea().Size() - View().Size();
    return {more.x > 0.01f ? more.x : 0, more.y > 0.01f ? more.y : 0};
}

Vec2 ScrollView::Position() const
{
    if (!Content)
        return {0, 1};
    const Vec2 hidden = Hidden(), before = View().LocalRect().Min() - ContentArea().Min();
    return {hidden.x > 0 ? std::clamp(before.x / hidden.x, 0.f, 1.f) : 0,
        hidden.y > 0 ? std::clamp(before.y / hidden.y, 0.f, 1.f) : 1};
}

void ScrollView::SetPosition(Vec2 position)
{
    Velocity = wheelRest = {};
    if (!Content)
        return;
    const Vec2 hidden = Hidden(), before = View().LocalRect().Min() - ContentArea().Min();
    MoveBy({before.x - position.x * hidden.x, before.y - position.y * hidden.y});
}

// Content that fits stays at the start: at the left, and at the top.
void ScrollView::MoveBy(Vec2 offset)
{
    const Rect view = View().LocalRect(), content = ContentArea();
    const Vec2 hidden = Hidden();
    const float toLeft = view.x - content.x, toBottom = view.y - content.y, toTop = view.Max().y - content.Max().y;
    Vec2 moved;
    if (IsHorizontal)
        moved.x = hidden.x > 0 ? std::clamp(offset.x, toLeft - hidden.x, toLeft) : toLeft;
    if (IsVertical)
        moved.y = hidden.y > 0 ? std::clamp(offset.y, toBottom - hidden.y, toBottom) : toTop;
    if (std::abs(moved.x) > 1e-4f || std::abs(moved.y) > 1e-4f)
        Content->SetLocalPosition(Content->LocalPosition2() + moved);
    if (std::abs(moved.x - offset.x) > 1e-3f)
        Velocity.x = wheelRest.x = 0;
    if (std::abs(moved.y - offset.y) > 1e-3f)
        Velocity.y = wheelRest.y = 0;
}

void ScrollView::BeginDrag(Vec2 screen)
{
    isDragged = true;
    Velocity = wheelRest = {};
    dragPoint = View().InverseTransformPoint(screen).XY();
}

void ScrollView::Drag(Vec2 screen)
{
    if (!Content)
        return;
    const Vec2 point = View().InverseTransformPoint(screen).XY();
    MoveBy(point - std::exchange(dragPoint, point));
}

void ScrollView::Wheel(float steps)
{
    // Turning the wheel away from the player shows what lies further up, or further left.
    if (IsVertical)
        wheelRest.y -= steps * WheelStep;
    else
        wheelRest.x += steps * WheelStep;
    Velocity = {};
}

void ScrollView::LateTick()
{
    if (!Content)
        return;
    const float dt = Clock::UnscaledDt();
    const Vec2 corner = ContentArea().Min();
    if (Bar && Bar->isPressed) {
        const float value = Bar->Value;
        SetPosition(IsVertical ? Vec2{Position().x, value} : Vec2{value, Position().y});
    } else if (isDragged) {
        if (dt > 0)
            Velocity = Lerp(Velocity, (corner - lastCorner) / dt, std::min(1.f, ThrowMemory * dt));
    } else {
        const Vec2 step = wheelRest * std::min(1.f, WheelHaste * dt);
        wheelRest = wheelRest.SqrLength() > 0.25f ? wheelRest - step : Vec2{};
        MoveBy(Velocity * dt + step);
        Velocity *= std::pow(Deceleration, dt);
    }
    lastCorner = ContentArea().Min();

    const Vec2 position = Position(), hidden = Hidden();
    if (Bar) {
        const Vec2 content = ContentArea().Size(), view = View().Size();
        Bar->Size = IsVertical ? view.y / std::max(content.y, 1.f) : view.x / std::max(content.x, 1.f);
        if (!Bar->isPressed)
            Bar->Value = IsVertical ? position.y : position.x;
    }
    if (position == std::exchange(lastPosition, position) && hidden == std::exchange(lastHidden, hidden))
        return;
    lastHidden = hidden;
    OnScroll.Fire(position);
}
