#pragma once
#include "Combat/Abilities/AbilityPlantedBomb.h"

// Whoever unwraps it is frozen, with all around him.
class AbilityPresentBomb : public AbilityPlantedBomb {
public:
    static constexpr float BlowRadius = 128;

    using AbilityPlantedBomb::AbilityPlantedBomb;

private:
    void PlantBomb() override;
};
