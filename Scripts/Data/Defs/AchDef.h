#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/GameDataRecord.h"

struct AchDef : BaseDef {
    static constexpr int NoReward = -2;

    eAchType Type = eAchType::ReachWave;
    uint64_t TargetValue = 0;
    std::string Id_Google; // the achievement's id at the games service
    std::string Id_IOS;
    int Variant = 0; // from 2 on the name gets a roman numeral
    eReward RewardType = eReward::Gems;
    int RewardValue = NoReward; // a number of gems, or the eScroll of one scroll

    Ref<Sprite> GetUncachedIcon() override;
    std::string GetUncachedDesc() override;
    std::string GetUncachedName() override;
    std::string ToString() const override;
};

struct GameAchData : GameDataRecord<AchDef> { };
