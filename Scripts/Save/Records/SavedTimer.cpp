#include "Save/Records/SavedTimer.h"

void SavedTimer::Start(float seconds)
{
    State = eTimerState::Ticking;
    Value = Total = seconds;
}

void SavedTimer::Stop()
{
    State = eTimerState::Stopped;
    Value = 0;
}

void SavedTimer::SetTotal(float seconds)
{
    Value = Total != 0 ? Value / Total * seconds : 0; // a timer that was started with 0 seconds ends at the next tick
    Total = seconds;
}
