#include "Save/Records/SavedWR.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Data/GameData.h"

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

const WaveRewardComparer WaveRewardComparer::Instance;

int WaveRewardComparer::Compare(const SavedWR& a, const SavedWR& b) const
{
    return a.Data() && b.Data() ? a.Data()->ReqWavesCleared - b.Data()->ReqWavesCleared : 0;
}

bool WaveRewardComparer::operator()(const Ref<SavedWR>& a, const Ref<SavedWR>& b) const
{
    return b->Data() && (!a->Data() || Compare(*a, *b) < 0);
}
