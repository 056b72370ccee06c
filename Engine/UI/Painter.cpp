#include "UI/Painter.h"

static bool IsUpright(const Vertex (&c)[4])
{
    return c[0].Position.x == c[1].Position.x && c[2].Position.x == c[3].Position.x && c[0].Position.y == c[3].Position.y
        && c[1].Position.y == c[2].Position.y;
}

// Moves the two near corners of an axis up to the edge, and the points of the texture with them.
static void CutAt(float edge, float Vec2::*axis, Vertex& a, Vertex& b, const Vertex& farA, const Vertex& farB)
{
    const float share = (edge - a.Position.*axis) / (farA.Position.*axis - a.Position.*axis);
    a.Point = Lerp(a.Point, farA.Point, share);
    b.Point = Lerp(b.Point, farB.Point, share);
    a.Position.*axis = b.Position.*axis = edge;
}

static void CutUpright(Vertex (&c)[4], const Rect& clip)
{
    const Vec2 min = clip.Min(), max = clip.Max();
    const auto cut = [&](float Vec2::*axis, Vertex& a, Vertex& b, Vertex& c, Vertex& d) {
        if (a.Position.*axis < min.*axis)
            CutAt(min.*axis, axis, a, b, c, d);
        if (c.Position.*axis > max.*axis)
            CutAt(max.*axis, axis, c, d, a, b);
    };
    cut(&Vec2::x, c[0], c[1], c[3], c[2]);
    cut(&Vec2::y, c[0], c[3], c[1], c[2]);
}

void Painter::Quad(Vertex (&corners)[4], const Texture& texture, const Material* material) const
{
    Batch& batch = Batch::Shared();
    if (!Clip)
        return batch.Quad(corners, texture, material);

    Vec2 min = corners[0].Position, max = min;
    for (const Vertex& corner : corners) {
        min = {std::min(min.x, corner.Position.x), std::min(min.y, corner.Position.y)};
        max = {std::max(max.x, corner.Position.x), std::max(max.y, corner.Position.y)};
    }
    const Vec2 from = Clip->Min(), to = Clip->Max();
    if (max.x <= from.x || max.y <= from.y || min.x >= to.x || min.y >= to.y)
        return;
    if (min.x >= from.x && min.y >= from.y && max.x <= to.x && max.y <= to.y)
        return batch.Quad(corners, texture, material);

    const bool isMirrored = corners[3].Position.x < corners[0].Position.x || corners[1].Position.y < corners[0].Position.y;
    if (IsUpright(corners) && !isMirrored) {
        CutUpright(corners, *Clip);
        return batch.Quad(corners, texture, material);
    }
    batch.SetClip(Clip);
    batch.Quad(corners, texture, material);
    batch.SetClip(std::nullopt);
}
