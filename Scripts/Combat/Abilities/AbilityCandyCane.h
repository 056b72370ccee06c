#pragma once
#include "Combat/Abilities/AbilityThrown.h"

// The fighter throws a spinning cane. It grinds through the enemies ahead, turns at the edge of the view and comes back.
class AbilityCandyCane : public AbilityThrown {
public:
    static constexpr float LIFETIME = 2.75f;

    using AbilityThrown::AbilityThrown;

    void Initialize(eAbility type) override;

private:
    void ThrowCane(Vec2 throwPos, float damageAmount) const;
};
