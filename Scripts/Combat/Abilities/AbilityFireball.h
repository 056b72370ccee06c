#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Data/eAbility.h"

class ActorInst;

// The fighter throws a ball of fire, ice or spiders that flies through all enemies ahead.
class AbilityFireball : public AbilityInst {
public:
    static constexpr int IceballRow = 0;
    static constexpr int FireballRow = 1;

    AbilityFireball() = default;
    AbilityFireball(eProjectile projType, const DamageParams& damage)
        : Damage(damage)
        , ProjType(projType)
    {
    }

    void Initialize(eAbility type) override;
    void Tick(float dt) override;

    // Ticks the throw: shows a spark at the clip's first hit frame, and returns true at the second, when the ball must leave.
    static bool GlobalTick(
        int& state, int& lastFrame, const ActorInst& caster, float direction, int palleteRow, const char* charge = "Charge");
    static void SpawnFireball(
        DamageParams dp, eProjectile projType, Vec2 spawnPos, float direction, int palleteRow, float blazeChance);

    DamageParams Damage;
    eProjectile ProjType = eProjectile::Fireball;
    int LastFrame = -1; // the last frame of the clip that was handled

private:
    int PalleteRow() const { return Type == eAbility::Fireball ? FireballRow : IceballRow; }
};
