#pragma once
#include "Combat/Abilities/AbilityStrikes.h"

// Spikes of ice close in on the fighter from both sides, and stay for a while. Nothing hurts him while he dances.
class AbilityIceStrike : public AbilityStrikes {
public:
    static constexpr float DAMAGE_RADIUS = 44;

    using AbilityStrikes::AbilityStrikes;

    void Initialize(eAbility type) override;
    void Finished() override;
    static void IceStrike(
        DamageParams dp, int sortOrder, Vec2 spawnPos, float radius, bool flash, std::function<void()> onFlashed = {});

private:
    static Routine IceStrikesCR(Ref<AbilityIceStrike> ability);
};
