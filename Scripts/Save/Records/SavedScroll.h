#pragma once
#include "Save/Records/SavedTimer.h"

enum class eScroll : int;
struct ScrollDef;

// The scrolls of one type: how many, and the effect that runs.
struct SavedScroll : ZintObject {
    eScroll Type{};
    Ref<SavedTimer> Timer = New<SavedTimer>();
    int Count = 0;
    bool CountIsNew = false;
    NOT_SAVED float Flicker = 0; // phase of the status icon near the end
    NOT_SAVED int StatusIconIndex = 0;
    NOT_SAVED int FXId = 0; // the effect object that is shown; 0: none

    bool IsActive() const { return Timer->IsTicking() && Timer->Value > 0; }
    bool IsPaused() const { return Timer->IsPaused(); }
    Ref<ScrollDef> Data() const;
    std::string ToString() const;

private:
    NOT_RELOADED mutable Ref<ScrollDef> CachedData;
};
