#include "Render/SpriteRenderer.h"
#include "Render/Camera.h"
#include "Render/SpritePainter.h"
#include "Scene/Transform.h"

void SpriteRenderer::OnEnable()
{
    SpritePainter::Add(*this);
}

void SpriteRenderer::OnDisable()
{
    SpritePainter::Remove(*this);
}

void SpriteRenderer::SetSorting(int layer, int order)
{
    if (layer != sortingLayer || order != sortingOrder)
        SpritePainter::OrderChanged();
    sortingLayer = layer;
    sortingOrder = order;
}

void SpriteRenderer::SetMaterial(Ref<Material> value)
{
    material = value;
}

void SpriteRenderer::SetProperties(PropertyBlock value)
{
    properties = std::move(value);
}

Bounds SpriteRenderer::GetBounds() const
{
    const Transform& transform = GetTransform();
    const Sprite* shown = sprite.Get();
    if (!shown)
        return {transform.Position(), {}};
    const Rect local = LocalRect(*shown);
    const Matrix2D& matrix = transform.ToWorld();
    const Vec2 center = matrix.Point(local.Center());
    const Vec2 half = local.Size() * 0.5f;
    return {{center, transform.Position().z},
        {std::abs(matrix.a) * half.x + std::abs(matrix.c) * half.y, std::abs(matrix.b) * half.x + std::abs(matrix.d) * half.y}};
}

bool SpriteRenderer::IsSeen() const
{
    if (!IsLive() || !sprite)
        return false;
    const Bounds bounds = GetBounds();
    return std::any_of(Camera::All().begin(), Camera::All().end(), [&](const Camera* camera) {
        const Vec2 distance = bounds.Center.XY() - camera->GetTransform().Position2();
        const Vec2 reach = bounds.Extents.XY() + camera->ViewSize() * 0.5f;
        return camera->Sees(Owner().Layer) && std::abs(distance.x) < reach.x && std::abs(distance.y) < reach.y;
    });
}
