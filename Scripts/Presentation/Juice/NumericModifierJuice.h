#pragma once
#include "Presentation/Juice/BaseJuice.h"

// Raises a value, holds it for the duration, and lowers it again. Begin changes nothing while the value is held.
class NumericModifierJuice : public BaseJuice {
public:
    float V1 = 0;
    float V2 = 0;
    float Speed2 = 0;
    std::function<void(float)> SetValue;

    // Shows a group for a while.
    static Ref<NumericModifierJuice> CanvasAlpha(
        const Ref<CanvasGroup>& group, float inDuration, float outDuration, float visibleDuration);

    eJuiceType Type() const override { return eJuiceType::NumericModifier; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
