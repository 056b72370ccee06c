#include "Combat/PlayerInst.h"
#include "Data/PickupDef.h"
#include "Game/GameInst.h"
#include "Save/SavedData.h"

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

void GameInst::PickupUsed(ePickup pickup)
{
    if (!SaveData->PickupUses.empty())
        SaveData->PickupUses.pop_back();
    Player->SetPickupBar();
}

eAttackType GameInst::GetPickupAttack() const
{
    const ePickup next = SaveData->NextPickup();
    return next != ePickup::None ? PickupDef::Get(next)->GetAttack() : eAttackType::None;
}
