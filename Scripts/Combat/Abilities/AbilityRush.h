#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Data/eAnimTag.h"
#include "Data/eAudio.h"

// The fighter shoots along the street in one pose, and hits with his body. The camera lags behind.
class AbilityRush : public AbilityInst {
public:
    void Initialize(eAbility type) override;
    void Finished() override;

    Ref<MoveJuice> Juice; // moves the fighter

protected:
    void TakeOff(eAnimTag clip, eAudio voice, float follow);
};
