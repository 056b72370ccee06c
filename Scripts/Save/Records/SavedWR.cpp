#include "Save/Records/SavedWR.h"
#include "Data/GameData.h"
#include "Data/Defs/WaveRewardDef.h"

Ref<WaveRewardDef> SavedWR::Data() const
{
    if (!CachedData)
        CachedData = GameCode::Datas->WRData->GetById(Id);
    return CachedData;
}

std::string SavedWR::ToString() const
{
    return fmt::format("{} ({})", Id, EnumName(State));
}

bool WaveRewardComparer::operator()(const Ref<SavedWR>& a, const Ref<SavedWR>& b) const
{
    const auto order = [](const Ref<WaveRewardDef>& data) { return std::pair(bool(data), data ? data->ReqWavesCleared : 0); };
    return order(a->Data()) < order(b->Data());
}
