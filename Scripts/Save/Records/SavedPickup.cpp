#include "Save/Records/SavedPickup.h"
#include "Data/Defs/PickupDef.h"

Ref<PickupDef> SavedPickup::Data() const
{
    if (!CachedData)
        CachedData = PickupDef::Get(Type);
    return CachedData;
}

std::string SavedPickup::ToString() const
{
    return fmt::format("{} ({})", EnumName(Type), IsFound ? "Found" : "Not Found");
}
