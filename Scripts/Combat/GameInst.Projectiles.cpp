/*
 * Defines the projectile and spawnable steps with empty bodies.
 */
#include "Game/GameInst.h"

void GameInst::TickProjectiles(float dt, float dtScaled) { }
void GameInst::TickSpawnables(float dt, float dtUnscaled) { }
void GameInst::KillProjectiles() { }
