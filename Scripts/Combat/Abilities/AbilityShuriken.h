#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Combat/Actors/DamageParams.h"
#include "Core/Routine.h"

// Three stars in a narrow fan that fly to and fro between the edges of the view.
class AbilityShuriken : public AbilityInst {
public:
    static constexpr float LIFETIME = 2.75f;
    static constexpr float SPEED = 500;

    AbilityShuriken() = default;
    explicit AbilityShuriken(const DamageParams& damage);

    void Initialize(eAbility type) override;
    void Tick(float dt) override { CountDown(dt); }

    DamageParams Damage;

private:
    static Routine ThrowShurikensCR(Ref<AbilityShuriken> ability);
    void ThrowShuriken(Vec2 throwPos, float angle) const;
};
