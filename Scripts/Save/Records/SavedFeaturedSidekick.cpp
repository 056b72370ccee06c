#include "Save/Records/SavedFeaturedSidekick.h"
#include "Core/Clock.h"

void SavedFeaturedSidekick::SetTimeRemaining(TimeSpan fromNow)
{
    TimeRemaining = TimeSpan::FromSeconds(fromNow.TotalSeconds() + Clock::RealTime());
}

float SavedFeaturedSidekick::GetSecondsLeftTillNext() const
{
    return float(TimeRemaining.TotalSeconds() - Clock::RealTime());
}
