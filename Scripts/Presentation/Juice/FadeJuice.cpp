/*
 * Blends the alpha from StartAlpha to TargetAlpha; Finished sets TargetAlpha exactly, because the
 * last blend can fall short of it.
 */
#include "Presentation/Juice/FadeJuice.h"

void FadeJuice::Begin()
{
    BaseJuice::Begin();
    if (StartAlpha == -1)
        StartAlpha = GetAlpha();
    SetAlpha(StartAlpha);
}

void FadeJuice::Tick(float dt)
{
    SetAlpha(Lerp(StartAlpha, TargetAlpha, GetInterpolatedTime()));
    if (Advance(dt))
        Finished();
}

void FadeJuice::Finished()
{
    SetAlpha(TargetAlpha);
    BaseJuice::Finished();
}
