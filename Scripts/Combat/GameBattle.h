/*
 * Declares the state of a level's fight: its enemies, the saved level and wave it works on, and
 * the frenzy flags. Methods with a body here do nothing or answer false; the others work on
 * CurrentLevel or CurrentWave.
 */
#pragma once
#include "Combat/EnemyInst.h"

// Naming these types is enough for the declarations below; code that reaches into them needs their
// own headers.
struct SavedLevel;
struct SavedWave;
struct WaveDef;

enum class eFrenzyState : int { None, PendingRoutine, EndedRoutine, StartedRoutine };

// The fight of the current level.
class GameBattle : public ZintObject {
public:
    List<Ref<EnemyInst>> Enemies;
    bool DoneCivilianSpawn = false;
    // Set by SetWave, and may be null before that; IsOnFrenzyWave tests it.
    Ref<SavedWave> CurrentWave;
    // The very record passed to Initialize, so changes made through it reach the save data.
    Ref<SavedLevel> CurrentLevel;
    eFrenzyState FrenzyState = eFrenzyState::None;
    bool FrenzyFullSequence = true;
    float SpawnDistance = 0;

    void Initialize(SavedLevel& levelSave);
    void Tick(float dtTime, float dtDistance) { }
    void SetWave(int waveIndex, int spawnKills, float distance, bool updateUI); // distance -1: drawn
    void RestartWave() { }
    void KillAllEnemies(bool regularKill) { }
    void ResetAbilityCooldowns(bool includeSupers) { }
    void IncWavesCleared(int value);
    int GetWaveIndex(int startIndex, const std::function<bool(const WaveDef&)>& match) const; // -1: none
    Ref<WaveDef> GetWaveAtIndex(int index) const; // nothing outside of the level
    int WavesCleared() const;
    void SetWavesCleared(int value);
    void SetSpawnKills(int value);
    bool IsOnFrenzyWave() const;
    bool IsFightingBOMB() const { return false; }
    bool IsFightingBoss() const { return false; }
    bool IsFightingMB() const { return false; }
    void SetFrenzyOverlay(bool value, float duration) { }
};
