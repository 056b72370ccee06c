#pragma once
#include "Frame/ZintObject.h"
#include "Save/Records/PlayedSeconds.h"

enum class eDRState : int { Idle, Ticking, Pending, Collected };
struct DailyRewardDef;

// One of the three daily rewards. Pending: ready to collect.
struct SavedDR : ZintObject {
    int RewardId = 0;    // -1: a new reward has to be chosen
    int RewardValue = 0; // for gear, its id
    eDRState State = eDRState::Idle;
    float Timer = 0;  // seconds left
    int WaitTime = 0; // seconds that it started with
    NOT_SAVED bool IsDirty = false;

    void SetId(int id);
    void CountDown(float seconds) { Timer = exactTimer.Add(Timer, -seconds); }
    Ref<DailyRewardDef> Data() const;
    std::string ToString() const;

private:
    NOT_RELOADED mutable Ref<DailyRewardDef> CachedData;
    PlayedSeconds exactTimer;
};
