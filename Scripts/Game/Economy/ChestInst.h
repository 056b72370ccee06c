#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// A chest, or any bundle of rewards, entry by entry.
struct ChestInst : ZintObject {
    eChestType Type = eChestType::Generic;
    List<eReward> RewardTypes;
    List<uint64_t> RewardValues; // an amount, or the id of a thing
    std::string OverrideIcon;    // shown in place of the reward's own
    uint64_t UpfrontGold = 0;
    int PerkOverrideId = 0; // above 0: the perk that its gear gets

    uint64_t GetQuantity(int index) const // the amount of a currency, 1 for a thing, 0 for a level or an ability
    {
        if (index < 0 || index >= RewardTypes.Count())
            return 0;
        const eReward type = RewardTypes[size_t(index)];
        if (type == eReward::Gems || type == eReward::Gold || type == eReward::MP || type == eReward::Tokens)
            return RewardValues[size_t(index)];
        return type == eReward::Level || type == eReward::Ability ? 0 : 1;
    }
    int FindReward(eReward type) const // index of the first one; -1 if there is none
    {
        const auto found = std::ranges::find(RewardTypes, type);
        return found == RewardTypes.end() ? -1 : int(found - RewardTypes.begin());
    }
    uint64_t GetRewardValue(eReward type) const
    {
        const int index = FindReward(type);
        return index < 0 ? 0 : RewardValues[size_t(index)];
    }
    void Add(eReward type, uint64_t value)
    {
        RewardTypes.push_back(type);
        RewardValues.push_back(value);
    }
};
