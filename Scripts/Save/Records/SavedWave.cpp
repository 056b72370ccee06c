#include "Save/Records/SavedWave.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameData.h"

Ref<WaveDef> SavedWave::Data() const
{
    if (!CachedData)
        CachedData = GameCode::Datas->Battle->GetWaveById(Id);
    return CachedData;
}

std::string SavedWave::ToString() const
{
    return Data() ? Data()->ToString() : fmt::format("<null> ({})", Id);
}
