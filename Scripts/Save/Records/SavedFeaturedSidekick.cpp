#include "Save/Records/SavedFeaturedSidekick.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"

float SavedFeaturedSidekick::GetSecondsLeftTillNext() const
{
    return float((NextRefreshTime - GameCode::Platform->GetTimeNoCheatUTC()).TotalSeconds());
}
