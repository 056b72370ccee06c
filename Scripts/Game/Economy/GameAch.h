#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

struct SavedAch;

// Counts the player's progress in the achievements: of each type, only the current one. The shop pays the rewards.
class GameAch : public ZintObject {
public:
    void Tick(eAchType achType, uint64_t value);
    bool CanTick() const;
    // Sets the progress of a type that counts the player's best, such as his highest wave. Returns false for types that add up.
    static bool TryTickBySet(SavedAch& ach, eAchType achType);
};
