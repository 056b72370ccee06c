/*
 * Refuses each action item request and ignores slot clicks and ticks.
 */
#include "Presentation/GameUI.h"

bool GameUI::RequestActionItem(eActionItem itemType, int count, bool ignoreSave) { return false; }
void GameUI::ClickedActionSlot(int slotIndex) { }
void GameUI::TickActionSlots() { }
