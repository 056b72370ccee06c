#pragma once
#include "Combat/Abilities/AbilityInst.h"

// The fighter dashes along the street. If there is an enemy, he dashes up to him and strikes at once.
class AbilityDashForward : public AbilityInst {
public:
    static constexpr float DASH_TRAVEL_DIST = 80;

    AbilityDashForward() = default;
    AbilityDashForward(const Ref<EnemyInst>& enemy, float direction, float dashTime)
        : Enemy(enemy)
        , DashTime(dashTime)
        , direction(direction)
    {
    }

    void Initialize(eAbility type) override;
    void Finished() override;
    void Tick(float dt) override;

    Ref<EnemyInst> Enemy;
    eAttackType DashAttack = eAttackType::None;
    Ref<MoveJuice> Juice; // moves the fighter
    float Timer = 0;
    float TravelOffset = 0;
    float DashTime = 0; // seconds

private:
    void ChooseAttack();
    void StartMove();
    bool HasArrived() const;
    void Strike();

    float direction = 1;
};
