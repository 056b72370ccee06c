#include "Save/Records/SavedScroll.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameData.h"

Ref<ScrollDef> SavedScroll::Data() const
{
    if (!CachedData)
        CachedData = GameCode::Datas->Scrolls->GetByType(Type);
    return CachedData;
}

std::string SavedScroll::ToString() const
{
    return EnumName(Type);
}
