#include "Save/Records/SavedPerk.h"
#include "Data/Defs/PerkDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"

std::string SavedPerk::GetDesc() const
{
    return fmt::format("+{}% {}", GameCode::TEXT100(Value), GameCode::GetAttribName(Data()->Attrib));
}

Ref<PerkDef> SavedPerk::Data() const
{
    if (!CachedData)
        CachedData = GameCode::Datas->Perks->GetById(Id);
    return CachedData;
}
