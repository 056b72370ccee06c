#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Data/DamageParams.h"

// The fighter throws or plants something, which goes on by itself. He is free again at the end of his clip.
class AbilityThrown : public AbilityInst {
public:
    AbilityThrown() = default;
    explicit AbilityThrown(const DamageParams& damage)
        : Damage(damage)
    {
    }

    void Tick(float dt) override { CountDown(dt); }

    DamageParams Damage; // of the thrown object
};
