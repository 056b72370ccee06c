#include "Game/GameInst.h"

Routine GameInst::IntroCR()
{
    StartPlaying(false);
    PopCutscene();
    co_return;
}

Routine GameInst::LevelTransitionCR(
    eLevel spawnLevel, eLevel mapLevelCurrent, eLevel mapLevelNext, int totalWaves, int totalKills, uint64_t totalGold, int highestStreak)
{
    PopCutscene();
    co_return;
}

void GameInst::SpawnCivilians(int civCount, bool withZombies, float moveSpeed, float spawnOffset, float moveDelayMin, float moveDelayMax) { }
void GameInst::SpawnCoinDropperAndBum(float moveSpeed, float spawnOffset, float moveDelay) { }
