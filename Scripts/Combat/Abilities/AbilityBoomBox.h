#pragma once
#include "Combat/Abilities/AbilityInst.h"

// The fighter spins on his head to the music of the boom box, and the player steers him.
class AbilityBoomBox : public AbilityInst {
public:
    void Move(float direction) { } // a push along the street
};
