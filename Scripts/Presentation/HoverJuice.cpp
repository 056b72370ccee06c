/*
 * Swings the target's local y between Offset below and Offset above its starting height, until the
 * predicate or BaseTick ends it.
 */
#include "Presentation/HoverJuice.h"
#include "Util/ZintTransformExtensions.h"

void HoverJuice::Begin()
{
    BeginLeg();
    OriginalY = TargetT()->LocalPosition().y;
    PositionA = OriginalY - Offset;
    PositionB = OriginalY + Offset;
}

void HoverJuice::Tick(float dt)
{
    if (ExitPredicate && ExitPredicate()) {
        Finished();
        return;
    }
    SetLocalY(TargetT(), Lerp(PositionA, PositionB, GetInterpolatedTime()));
    TickThereAndBack(dt);
}

void HoverJuice::Finished()
{
    // The target may be gone, since BaseTick also ends an effect that has lost it.
    if (Transform* transform = TargetT())
        SetLocalY(transform, OriginalY);
    BaseJuice::Finished();
}
