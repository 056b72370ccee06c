#include "Save/Records/SavedDR.h"
#include "Data/Defs/DailyRewardDef.h"
#include "Data/GameData.h"

void SavedDR::SetId(int id)
{
    RewardId = id;
    CachedData = nullptr;
}

Ref<DailyRewardDef> SavedDR::Data() const
{
    if (!CachedData)
        CachedData = GameCode::Datas->DR->GetById(RewardId);
    return CachedData;
}

std::string SavedDR::ToString() const
{
    return fmt::format("{} (Id: {}), Value: {}", EnumName(State), RewardId, RewardValue);
}
