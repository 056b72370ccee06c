/*
 * Finds a chest's definition in Items by its type, through RowOf.
 */
#include "Data/ChestDef.h"

#include "Data/RowOf.h"

Ref<ChestDef> GameChestData::Get(eChestType chest) const
{
    return RowOf(Items, chest);
}
