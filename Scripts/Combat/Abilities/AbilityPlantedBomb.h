#pragma once
#include "Combat/Abilities/AbilityThrown.h"
#include "Combat/Projectiles/ProjectileInst.h"

// A bomb at the fighter's feet that waits for somebody to walk into it.
class AbilityPlantedBomb : public AbilityThrown {
public:
    static constexpr float BombLifetime = 16;

    using AbilityThrown::AbilityThrown;

    void Initialize(eAbility type) override;

protected:
    virtual void PlantBomb() = 0;
    // Puts a bomb down in front of the fighter. The caller sets its explosion.
    Ref<ProjectileInst> PutDown(eProjectile type, std::string_view prefabName, float scale) const;
};
