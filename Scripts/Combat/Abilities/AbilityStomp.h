#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Core/Color.h"

// The fighter jumps and comes down on the street, which answers.
class AbilityStomp : public AbilityInst {
public:
    void Initialize(eAbility type) override;
    void Tick(float dt) override;

    Vec2 ShatterPoint; // where he came down

protected:
    virtual void Land() = 0;
    virtual void TickLanded(float dt) = 0;
    void SpawnLandingDust(Color smoke) const;
};
