/*
 * Defines the enemy tick with an empty body.
 */
#include "Game/GameInst.h"

void GameInst::TickEnemies(float dt, bool tickState) { }
