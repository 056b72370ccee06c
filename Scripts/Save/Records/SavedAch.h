#pragma once
#include "Frame/ZintObject.h"

enum class eAchState : int { Inactive, Ticking, Complete, Collected };
struct AchDef;

// An achievement. Complete: its reward waits to be collected.
struct SavedAch : ZintObject {
    int Id = 0;
    uint64_t CurrentValue = 0;
    eAchState State = eAchState::Inactive;
    NOT_SAVED bool IsCurrent = false; // the one of its type that counts and is shown now
    NOT_SAVED bool IsDirty = false;

    bool IsTicking() const { return State == eAchState::Ticking; }
    bool IsComplete() const { return State == eAchState::Complete; }
    bool IsCollected() const { return State == eAchState::Collected; }
    float GetProgress() const;
    Ref<AchDef> Data() const;
    std::string ToString() const;

private:
    NOT_RELOADED mutable Ref<AchDef> CachedData;
};
