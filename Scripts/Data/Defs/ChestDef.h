#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// What may lie in a chest. The first three lists belong together: each candidate has a type, a value and a weight.
struct ChestDef : ZintObject {
    eChestType Type = eChestType::Mastery;
    int UpfrontGold = 0; // paid at once; 1 is the average price of a gear upgrade
    List<eReward> RewardTypes;
    // For gold, 1 is the average price of a gear upgrade; for mastery points, that of a mastery upgrade; all else is a number.
    List<float> RewardValues;
    List<int> RewardWeights;
    int RewardCount_Normal = 0;
    int RewardCount_Event = 0;   // within a special event
    List<int> ScrollWeights;     // by eScroll
    List<int> GearRarityWeights; // by eRarity
};

struct GameChestData : ZintObject {
    List<Ref<ChestDef>> Items; // by eChestType

    Ref<ChestDef> Get(eChestType chest) const;
};
