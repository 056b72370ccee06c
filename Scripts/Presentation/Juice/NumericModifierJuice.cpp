/*
 * Drives a number through SetValue: up from V1 to V2, a hold, then back to V1. StateTimer runs
 * from 0 to 1 while the value rises or falls, but during the hold it counts down the time left.
 */
#include "Presentation/Juice/NumericModifierJuice.h"
#include "UI/Canvas.h"

enum { Rising = 1, Holding, Falling }; // states

Ref<NumericModifierJuice> NumericModifierJuice::CanvasAlpha(
    const Ref<CanvasGroup>& group, float inDuration, float outDuration, float visibleDuration)
{
    const Ref<NumericModifierJuice> juice = New<NumericModifierJuice>();
    juice->Target = group;
    juice->Speed = RateOf(inDuration);
    juice->Speed2 = RateOf(outDuration);
    juice->V2 = 1;
    juice->Duration = visibleDuration;
    juice->SetValue = [group](float value) { group->Alpha = value; };
    // Keeps JuiceWalk::Remove from retiring the effect when it ends, so its holder can begin it
    // again.
    juice->IsKept = true;
    return juice;
}

void NumericModifierJuice::Begin()
{
    if (State == Holding)
        return;
    // A restart while the value falls begins at V1, not at the current value.
    StateTimer = State == Rising ? 1 : 0; // if it already rises, it reaches the top with the next tick
    State = Rising;
}

void NumericModifierJuice::Tick(float dt)
{
    const float share = std::clamp(StateTimer, 0.f, 1.f);
    switch (State) {
    case Rising:
        SetValue(Lerp(V1, V2, share));
        if (Advance(dt)) {
            // The lerp above used the time before Advance, so the top is set here.
            SetValue(V2);
            State = Holding;
            StateTimer = Duration;
        }
        return;
    case Holding:
        StateTimer -= dt;
        if (StateTimer <= 0) {
            State = Falling;
            StateTimer = 0;
        }
        return;
    case Falling:
        SetValue(Lerp(V2, V1, share));
        StateTimer += Step(Speed2, dt);
        if (StateTimer >= 1)
            Finished();
        return;
    }
}

void NumericModifierJuice::Finished()
{
    // The setter from CanvasAlpha writes to the group, which may be gone by now.
    if (Target)
        SetValue(V1);
    BaseJuice::Finished();
}
