#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// A chest, or any bundle of rewards, entry by entry.
struct ChestInst : ZintObject {
    eChestType Type = eChestType::Generic;
    List<eReward> RewardTypes;
    List<uint64_t> RewardValues; // an amount, or the number of the thing
    uint64_t UpfrontGold = 0;
    int PerkOverrideId = 0; // above 0: the perk of its gear

    uint64_t GetQuantity(int index) const // 1 for all that is not an amount
    {
        if (index < 0 || index >= RewardTypes.Count())
            return 0;
        const eReward type = RewardTypes[size_t(index)];
        const bool isAmount = type == eReward::Gems || type == eReward::Gold || type == eReward::MP || type == eReward::Tokens;
        return isAmount ? RewardValues[size_t(index)] : 1;
    }
    void Add(eReward type, uint64_t value)
    {
        RewardTypes.push_back(type);
        RewardValues.push_back(value);
    }
};
