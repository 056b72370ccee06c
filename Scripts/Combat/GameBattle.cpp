/*
 * Tracks how far the fight of a level has come, by writing straight into the SavedLevel that
 * Initialize receives. SetWave, the counters and the wave lookups all go through CurrentLevel, so
 * Initialize has to run first. The lookups resolve saved waves to their WaveDef.
 */
#include "Combat/GameBattle.h"
#include "Data/WaveDef.h"
#include "Save/SavedLevel.h"

void GameBattle::Initialize(SavedLevel& levelSave)
{
    CurrentLevel = &levelSave;
    Enemies.clear();
}

void GameBattle::SetWave(int waveIndex, int spawnKills, float distance, bool updateUI)
{
    CurrentLevel->WaveIndex = waveIndex;
    CurrentLevel->SpawnKills = spawnKills;
    // waveIndex must be a valid index of Waves; unlike GetWaveAtIndex, this access does not test
    // it.
    CurrentWave = CurrentLevel->Waves[size_t(waveIndex)];
}

void GameBattle::IncWavesCleared(int value)
{
    CurrentLevel->WavesCleared += value;
}

Ref<WaveDef> GameBattle::GetWaveAtIndex(int index) const
{
    const auto& waves = CurrentLevel->Waves;
    // An index outside the list and a wave whose id is not positive both give null.
    return index >= 0 && index < waves.Count() && waves[size_t(index)]->Id > 0 ? waves[size_t(index)]->Data() : nullptr;
}

int GameBattle::GetWaveIndex(int startIndex, const WaveMatch& match) const
{
    // A negative start searches from the first wave. Waves without a definition are passed over,
    // so match is never called with null.
    for (int i = std::max(startIndex, 0); i < CurrentLevel->Waves.Count(); ++i)
        if (const Ref<WaveDef> wave = GetWaveAtIndex(i); wave && match(*wave))
            return i;
    return -1;
}

int GameBattle::WavesCleared() const
{
    return CurrentLevel->WavesCleared;
}

void GameBattle::SetWavesCleared(int value)
{
    CurrentLevel->WavesCleared = value;
}

void GameBattle::SetSpawnKills(int value)
{
    CurrentLevel->SpawnKills = value;
}

bool GameBattle::IsOnFrenzyWave() const
{
    return CurrentWave && CurrentWave->Data() && CurrentWave->Data()->IsFrenzyWave();
}

void GameBattle::Tick(float dtTime, float dtDistance) { }
void GameBattle::KillAllEnemies(bool regularKill) { }
void GameBattle::ResetAbilityCooldowns(bool includeSupers) { }
