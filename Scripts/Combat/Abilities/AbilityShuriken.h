#pragma once
#include "Combat/Abilities/AbilityThrown.h"
#include "Core/Routine.h"

// Three stars in a narrow fan that fly to and fro between the edges of the view.
class AbilityShuriken : public AbilityThrown {
public:
    static constexpr float LIFETIME = 2.75f;
    static constexpr float SPEED = 500;

    using AbilityThrown::AbilityThrown;

    void Initialize(eAbility type) override;

private:
    static Routine ThrowShurikensCR(Ref<AbilityShuriken> ability);
    void ThrowShuriken(Vec2 throwPos, float angle) const;
};
