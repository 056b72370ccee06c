/*
 * Measures an achievement against its definition, which is looked up by Id and then cached.
 */
#include "Save/Records/SavedAch.h"
#include "Data/Defs/AchDef.h"
#include "Data/GameData.h"

float SavedAch::GetProgress() const
{
    const uint64_t target = Data()->TargetValue;
    // 30 of 120 gives 0.25; a target of 0 counts as reached.
    return target ? float(double(CurrentValue) / double(target)) : 1;
}

Ref<AchDef> SavedAch::Data() const
{
    if (!CachedData)
        CachedData = GameCode::Datas->Ach->GetById(Id);
    return CachedData;
}

std::string SavedAch::ToString() const
{
    return fmt::format("{} ({})", Data() ? Data()->ToString() : fmt::format("<invalid id ({})>", Id), EnumName(State));
}
