/*
 * Finds a slot item's row by enum; GameCode::Datas must exist first.
 */
#include "Data/SlotItemDef.h"

#include "Data/GameData.h"
#include "Data/RowOf.h"

Ref<SlotItemDef> SlotItemDef::Get(eActionItem itemType)
{
    return RowOf(GameCode::Datas->SlotItems, itemType);
}
