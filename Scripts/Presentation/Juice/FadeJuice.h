#pragma once
#include "Presentation/Juice/BaseJuice.h"

// Fades the target to another alpha.
class FadeJuice : public BaseJuice {
public:
    float StartAlpha = -1; // -1: the target's alpha when the effect begins
    float TargetAlpha = 0;

    eJuiceType Type() const override { return eJuiceType::Fade; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
