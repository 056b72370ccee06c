#pragma once
#include "Frame/ZintObject.h"

enum class ePickup : int;
struct PickupDef;

// What the player knows of one kind of street pickup.
struct SavedPickup : ZintObject {
    bool IsFound = false;
    int Weight = 1; // its chance to be the next pickup, compared with the others
    bool IsNew = false;
    NOT_SAVED ePickup Type{}; // the place in the list of pickups
    NOT_SAVED bool IsExpanded = false;

    int GetWeight() const { return Weight; }
    Ref<PickupDef> Data() const;
    std::string ToString() const;

private:
    NOT_RELOADED mutable Ref<PickupDef> CachedData;
};
