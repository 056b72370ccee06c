#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// One thing that a purchase, a bundle or an event's shop gives.
struct StoreReward : ZintObject {
    eReward Type = eReward::Gems;
    int Value = 0;    // for gold and mastery points, 1 is the average price of an upgrade; the ePet or eCostume; else a number
    int SubValue = 0; // the eScroll (-1: of each), the pet's levels, or a price in tokens

    StoreReward() = default;
    StoreReward(eReward type, int value, int subValue = 0)
        : Type(type)
        , Value(value)
        , SubValue(subValue)
    {
    }

    std::string ToString() const { return fmt::format("{} ({})", EnumName(Type), Value); }
};
