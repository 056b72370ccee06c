#pragma once
#include "Save/Records/SavedPerk.h"
#include "Save/Stream/ZS_Attributes.h"

enum class eGearFlags : int { None = 0, IsNew = 1 }; // IsNew: the player has not looked at it yet
struct GearDef;

// A piece of gear or of a costume.
struct SavedGear : ZintObject {
    SavedGear() = default;
    explicit SavedGear(int id)
        : Id(id)
    {
    }

    int Id = 0;
    int Level = 1;
    bool IsEquipped = false;
    List<Ref<SavedPerk>> Perks;
    eGearFlags Flags = eGearFlags::None;
    ZS_IgnoreAttribute bool IsExpanded = false; // its row in the bag is unfolded

    void SetId(int id);
    bool IsNew() const { return int(Flags) & int(eGearFlags::IsNew); }
    void ClearNew() { Flags = eGearFlags(int(Flags) & ~int(eGearFlags::IsNew)); }
    bool HasPerk(int perkId) const;
    float GetValue() const; // of the attribute that this type of gear adds to
    uint64_t GetUpgradePrice() const;
    uint64_t GetSellPrice() const { return GetUpgradePrice() / 2; }
    Ref<GearDef> Data() const;
    std::string ToString() const;
    void Retire(); // retires its perks, too; call it once nobody owns the gear any more

private:
    NOT_RELOADED mutable Ref<GearDef> CachedGearData;
};
