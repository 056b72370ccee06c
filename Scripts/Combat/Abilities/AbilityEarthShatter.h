#pragma once
#include "Combat/Abilities/AbilityStomp.h"
#include "Data/DamageParams.h"

// A stomp that sends a row of flames along the ground. The flames hit enemies whom the stomp has thrown up, and keep them in the
// air.
class AbilityEarthShatter : public AbilityStomp {
public:
    static constexpr float SpawnRate = 0.05f; // seconds
    static constexpr int BurstTotalCount = 10;

    AbilityEarthShatter() = default;
    explicit AbilityEarthShatter(const DamageParams& damage);

    void Initialize(eAbility type) override;

    DamageParams BurstDamage;
    int BurstSpawnCount = 0;
    float SpawnTimer = 0;

private:
    void Land() override;
    void TickLanded(float dt) override;
    void SpawnFireBurst(float dir, const DamageParams& dp) const;
};
