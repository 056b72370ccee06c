#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// A chest, or any bundle of rewards, entry by entry.
struct ChestInst : ZintObject {
    eChestType Type = eChestType::Generic;
    List<eReward> RewardTypes;
    List<uint64_t> RewardValues; // an amount, or the number of the thing
    uint64_t UpfrontGold = 0;
    int PerkOverrideId = 0;      // above 0: the perk of its gear

    void Add(eReward type, uint64_t value)
    {
        RewardTypes.push_back(type);
        RewardValues.push_back(value);
    }
};
