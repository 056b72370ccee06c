/*
 * Describes a bundle's tracker by the name of its type.
 */
#include "Save/Records/BundleTracker.h"
#include "Data/StoreEnums.h"

std::string BundleTracker::ToString() const
{
    return EnumName(Type);
}
