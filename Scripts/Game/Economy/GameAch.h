#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// The achievements.
class GameAch : public ZintObject {
public:
    void Tick(eAchType achType, uint64_t value) { }
    bool CanTick() const { return false; }
};
