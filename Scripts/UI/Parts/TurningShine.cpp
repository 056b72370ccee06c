/*
 * Fades a shine image and turns its object, both on real time, so that they do not depend on the
 * speed of the game.
 */
#include "UI/Parts/TurningShine.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Juice/Juice.h"

void Turning::Tick()
{
    // The remainder keeps the angle below a full turn, however long the shine is shown.
    transform().SetLocalEulerZ(std::fmod(transform().LocalEulerZ() + DegreesPerSecond * Clock::UnscaledDt(), 360.f));
}

void StartTurningShine(UIElement&, const Ref<UIZintImage>& shine)
{
    GameCode::JuiceFadeItRetro(shine, 0.5f, 1, 0.5f, eTime::Real);
    shine->Owner().FindOrAdd<Turning>();
}
