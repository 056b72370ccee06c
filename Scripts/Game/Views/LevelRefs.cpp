#include "Game/Views/LevelRefs.h"
#include "Render/SpriteRenderer.h"

Bounds LevelChunkRefs::GetWorldBounds() const
{
    return {T->TransformPoint(LocalBounds.Center), LocalBounds.Extents};
}

Vec2 LevelChunkRefs::GetWorldMin() const
{
    return T->TransformPoint(LocalBounds.Min()).XY();
}

Vec2 LevelChunkRefs::GetWorldMax() const
{
    return T->TransformPoint(LocalBounds.Max()).XY();
}

void LevelChunkRefs::ModDepth(int value)
{
    MinOrder += value;
    MaxOrder += value;
    for (const Ref<SpriteRenderer>& renderer : Renderers)
        if (renderer)
            renderer->SetSorting(renderer->SortingLayer(), renderer->SortingOrder() + value);
}

void LevelLayerRefs::AlignChunkToPivot(LevelChunkRefs& chunk, Vec3 anchorPoint, Vec2 pivot)
{
    Transform& place = *chunk.T;
    place.SetPosition(anchorPoint);
    const Bounds bounds = chunk.GetWorldBounds();
    const Vec2 offset = anchorPoint.XY() - bounds.Center.XY() - bounds.Extents.XY() * pivot;
    place.SetLocalPosition(place.LocalPosition2() + offset);
}
