/*
 * Scales the target with a timer advanced here: at Speed 2, a dt of 0.1 adds 0.2, and 1 ends it.
 */
#include "Presentation/ScaleJuice.h"
#include "Scene/Transform.h"

void ScaleJuice::Begin()
{
    BeginLeg();
    if (!StartScale)
        StartScale = TargetT()->LocalScale();
    SetScale(*StartScale);
}

void ScaleJuice::Tick(float dt)
{
    SetScale(Lerp(*StartScale, TargetScale, GetInterpolatedTime()));
    StateTimer += Speed * dt;
    if (StateTimer >= 1)
        Finished();
}

void ScaleJuice::Finished()
{
    SetScale(TargetScale);
    BaseJuice::Finished();
}
