#include "Save/Records/SavedPet.h"
#include "Data/Defs/PetDef.h"
#include "Util/GameMath.h"

float SavedPet::GetAttribBonusValue() const
{
    const Ref<PetDef> data = Data();
    return GameCode::GetLinearScaledValue(data->AttribBonusBase, data->AttribBonusGrowth, Level, data->AttribBonusCap);
}

float SavedPet::GetAbilityBonusValue() const
{
    const Ref<PetDef> data = Data();
    return GameCode::GetLinearScaledValue(data->AbilityBonusBase, data->AbilityBonusGrowth, Level, data->AbilityBonusCap);
}

Ref<PetDef> SavedPet::Data() const
{
    if (!CachedData)
        CachedData = PetDef::Get(Type);
    return CachedData;
}

std::string SavedPet::ToString() const
{
    return fmt::format("{} (LVL.{})", EnumName(Type), Level);
}
