#pragma once
#include "Combat/Abilities/AbilityThrown.h"

class GrenadeRefs;

// The fighter throws a grenade of poison in an arc into the middle of the crowd. It flies on when he is free again.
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
