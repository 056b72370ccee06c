#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Data/DamageParams.h"

// The fighter spins on his head to the music of the boom box, and the player steers him.
class AbilityBoomBox : public AbilityInst {
public:
    static constexpr float MAX_VELOCITY = 500;
    static constexpr float FRICTION = 128;
    static constexpr float VELOCITY_INCREASE = 100;

    void Initialize(eAbility type) override;
    void Finished() override;
    void Tick(float dt) override;
    void OnEnemyHit(const Ref<EnemyInst>& enemy) override;
    bool OutlivesMove() const override { return true; }
    void Move(float direction); // pushes the fighter along the street

    float Velocity = 0;
    Vec3 OriginalLocal; // of the fighter's body, before he stood on his head

private:
    void StandOnHead();
    void StandUpright();
    void Spin(float dt);

    DamageParams damage; // a copy of the fighter's DamageContext, which a scene may replace
};
