#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Core/Color.h"

// The fighter jumps and comes down hard on the street. The derived class says what that causes.
class AbilityStomp : public AbilityInst {
public:
    void Initialize(eAbility type) override;
    void Tick(float dt) override;

    Vec2 ShatterPoint; // where the fighter came down

protected:
    virtual void Land() = 0;
    virtual void TickLanded(float dt) = 0;
    void SpawnLandingDust(Color smoke) const;
};
