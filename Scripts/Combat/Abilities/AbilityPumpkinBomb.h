#pragma once
#include "Combat/Abilities/AbilityPlantedBomb.h"

// It laughs at whoever touches it, turns red, and sets all around on fire.
class AbilityPumpkinBomb : public AbilityPlantedBomb {
public:
    static constexpr float BlowRadius = 96;

    using AbilityPlantedBomb::AbilityPlantedBomb;

private:
    void PlantBomb() override;
};
