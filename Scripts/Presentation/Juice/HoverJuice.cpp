/*
 * Swings the target's local y by Offset around the height found at Begin, and Finished restores
 * that height.
 */
#include "Presentation/Juice/HoverJuice.h"
#include "Util/ZintTransformExtensions.h"

void HoverJuice::Begin()
{
    BaseJuice::Begin();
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
    ThereAndBack(dt);
}

void HoverJuice::Finished()
{
    // The target may already be gone, and then there is no height to restore.
    if (const Ref<Transform> transform = TargetT())
        SetLocalY(transform, OriginalY);
    BaseJuice::Finished();
}
