#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/GameDataRecord.h"
#include "Data/eAudio.h"
#include "Data/eEnemy.h"
#include "Data/ePickup.h"
#include "Util/ZintRandom.h"

class Transform;

// A part of a visit to a level, from one share of its progress to another, with its own waves and enemies.
struct ProgressDef {
    float RangeMin = 0;     // included
    float RangeMax = 0;     // excluded
    List<int> WaveIds;      // the waves are drawn from these; without RandomWaves they are the waves of the visit, in order
    List<int> EnemyIndices; // into the level's EnemyTypes; empty: the level chooses
};

// A fixed order of street chunks.
struct ChunkPatternDef {
    List<int> ChunkIndices;

    std::string ToString() const;
};

// One district of the street, or of a season's street.
struct LevelDef : BaseDef {
    std::string PrefabName;
    eAudio Music = eAudio::None;
    eAudio Callout = eAudio::None;
    eLevel Type = eLevel::None;
    eLevelFlags Flags = eLevelFlags::None;
    int ReqWavesCleared = 0; // the level opens on the map when the player's highest cleared wave is at least this
    std::string IconName;
    List<ChunkPatternDef> ChunkPatterns; // none: chunks are chosen freely
    ePickup PickupFound = ePickup::None;
    float FrenzyChance = 0;
    int FrenzyWaveId = 0;
    int WaveCount = 0; // of one visit
    List<ProgressDef> ProgressData;
    eEnemy BossType = eEnemy::None;
    eEnemy MinibossType = eEnemy::None;
    List<WeightedValue> EnemyTypes; // values are eEnemy
    int EnemyTypeCount = 0;
    bool RandomWaves = true;
    Vec2 ContentPosition;
    eSpecialEvent EventType = eSpecialEvent::None;

    static Ref<LevelDef> Get(eLevel type);
    static const std::string& GetName(eLevel level);
    using BaseDef::GetName;

    bool IsTransitionAllowed() const { return !HasFlag(Flags, eLevelFlags::NoMapTransitionAllowed); }
    bool IsPickupAllowed() const { return !HasFlag(Flags, eLevelFlags::NoPickupsAllowed); }
    bool HasBoss() const { return BossType > eEnemy::None; }
    bool HasMiniboss() const { return MinibossType > eEnemy::None; }
    const ProgressDef& GetProgress(int waveIndex) const;

    Ref<Sprite> GetUncachedIcon() override;
    std::string GetUncachedName() override;
    std::string ToString() const override;
};

struct GameLevelData : GameDataRecord<LevelDef> {
    static constexpr int ARCADE_UNLOCK = 90;
    static constexpr int SEWER_UNLOCK = 150;
    static constexpr int OUTPOST_UNLOCK = 240;

    Ref<LevelDef> GetPickupLevel(ePickup pickup) const; // the first level in which the pickup is found
};

// Places in a street where something may appear. No level has any today.
struct SpawnTrigger {
    Ref<::Transform> Transform;
};

struct PickupTrigger {
    Ref<::Transform> Transform;
    int ItemId = 0;
};

// Where a streamed level puts things.
struct LevelSpawnInfo {
    Vec2 EntryPoint;
    std::optional<Vec2> ExitPoint;
    Vec2 CameraMinPoint;
};
