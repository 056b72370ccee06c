/*
 * Grows the target by PopAmount and shrinks it back, with its x scale used for all axes: from 1
 * with 0.1, it goes to 1.1 and returns.
 */
#include "Presentation/Juice/PopJuice.h"
#include "Scene/Transform.h"

enum { Growing = 1, Shrinking }; // states

void PopJuice::Begin()
{
    BaseJuice::Begin();
    Speed *= 2; // the duration covers growing and shrinking
    OriginalScale = TargetT()->LocalScale().x;
    const float popped = OriginalScale + PopAmount;
    ScaleA = {OriginalScale, OriginalScale, OriginalScale};
    ScaleB = {popped, popped, popped};
}

void PopJuice::Tick(float dt)
{
    SetScale(Lerp(ScaleA, ScaleB, GetInterpolatedTime()));
    const bool isWayBack = State == Shrinking;
    ThereAndBack(dt);
    // Shrinking before the call and Growing after it means the way back is done.
    if (isWayBack && State == Growing)
        Finished();
}

void PopJuice::Finished()
{
    SetScale(OriginalScale);
    BaseJuice::Finished();
}
