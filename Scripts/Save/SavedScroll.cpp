#include "Save/SavedScroll.h"
#include "Data/GameData.h"
#include "Data/ScrollDef.h"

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
