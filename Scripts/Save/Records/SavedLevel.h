#pragma once
#include "Save/Records/SavedNode.h"
#include "Save/Records/SavedWave.h"

// Progress through the levels of a street: the map, the planned waves of the current level, and the session's counts.
struct SavedLevel : ZintObject {
    eLevel Current{};
    eLevel Next{};
    List<Ref<SavedNode>> Nodes; // in the order in which they were first asked for
    int ChunkPatternIndex = -1; // which pattern of street pieces this level has; -1: none yet
    int ChunkNextIndex = -1;
    int BOMBPallete = -1; // look and name of the boss or miniboss; -1: not chosen yet
    int BOMBNameVariant = -1;
    List<Ref<SavedWave>> Waves;
    int WaveIndex = 0;
    int WavesCleared = 0;
    int FrenzyTries = 0;
    int SpawnKills = 0;
    int SessionEnemyKills = 0;
    int SessionWaveKills = 0;
    uint64_t SessionGoldEarn = 0;
    int SessionHitStreak = 0;

    // These add a locked node if the level has none yet.
    SavedNode& GetNode(eLevel level);
    bool IsLocked(eLevel level) { return GetNode(level).IsLocked(); }
    eNodeState GetNodeState(eLevel level) { return GetNode(level).State; }
    void SetNodeState(eLevel level, eNodeState state, bool setNewUnlock) { SetNodeState(GetNode(level), state, setNewUnlock); }

    void SetNodeState(SavedNode& node, eNodeState state, bool setNewUnlock);
    int FindNode(eLevel level) const; // -1: none
    void ResetSession();
    int GetMinibossKills() const;
};
