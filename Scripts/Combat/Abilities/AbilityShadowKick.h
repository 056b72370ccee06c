#pragma once
#include "Combat/Abilities/AbilityRush.h"

// The fighter flies out of one side of the view with a kick, comes in at the other, and lands where he stood.
class AbilityShadowKick : public AbilityRush {
public:
    void Initialize(eAbility type) override;
    void Finished() override;
    void Tick(float dt) override;

    bool EdgeFlag = false; // the fighter has left the view and comes in at the other side
    Vec3 OriginalLocal;
    float EndTimer = 0;

private:
    void TickFlight();
    void WrapAroundView();
};
