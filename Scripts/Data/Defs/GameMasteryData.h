#pragma once
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// What a mastery brings when the run has cleared at least ReqWavesCleared waves.
struct MilestoneDef {
    int ReqWavesCleared = 0;
    eMasteryReward Reward = eMasteryReward::Chest;
    float MasteryPointMul = 0; // factor of the mastery points; only the last milestone reached counts
};

// A lasting upgrade of an attribute, for mastery points.
struct MasteryUpgradeDef {
    eAttrib Attrib = eAttrib::None;
    int MaxUpgradeCount = 0; // 0 or less: no limit
    float ValueBase = 0;     // share of the attribute's base value
    float ValueGrowth = 0;
    float CostBase = 0;
    float CostGrowth = 0;

    bool CanUpgrade(int upgradeCount) const { return MaxUpgradeCount <= 0 || upgradeCount < MaxUpgradeCount; }
    float GetValueSingle(int upgradeCount) const; // of the next purchase
    float GetValueTotal(int upgradeCount) const;  // of all purchases so far
    uint64_t GetCost(int upgradeCount) const;     // of the next purchase
};

struct GameMasteryData : ZintObject {
    List<MilestoneDef> Milestones;
    List<MasteryUpgradeDef> Upgrades;
    uint64_t PointsRewardBase = 10;
    float PointsRewardGrowth = 1.5f;
    Vec2 WaveRespawnRange{0.54f, 0.54f}; // share of the waves cleared at which the next run starts
    List<int> ScrollRewardWeights;       // by eScroll

    const MasteryUpgradeDef* GetMasteryUpgrade(eAttrib attrib) const; // nullptr when the attribute has none
};
