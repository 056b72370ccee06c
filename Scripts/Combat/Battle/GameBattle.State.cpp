/*
 * Answers questions about the running fight from the level's save, the current wave and the
 * battle's state fields, and works out levels and places for new enemies. Searches for a wave go
 * through GetWaveAtIndex, and the tests for a wave type share IsOnWave. Apart from the two
 * setters, which write straight into CurrentLevel, nothing here changes the battle. Several tests
 * accept a missing CurrentWave, but SpawnTotal needs one.
 */
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Save/Records/SavedData.h"

int GameBattle::SpawnTotal() const
{
    return CurrentWave->Data()->SpawnCount;
}

int GameBattle::SpawnKills() const
{
    return CurrentLevel->SpawnKills;
}

void GameBattle::SetSpawnKills(int value)
{
    CurrentLevel->SpawnKills = value;
}

int GameBattle::WavesCleared() const
{
    return CurrentLevel->WavesCleared;
}

void GameBattle::SetWavesCleared(int value)
{
    CurrentLevel->WavesCleared = value;
}

Ref<WaveDef> GameBattle::GetWaveAtIndex(int index) const
{
    const auto& waves = CurrentLevel->Waves;
    // The range check must come first, as it guards the access to the list. An entry whose Id is 0
    // or less counts as no wave.
    return index >= 0 && index < waves.Count() && waves[size_t(index)]->Id > 0 ? waves[size_t(index)]->Data() : nullptr;
}

int GameBattle::GetWaveIndex(int startIndex, const WaveMatch& match) const
{
    // A negative start counts as 0, and entries without a definition are passed over.
    for (int i = std::max(startIndex, 0); i < CurrentLevel->Waves.Count(); ++i)
        if (const Ref<WaveDef> wave = GetWaveAtIndex(i); wave && match(*wave))
            return i;
    return -1;
}

Ref<SavedWave> GameBattle::GetFrenzyWave() const
{
    const int index = GetWaveIndex(0, [](const WaveDef& wave) { return wave.IsFrenzyWave(); });
    return index < 0 ? nullptr : CurrentLevel->Waves[size_t(index)];
}

bool GameBattle::IsOnWave(eWaveType type) const
{
    const Ref<WaveDef> wave = CurrentWave ? CurrentWave->Data() : nullptr;
    return wave && wave->Type == type;
}

bool GameBattle::IsOnNormalWave() const
{
    return IsOnWave(eWaveType::Normal);
}

bool GameBattle::IsOnBossWave() const
{
    return IsOnWave(eWaveType::Boss);
}

bool GameBattle::IsOnMinibossWave() const
{
    return IsOnWave(eWaveType::Miniboss);
}

bool GameBattle::IsOnFrenzyWave() const
{
    return IsOnWave(eWaveType::Frenzy);
}

bool GameBattle::IsOnLastWave() const
{
    // WaveIndex counts from 0: with 10 waves, the last one has index 9.
    return CurrentLevel->WaveIndex + 1 == LevelDef::Get(CurrentLevel->Current)->WaveCount;
}

bool GameBattle::CanSpawnNewPickup() const
{
    const Ref<WaveDef> wave = CurrentWave ? CurrentWave->Data() : nullptr;
    // A frenzy that is pending or still playing its opening scene holds pickups back.
    return wave && wave->SpawnsNewPickups() && SubState == eBattleSubstate::Fighting
        && (FrenzyState == eFrenzyState::None || FrenzyState == eFrenzyState::EndedRoutine);
}

bool GameBattle::CanSpawnPupSecret() const
{
    const eLevel level = CurrentLevel->Current;
    const bool isPupLevel = level == eLevel::Park || level == eLevel::Mall || level == eLevel::Outpost;
    return isPupLevel && ZintRandom::RollChance(GameParams::PupSecretChance);
}

float GameBattle::GetKillProgress() const
{
    const int waves = LevelDef::Get(CurrentLevel->Current)->WaveCount;
    if (waves <= 0 || !CurrentWave)
        return 0;
    const int total = SpawnTotal();
    // The clamp is needed because a save may hold more kills than the wave has enemies. Example:
    // wave index 3 of 10 with 5 of 20 kills gives (3 + 0.25) / 10 = 0.325.
    const float share = total > 0 ? std::clamp(float(SpawnKills()) / float(total), 0.f, 1.f) : 0;
    return (float(CurrentWave->Index) + share) / float(waves);
}

int2d GameBattle::GetEnemyLevelRange(int waveNumber)
{
    return {std::max(waveNumber - GameParams::SpawnLevelVariance, 1), std::max(waveNumber + GameParams::SpawnLevelVariance, 2)};
}

int GameBattle::GetBossLevel() const
{
    return GameCode::Game->IsTutorial() ? 1 : GetMinibossLevel();
}

int GameBattle::GetMinibossLevel() const
{
    // With 0, 1 or 2 waves cleared the level is 1, 1 or 2. From there on it equals the count.
    return WavesCleared() < 2 ? 1 : WavesCleared();
}

Vec2 GameBattle::GetSpawnPos(float spawnDirection) const
{
    const GameInst& game = *GameCode::Game;
    const GameCamera& camera = *game.Camera;
    const float distance = camera.Extents.x + GameParams::SpawnZoneRange * camera.Size.x;
    return {camera.Position().x + distance * spawnDirection, game.Player->Position().y};
}

bool GameBattle::IsInKillZone(const EnemyInst& enemy) const
{
    const GameCamera& camera = *GameCode::Game->Camera;
    // Counts on the left side only: with the view's left edge at 100 and a width of 400, the zone
    // lies below x = 0.
    return enemy.Position().x < camera.Min.x - 0.25f * camera.Size.x;
}
