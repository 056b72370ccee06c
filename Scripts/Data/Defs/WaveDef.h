#pragma once
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// One fight of a visit: how many enemies come, how fast, in which groups and from which side.
struct WaveDef : ZintObject {
    int Id = 0;
    eWaveType Type = eWaveType::Normal;
    int SpawnCount = 0; // -1: without end
    int SpawnAtOnce = 8;
    float SpawnRate = 0.1f;         // seconds between two spawns
    Vec2 WaveRestDistance{75, 125}; // distance that the fighter walks before the wave, random from x to y
    Vec2 GroupRestDistance{32, 48}; // the same between two groups
    List<Vec2> SpawnGroups;         // x: share of SpawnCount, y: chance to come from the left
    eWaveFlags Flags = eWaveFlags::None;

    static constexpr Vec2 DefaultGroup{1, 0.5f}; // used past the end of SpawnGroups

    bool IsNormalWave() const { return Type == eWaveType::Normal; }
    bool IsBossWave() const { return Type == eWaveType::Boss; }
    bool IsMinibossWave() const { return Type == eWaveType::Miniboss; }
    bool IsBOMBWave() const { return IsBossWave() || IsMinibossWave(); }
    bool IsMasteryWave() const { return Type == eWaveType::Mastery; }
    bool IsFrenzyWave() const { return Type == eWaveType::Frenzy; }
    bool SpawnsNewPickups() const { return HasFlag(Flags, eWaveFlags::SpawnsNewPickups); }
    float GetSpawnRatio(int i) const { return Group(i).x; }
    float GetSpawnLeftChance(int i) const { return Group(i).y; }
    std::string ToString() const;

private:
    Vec2 Group(int i) const;
};

struct GameBattleData : ZintObject {
    static constexpr int MasteryWaveId = 1000;
    static constexpr int MinibossWaveId = 1001;
    static constexpr int BossWaveId = 1002;

    List<Ref<WaveDef>> Waves;

    Ref<WaveDef> GetWaveById(int id) const;
    Ref<WaveDef> GetWaveByType(eWaveType type) const; // the first of its kind
    bool WaveExists(int id) const { return bool(GetWaveById(id)); }
    Ref<WaveDef> GetMasteryWave() const { return GetWaveById(MasteryWaveId); }
    Ref<WaveDef> GetMinibossWave() const { return GetWaveById(MinibossWaveId); }
    Ref<WaveDef> GetBossWave() const { return GetWaveById(BossWaveId); }
};
