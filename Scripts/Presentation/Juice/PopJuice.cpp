#include "Presentation/Juice/PopJuice.h"
#include "Scene/Transform.h"

void PopJuice::Begin()
{
    BaseJuice::Begin();
    Speed *= 2; // the duration is that of both ways
    OriginalScale = TargetT()->LocalScale().x;
    const float popped = OriginalScale + PopAmount;
    ScaleA = {OriginalScale, OriginalScale, OriginalScale};
    ScaleB = {popped, popped, popped};
}

void PopJuice::Tick(float dt)
{
    SetScale(Lerp(ScaleA, ScaleB, GetInterpolatedTime()));
    const bool isWayBack = State == 2;
    ThereAndBack(dt);
    if (isWayBack && State == 1)
        Finished();
}

void PopJuice::Finished()
{
    SetScale(OriginalScale);
    BaseJuice::Finished();
}
