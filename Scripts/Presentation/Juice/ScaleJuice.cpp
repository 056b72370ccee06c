/*
 * Scales the target from StartScale to TargetScale and sets the exact end.
 */
#include "Presentation/Juice/ScaleJuice.h"
#include "Scene/Transform.h"

void ScaleJuice::Begin()
{
    BaseJuice::Begin();
    // Once filled, it stays, so a second Begin starts from the same size.
    if (!StartScale)
        StartScale = TargetT()->LocalScale();
    SetScale(*StartScale);
}

void ScaleJuice::Tick(float dt)
{
    SetScale(Lerp(*StartScale, TargetScale, GetInterpolatedTime()));
    if (Advance(dt))
        Finished();
}

void ScaleJuice::Finished()
{
    SetScale(TargetScale);
    BaseJuice::Finished();
}
