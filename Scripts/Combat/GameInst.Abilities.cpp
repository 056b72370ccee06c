/*
 * Answers ability queries with fixed results: only a null definition counts as locked, and the
 * other calls change nothing.
 */
#include "Data/AbilityDef.h"
#include "Game/GameInst.h"

bool GameInst::IsAbilityLocked(eAbility ability) { return false; }
bool GameInst::IsAbilityLocked(const Ref<AbilityDef>& ability, SavedData& data) { return !ability; }
bool GameInst::TickAbilitySlots(float dt) { return false; }
void GameInst::EquipAbility(eAbility ability) { }
void GameInst::OnAbilityUnlocked(const Ref<AbilityDef>& ability) { }
