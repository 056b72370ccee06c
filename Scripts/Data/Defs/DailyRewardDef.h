#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/GameDataRecord.h"

// One candidate for a daily reward.
struct DailyRewardDef : BaseDef {
    eReward Type = eReward::Gems;
    // For gold and mastery points, 1 is the average price of an upgrade. Else a number of gems, an eRarity or an eScroll.
    int Value = 0;
    int Weight = 0; // among the candidates of its type

    DailyRewardDef() = default;
    DailyRewardDef(int id, eReward type, int value, int weight)
        : Type(type)
        , Value(value)
        , Weight(weight)
    {
        Id = id;
    }

    int GetWeight() const { return Weight; }
    std::string ToString() const override;
};

struct GameDRData : GameDataRecord<DailyRewardDef> {
    List<int> RewardTypeWeights; // by eReward
};
