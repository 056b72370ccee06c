#include "Data/AbilityDef.h"
#include "Game/GameInst.h"
#include "Game/GameQuests.h"
#include "Save/SavedData.h"

bool GameInst::ModPlayerXP(int increment) { return false; }
bool GameInst::CanMaster() const { return false; }
void GameInst::ForceLevelUp() { }
void GameInst::CheckWR(int highestWaveCleared)
{
    for (const Ref<SavedWR>& reward : SaveData->WaveRewards)
        CheckWR(*reward, highestWaveCleared);
}
void GameInst::CheckWR(SavedWR& reward, int highestWaveCleared) { }
void GameInst::SubmitLBValue(eLeaderboard leaderboard, int value) { }
void GameQuests::AssignRewardValue(SavedQuest& quest, const Ref<QuestDef>& data) { }

bool GameInst::NeverMasteredBefore() const
{
    return SaveData->MasteryCount == 0;
}

uint64_t GameInst::TokenToJadePointsConversion(uint64_t tokens)
{
    return 0;
}
