#include "Presentation/FadePingPongJuice.h"

void FadePingPongJuice::Begin()
{
    BeginLeg();
    AlphaStart = GetAlpha();
}

void FadePingPongJuice::Tick(float dt)
{
    SetAlpha(Lerp(Alpha1, Alpha2, GetInterpolatedTime()));
    TickThereAndBack(dt);
}

void FadePingPongJuice::Finished()
{
    SetAlpha(AlphaStart);
    BaseJuice::Finished();
}
