/*
 * Defines the attribute multiplier and status effect steps with empty bodies.
 */
#include "Game/GameInst.h"

void GameInst::InitAttribMuls() { }
void GameInst::TickStatusEffects(float dt) { }
