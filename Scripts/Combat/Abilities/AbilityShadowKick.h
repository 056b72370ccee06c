#pragma once
#include "Combat/Abilities/AbilityRush.h"

// A flying kick out of one side of the view and in at the other, back to where he stood.
class AbilityShadowKick : public AbilityRush {
public:
    void Initialize(eAbility type) override;
    void Finished() override;
    void Tick(float dt) override;

    bool EdgeFlag = false; // he is on his way back in
    Vec3 OriginalLocal;
    float EndTimer = 0;

private:
    void TickFlight();
    void WrapAroundView();
};
