#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

struct SavedAch;

// Counts towards the achievements: of each type, the current one. The shop pays them.
class GameAch : public ZintObject {
public:
    void Tick(eAchType achType, uint64_t value);
    bool CanTick() const;
    static bool TryTickBySet(SavedAch& ach, eAchType achType); // false: this type is added up, not a record
};
