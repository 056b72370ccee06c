#include "Save/Records/SavedChestTimer.h"
#include "Data/GameData.h"
#include "Data/GameMisc.h"

float SavedChestTimer::GetWaitTime() const
{
    return GameCode::Datas->Misc->AdChestTimes_v2[size_t(ChestType)];
}

void SavedChestTimer::Tick(float dt)
{
    if (Timer > 0)
        Timer = std::max(Timer - dt, 0.f);
}
