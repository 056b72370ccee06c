#pragma once
#include "Frame/ZintObject.h"

// Experience and belts.
struct SavedProgressXP : ZintObject {
    int PlayerLevel = 1;
    int PlayerXP = 0;              // in total
    float PlayerXPNormalizedP = 0; // share of the current level, 0..1
    int BeltLevel = 1;
    int BeltXP = 0;
    float BeltXPNormalizedP = 0;
};
