/*
 * Finds the row of a chest type in the chest table.
 */
#include "Data/Defs/ChestDef.h"

#include "Data/Tables/RowOf.h"

Ref<ChestDef> GameChestData::Get(eChestType chest) const
{
    return RowOf(Items, chest);
}
