#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Data/DamageParams.h"

// The fighter spins, and with each turn a coloured double of him whirls off along the street: ahead, behind, ahead.
class AbilityTornadoKick : public AbilityInst {
public:
    AbilityTornadoKick() = default;
    explicit AbilityTornadoKick(const DamageParams& damage);

    void Initialize(eAbility type) override;
    void Tick(float dt) override;

    float CurrentDirection = 1; // of the next double
    int LastFrame = -1;
    DamageParams dp; // of the doubles
    Color CloneColor;

private:
    void SpawnClone(const DamageParams& damage, float direction, Color color) const;
};
