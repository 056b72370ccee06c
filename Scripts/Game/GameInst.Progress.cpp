#include "Data/AbilityDef.h"
#include "Game/GameInst.h"
#include "Game/GameQuests.h"
#include "Save/SavedData.h"

void GameInst::ForceLevelUp() { }
void GameInst::CheckWR(SavedWR& reward, int highestWaveCleared) { }
void GameQuests::AssignRewardValue(SavedQuest& quest, const Ref<QuestDef>& data) { }

bool GameInst::NeverMasteredBefore() const
{
    return SaveData->MasteryCount == 0;
}

uint64_t GameInst::TokenToJadePointsConversion(uint64_t tokens)
{
    return 0;
}
