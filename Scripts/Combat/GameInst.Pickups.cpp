/*
 * Defines the steps for scrolls and pickups with empty bodies; SpawnPickup returns null for every
 * request, so its callers must be able to go on without a pickup.
 */
#include "Game/GameInst.h"

void GameInst::TickScrolls(float dt) { }
void GameInst::KillActiveScrolls() { }
void GameInst::PauseActiveScrolls() { }
void GameInst::ResumePausedScrolls() { }
void GameInst::SetActiveScrollsFX(bool value) { }
void GameInst::TickPickups(float dt, float dtUnscaled) { }
void GameInst::TickPickupRefs(float dt) { }
void GameInst::KillActivePickups() { }
Ref<PickupRefs> GameInst::SpawnPickup(ePickup pickupType, std::optional<Vec3> spawnPos, bool fadeIt, bool popIt) { return nullptr; }
void GameInst::CheckPickupTip() { }
