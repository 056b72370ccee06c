#include "Presentation/FadeJuice.h"

void FadeJuice::Begin()
{
    BeginLeg();
    if (StartAlpha == -1)
        StartAlpha = GetAlpha();
    SetAlpha(StartAlpha);
}

void FadeJuice::Tick(float dt)
{
    SetAlpha(Lerp(StartAlpha, TargetAlpha, GetInterpolatedTime()));
    StateTimer += Speed * dt;
    if (StateTimer >= 1)
        Finished();
}

void FadeJuice::Finished()
{
    SetAlpha(TargetAlpha);
    BaseJuice::Finished();
}
