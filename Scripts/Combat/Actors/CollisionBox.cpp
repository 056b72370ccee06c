#include "Combat/Actors/CollisionBox.h"
#include "Render/SpriteRenderer.h"

const Bounds& CollisionBox::Update()
{
    Vec3 center;
    if (SnapToSprite && R)
        center = R->GetBounds().Center;
    else if (const Transform* transform = T.Get())
        center = transform->TransformPoint(Vec3(Offset * Scale));
    else
        return Bounds;
    Bounds.Center = {center.x, center.y, 0};
    Bounds.Extents = {std::abs(Size.x * Scale.x) / 2, std::abs(Size.y * Scale.y) / 2, 0};
    return Bounds;
}
