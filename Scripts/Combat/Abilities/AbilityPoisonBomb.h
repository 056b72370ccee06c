#pragma once
#include "Combat/Abilities/AbilityThrown.h"

class GrenadeRefs;

// A grenade of poison, in an arc into the thick of them. It flies on when the fighter is done.
class AbilityPoisonBomb : public AbilityThrown {
public:
    static constexpr float MaxThrowRadius = 128;
    static constexpr float MinThrowRadius = 32;
    static constexpr float ThrowDuration = 0.5f;
    static constexpr float BlowRadius = 96;

    using AbilityThrown::AbilityThrown;

    void Initialize(eAbility type) override;

private:
    void ThrowGrenade(Vec2 throwPos) const;
    static void ExplodeGrenade(const Ref<GrenadeRefs>& grenade, const DamageParams& dp);
};
