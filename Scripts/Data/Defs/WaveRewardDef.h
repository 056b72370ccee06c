#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/GameDataRecord.h"

// What the player earns for the highest wave cleared.
struct WaveRewardDef : BaseDef {
    eReward RewardType = eReward::Gems;
    float RewardValue = 0; // of a Level reward: the eLevel that opens
    int ReqWavesCleared = 0;

    WaveRewardDef() = default;
    WaveRewardDef(int id, int reqWavesCleared, eReward rewardType, float rewardValue)
        : RewardType(rewardType)
        , RewardValue(rewardValue)
        , ReqWavesCleared(reqWavesCleared)
    {
        Id = id;
    }

    // Returns a number that is saved with a collected reward. If the number is another one later, the reward has changed and can
    // be collected again.
    int GetVersion() const;
    std::string ToString() const override;
};

struct GameWRData : GameDataRecord<WaveRewardDef> {
    bool IsValidReward(int reward) { return IsValid(reward); }
    // Appends the rewards for this many waves or more.
    void GetListAtWave(int wavesCleared, List<Ref<WaveRewardDef>>& outList) const;
};
