/*
 * Finds an action item's row in the shared game data.
 */
#include "Data/Defs/SlotItemDef.h"

#include "Data/GameData.h"
#include "Data/Tables/RowOf.h"

Ref<SlotItemDef> SlotItemDef::Get(eActionItem itemType)
{
    return RowOf(GameCode::Datas->SlotItems, itemType);
}
