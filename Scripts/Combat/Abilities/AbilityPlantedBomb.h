#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Combat/Projectiles/ProjectileInst.h"

// A bomb at the fighter's feet that waits for somebody to walk into it.
class AbilityPlantedBomb : public AbilityInst {
public:
    static constexpr float BombLifetime = 16;

    AbilityPlantedBomb() = default;
    explicit AbilityPlantedBomb(const DamageParams& damage)
        : dp(damage)
    {
    }

    void Initialize(eAbility type) override;
    void Tick(float dt) override { CountDown(dt); }

    DamageParams dp;

protected:
    virtual void PlantBomb() = 0;
    Ref<ProjectileInst> PutDown(
        eProjectile type, std::string_view prefabName, float scale) const; // its explosion is still to be told
};
