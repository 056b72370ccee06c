/*
 * Swings the alpha between Alpha1 and Alpha2; Finished restores the alpha that Begin found.
 */
#include "Presentation/Juice/FadePingPongJuice.h"

void FadePingPongJuice::Begin()
{
    BaseJuice::Begin();
    AlphaStart = GetAlpha();
}

void FadePingPongJuice::Tick(float dt)
{
    SetAlpha(Lerp(Alpha1, Alpha2, GetInterpolatedTime()));
    ThereAndBack(dt);
}

void FadePingPongJuice::Finished()
{
    SetAlpha(AlphaStart);
    BaseJuice::Finished();
}
