#include "Render/Quad.h"

bool IsUpright(const Vertex (&c)[4])
{
    return c[0].Position.x == c[1].Position.x && c[2].Position.x == c[3].Position.x && c[0].Position.y == c[3].Position.y
        && c[1].Position.y == c[2].Position.y;
}

Rect BoundsOf(const Vertex (&corners)[4])
{
    Vec2 min = corners[0].Position, max = min;
    for (const Vertex& corner : corners) {
        min = {std::min(min.x, corner.Position.x), std::min(min.y, corner.Position.y)};
        max = {std::max(max.x, corner.Position.x), std::max(max.y, corner.Position.y)};
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Rect Overlap(Rect a, Rect b)
{
    const Vec2 min{std::max(a.x, b.x), std::max(a.y, b.y)}, max{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
    return {min.x, min.y, std::max(0.f, max.x - min.x), std::max(0.f, max.y - min.y)};
}

void CutUpright(Vertex (&corners)[4], Rect area)
{
    const Vertex from = corners[0], to = corners[2];
    for (float Vec2::*axis : {&Vec2::x, &Vec2::y})
        for (Vertex& corner : corners) {
            const float within = std::clamp(corner.Position.*axis, area.Min().*axis, area.Max().*axis);
            if (within == std::exchange(corner.Position.*axis, within))
                continue;
            const float share = (within - from.Position.*axis) / (to.Position.*axis - from.Position.*axis);
            corner.Point.*axis = from.Point.*axis + (to.Point.*axis - from.Point.*axis) * share;
        }
}
