#include "Presentation/FloatingTexts/FreeRoom.h"

constexpr size_t UsualCount = 128;
constexpr float Touch = 0.01f; // areas that touch may overlap by this much, because of rounding

FreeRoom::FreeRoom()
{
    taken.reserve(UsualCount);
}

void FreeRoom::Clear(Rect newField)
{
    field = newField;
    taken.clear();
}

bool FreeRoom::IsFree(Rect area) const
{
    const Vec2 min = area.Min() + Vec2{Touch, Touch}, max = area.Max() - Vec2{Touch, Touch};
    const auto covers
        = [&](const Rect& it) { return min.x < it.x + it.w && it.x < max.x && min.y < it.y + it.h && it.y < max.y; };
    return field.Contains(min) && field.Contains(max) && std::ranges::none_of(taken, covers);
}

// On each axis, the nearest free place can only be where the area is now, or against an edge of the field or of a taken area.
std::optional<Vec2> FreeRoom::WayOut(Rect area, Vec2 cost, float reach) const
{
    std::optional<Vec2> best;
    const auto tryMove = [&](Vec2 move) {
        const float length = (move * cost).Length();
        if (length < reach && IsFree({area.x + move.x, area.y + move.y, area.w, area.h})) {
            reach = length;
            best = move;
        }
    };
    const auto forSteps = [&](float Vec2::*axis, auto visit) {
        const auto offer = [&](float step) {
            if (std::abs(step) * cost.*axis < reach)
                visit(step);
        };
        offer(0);
        offer(field.Min().*axis - area.Min().*axis);
        offer(field.Max().*axis - area.Max().*axis);
        for (const Rect& other : taken) {
            offer(other.Max().*axis - area.Min().*axis);
            offer(other.Min().*axis - area.Max().*axis);
        }
    };
    forSteps(&Vec2::x, [&](float x) { forSteps(&Vec2::y, [&](float y) { tryMove({x, y}); }); });
    return best;
}
