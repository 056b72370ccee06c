#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Combat/Actors/DamageParams.h"

// A spinning cane that grinds through whoever stands ahead, turns at the edge of the view and comes back.
class AbilityCandyCane : public AbilityInst {
public:
    static constexpr float LIFETIME = 2.75f;

    AbilityCandyCane() = default;
    explicit AbilityCandyCane(const DamageParams& damage);

    void Initialize(eAbility type) override;
    void Tick(float dt) override { CountDown(dt); }

    DamageParams Damage;

private:
    void ThrowCane(Vec2 throwPos, float damageAmount) const;
};
