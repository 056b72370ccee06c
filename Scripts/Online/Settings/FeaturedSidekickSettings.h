#pragma once
#include "Data/ePet.h"
#include "Online/Settings/TimedItemDef.h"

struct FeaturedSidekickItem : ZintObject {
    ePet PetType = ePet::Pup;
    bool IsNew = false;

    std::string ToString() const { return std::string(EnumName(PetType)); }
};

struct FeaturedSidekickSale : ZintObject {
    std::string StartTime;
    std::string EndTime;
    eTimeFlags Recurrence = eTimeFlags::None;
    float Amount = 0; // the share that is taken off

    std::string ToString() const { return fmt::format("Amount={}", Amount); }
};

// The pets that are featured, one after another.
struct FeaturedSidekickSettings : ZintObject {
    int ShowTime = 0;
    int PopTime = 0;
    int FirstWaitTime = 0;
    std::string StartTime;
    std::string EndTime;
    eTimeFlags Recurrence = eTimeFlags::None;
    int HudShowTime = 0;
    int RefreshHourOffset = 5; // hours after midnight at which the next pet comes
    List<Ref<FeaturedSidekickItem>> PetRotation;
    List<Ref<FeaturedSidekickSale>> FeaturedSales;
    List<int> PityPullThreshold; // by eRarity: packs until the featured pet is certain
    ePet AnnouncementPet = ePet::Vincent;

    Ref<FeaturedSidekickItem> GetFeaturedPet(int index) const // nothing outside of the rotation
    {
        return index >= 0 && index < PetRotation.Count() ? PetRotation[size_t(index)] : nullptr;
    }
};
