#pragma once
#include "Data/Enums.h"
#include "Data/eRewardSource.h"
#include "Frame/ZintObject.h"

// Counters of this run of the game, since the last report.
class GameSessionStats : public ZintObject {
public:
    float SessionLength_T = 0;
    uint64_t SessionLength = 0; // whole seconds
    float TimeSpentInWave_T = 0;
    uint64_t TimeSpentInWave = 0; // whole seconds
    uint64_t GoldEarned = 0;
    uint64_t GemsEarned = 0;
    uint64_t JadeEarned = 0;
    uint64_t GoldConverted = 0; // reported, but nothing counts these two
    uint64_t JadeConverted = 0;
    uint64_t GoldSpent = 0;
    uint64_t GemsSpent = 0;
    uint64_t JadeSpent = 0;
    uint64_t TotalUpgrades = 0;
    uint64_t MasteryTimes = 0;
    uint64_t AbilitiesUsed = 0;
    uint64_t WavesCompleted = 0;
    uint64_t Deaths = 0;
    uint64_t EnemiesKilled = 0;
    uint64_t Revives = 0;
    uint64_t TotalMasteryUpgrades = 0;
    uint64_t PlayerLevelsGained = 0;
    uint64_t BeltLevelsGained = 0;
    EnumArray<eCurrency, EnumArray<eRewardSource, uint64_t>> TrackList; // the amounts earned
    std::array<uint64_t, 15> WaveList{};                                // seconds in each wave

    void AddSessionTime(float dt) { CountSeconds(SessionLength_T, SessionLength, dt); }
    void AddWaveTime(float dt) { CountSeconds(TimeSpentInWave_T, TimeSpentInWave, dt); }
    void IncCurrencyMetric(eCurrency currency, eRewardSource source, uint64_t amount);
    void IncWaveMetric(int waveIndex);

private:
    static void CountSeconds(float& part, uint64_t& whole, float dt);
};
