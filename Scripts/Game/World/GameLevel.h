#pragma once
#include "Core/Color.h"
#include "Data/Defs/LevelDef.h"
#include "Game/Views/LevelRefs.h"
#include "Game/Views/TriggerRefs.h"
#include "Game/eFacing.h"

class LevelChunkPool;

// Indices into GameParams::ParalaxSpeeds.
enum class eParalaxLayer : int { None, Paralax_1, Paralax_2, Paralax_3, Paralax_4, Paralax_5, Count };

// A layer of the street in which the fighter is.
class LevelLayerInst : public ZintObject {
public:
    Ref<Transform> T;
    List<Ref<LevelChunkRefs>> Chunks; // live ones, from left to right
    int Index = 0;

    bool IsDocrationLayer() const { return Index == 1; }
    bool IsFloorLayer() const { return Index == LevelRefs::FLOOR_LAYER_INDEX; }
    std::string ToString() const;
};

// The street: lays pieces edge to edge as the camera moves on, and takes back those that fell far behind.
class GameLevel : public ZintObject {
public:
    static constexpr const char* BACKUP_LEVEL_PREFAB = "Level_2";
    static constexpr int CHUNK_OFFSET = 128; // each floor chunk is drawn so much behind the one on its left
    static constexpr int SPAWN_LOOP_MAX = 8;

    void Initialize();
    // The caller then puts the fighter and the camera at the returned places.
    LevelSpawnInfo Spawn(eLevel levelType, bool playMusic);
    void Despawn();
    void OnGizmos() { }   // does nothing: the street has no debug marks
    void Tick(float dt);  // call this before the camera follows
    void CoverLeftEdge(); // after the camera has followed: fills a gap at the left edge of the view in the same frame

    LevelSpawnInfo GetSpawnInfo() { return GetSpawnInfo(*GetFloorLayer()); }
    LevelSpawnInfo GetSpawnInfo(LevelLayerInst& layer);
    void ResetChunkDepths(); // sets the sorting orders of the floor's pieces anew
    // Adds specificCount pieces, or, with -1, pieces up to maxX.
    void FillRight(LevelLayerInst& layer, float maxX, int specificCount = -1);
    void FillLeft(LevelLayerInst& layer, float minX);
    void TintChunk(LevelChunkRefs& chunk, Color color);

    bool HasReachedExit() const;
    void OnReachedExit();
    Ref<TriggerRefs> GetTrigger(eTriggerType type) const; // in the live chunks
    static Ref<TriggerRefs> GetTrigger(const LevelChunkRefs& chunk, eTriggerType type);
    static Ref<LevelChunkRefs> GetChunkWithTrigger(const LevelLayerRefs& layer, eTriggerType type);

    Ref<LevelLayerInst> GetFloorLayer() const { return Layers[LevelRefs::FLOOR_LAYER_INDEX]; }
    Ref<LevelLayerRefs> GetLayerSource(const LevelLayerInst& layer) const { return Source->Layers[size_t(layer.Index)]; }
    Vec2 GetLayerMin(const LevelLayerInst& layer) const;
    static float GetParalaxSpeed(eParalaxLayer paralax);
    bool ShouldNotDespawn() const; // the subway's platform stays as it is

    // Returns a random pattern of house fronts. The longer a pattern has not been used, the likelier it is.
    int GetNextPatternIndex();

    Ref<Transform> T;
    List<Ref<LevelLayerInst>> Layers;
    List<Ref<LevelChunkRefs>> Chunks; // live ones of all layers
    int ActiveLayersCount = 0;
    Ref<LevelChunkPool> ChunkPool;
    float GroundY = 0; // where actors stand
    Ref<LevelDef> Data;
    EnumArray<eLevel, List<int>> PatternWeights; // a pattern's weight grows each time that another one is chosen
    Ref<LevelRefs> Source;                       // the street's template: read, never copied
    std::optional<Vec2> ExitPoint;
    bool ExitFlag = false; // true once the fighter has reached the subway's exit

private:
    Ref<LevelRefs> LoadLevelPrefab(const std::string& prefabName);
    void SpawnInOrder();
    void SpawnFirstChunks();
    Ref<LevelChunkRefs> SpawnChunk(
        LevelLayerInst& layer, Vec2 spawnPoint, eFacing direction, Ref<LevelChunkRefs> chunkData = nullptr);
    Ref<LevelChunkRefs> GetNextChunkData(LevelLayerInst& layer);
    Ref<LevelChunkRefs> GetPatternChunk(const LevelLayerRefs& source);
    void OnChunkSpawned(LevelLayerInst& layer, LevelChunkRefs& chunk);
    void SpawnHoopBall(LevelChunkRefs& chunk);
    void DespawnChunk(LevelLayerInst& layer, Ref<LevelChunkRefs> chunk);
    Ref<LevelChunkRefs> GetChunkInstance(LevelLayerInst& layer, const Ref<LevelChunkRefs>& chunkData);
    void TickLayer(LevelLayerInst& layer, float dt);
    void StreamRight(LevelLayerInst& layer);
    void StreamLeft(LevelLayerInst& layer);
    bool CoverLeftEdge(LevelLayerInst& layer); // Returns false if there was no gap.
    void OnLevelSpawned(eLevel levelType);
};
