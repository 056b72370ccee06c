#include "Combat/PlayerInst.h"
#include "Data/AbilityDef.h"
#include "Game/GameInst.h"
#include "Game/GameQuests.h"
#include "Presentation/GameUI.h"
#include "Save/SavedData.h"
#include "UI/UIHud.h"

void GameInst::GenerateGearPerks(SavedGear& gear) { }
bool GameInst::IsAbilityLocked(eAbility ability) { return false; }
bool GameInst::IsAbilityLocked(const Ref<AbilityDef>& ability, SavedData& data) { return !ability; }
void GameInst::CheckLevelUnlock(SavedData& data) { }
void GameInst::CheckWR(SavedWR& reward, int highestWaveCleared) { }
uint64_t GameInst::TokenToJadePointsConversion(uint64_t tokens) { return 0; }
void GameQuests::AssignRewardValue(SavedQuest& quest, const Ref<QuestDef>& data) { }
bool PlayerInst::HasSheetForGear(eGearSubtype subtype) const { return true; }
void GameUI::ShowQuestion(const std::string& title, const std::string& message, std::function<void()> yes, std::function<void()> no) { }
void UIHud::SetNotif(eHudNotif notif, bool isActive) { }
