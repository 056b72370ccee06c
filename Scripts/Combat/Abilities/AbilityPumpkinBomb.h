#pragma once
#include "Combat/Abilities/AbilityPlantedBomb.h"

// A pumpkin that laughs when an enemy touches it, turns red, and sets all around it on fire.
class AbilityPumpkinBomb : public AbilityPlantedBomb {
public:
    static constexpr float BlowRadius = 96;

    using AbilityPlantedBomb::AbilityPlantedBomb;

private:
    void PlantBomb() override;
};
