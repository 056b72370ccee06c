#pragma once
#include "Presentation/Juice/BaseJuice.h"

// Fades the target back and forth between two alphas until it is hidden or destroyed.
class FadePingPongJuice : public BaseJuice {
public:
    float Alpha1 = 0;
    float Alpha2 = 0;
    float AlphaStart = 0;

    eJuiceType Type() const override { return eJuiceType::FadePingPong; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
