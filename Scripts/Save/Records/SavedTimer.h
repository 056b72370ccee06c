#pragma once
#include "Frame/ZintObject.h"

enum class eTimerState : int { Stopped, Paused, Ticking };

// A count-down that survives saving. It has no tick of its own: its owners subtract the time that has passed, and end it
// when nothing is left.
struct SavedTimer : ZintObject {
    eTimerState State = eTimerState::Stopped;
    float Value = 0; // seconds left
    float Total = 0; // seconds that the count started with

    bool IsTicking() const { return State == eTimerState::Ticking; }
    bool IsPaused() const { return State == eTimerState::Paused; }
    bool IsStopped() const { return State == eTimerState::Stopped; }
    float ProgressFill() const { return Total != 0 ? Value / Total : 0; } // 1 at the start, falling to 0
    float ProgressNormalized() const { return 1 - ProgressFill(); }

    void Start(float seconds);
    void Stop();
    void Pause() { State = eTimerState::Paused; }
    void Resume() { State = eTimerState::Ticking; }
    void SetTotal(float seconds); // the share of the time that is left stays the same
};
