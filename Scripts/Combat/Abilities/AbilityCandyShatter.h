#pragma once
#include "Combat/Abilities/AbilityStomp.h"
#include "Data/DamageParams.h"

class BounceJuice;
class ProjectileInst;

// A stomp that throws up a fountain of candy. Each piece bursts on the first enemy that it touches, or on the ground.
class AbilityCandyShatter : public AbilityStomp {
public:
    static constexpr float CandyLifetime = 16;
    static constexpr float CandyBurstRadius = 48;

    AbilityCandyShatter() = default;
    AbilityCandyShatter(float candyBurstDamage, int candyCount);

    void Initialize(eAbility type) override;

    DamageParams CandyDamage;
    int CandyCountTotal = 0;

private:
    struct Candy {
        Ref<ProjectileInst> Proj;
        Ref<BounceJuice> Bounce;
    };

    void Land() override;
    void TickLanded(float dt) override { CountDown(dt); }
    Candy SpawnCandy(Vec2 spawnPos, float candyScale, DamageParams dp); // throws the candies left and right in turn
    void Split(const Candy& candy);

    float direction = 1;
};
