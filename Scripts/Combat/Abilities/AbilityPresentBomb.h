#pragma once
#include "Combat/Abilities/AbilityPlantedBomb.h"

// A bomb that looks like a present. It freezes the enemy who touches it, and all around him.
class AbilityPresentBomb : public AbilityPlantedBomb {
public:
    static constexpr float BlowRadius = 128;

    using AbilityPlantedBomb::AbilityPlantedBomb;

private:
    void PlantBomb() override;
};
