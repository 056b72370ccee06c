#pragma once
#include "Combat/Abilities/AbilityStrikes.h"

// Four bolts from the sky: in front of the fighter and behind him, near and far.
class AbilityLightning : public AbilityStrikes {
public:
    static constexpr float DAMAGE_RADIUS = 75;

    using AbilityStrikes::AbilityStrikes;

    void Initialize(eAbility type) override;
    static void LightningStrike(
        DamageParams dp, int sortOrder, Vec2 spawnPos, float radius, std::function<void()> onFlashed = {});

private:
    static Routine LightningStrikesCR(Ref<AbilityLightning> ability);
};
