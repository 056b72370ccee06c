#pragma once
#include "Combat/Abilities/AbilityRush.h"
#include "Data/DamageParams.h"

// The fighter steps back, then slides through all enemies ahead and leaves sparks on the street.
class AbilityPowerSlide : public AbilityRush {
public:
    static constexpr float ForwardThrustX = 150;
    static constexpr float ForwardThrustTime = 0.65f;
    static constexpr float BackThrustX = 4;
    static constexpr float BackThrustTime = 0.05f;
    static constexpr float MIN_SPWN_DISTANCE = 16.666f;

    AbilityPowerSlide() = default;
    explicit AbilityPowerSlide(const DamageParams& fullDamage);

    void Tick(float dt) override;

    DamageParams SparkDamage;
    float LastLocalX = 0; // the fighter's x at the last sparks

private:
    void TickBackStep();
    void TickSlide();
    void SpawnSparkBurst(float lifetime, const DamageParams& dp) const;
};
