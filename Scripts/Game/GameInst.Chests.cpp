/*
 * Makes the plain records for gear and chests.
 */
#include "Game/ChestInst.h"
#include "Game/GameInst.h"
#include "Save/SavedGear.h"

void GameInst::TickChests(float dt) { }
void GameInst::TickDR(float dt) { }
void GameInst::GenerateGearPerks(SavedGear& gear) { }
void GameInst::ForceGearPerk(SavedGear& gear, int perkId) { }
void GameInst::GiveCostume(eCostume costume) { }

Ref<SavedGear> GameInst::GenerateGear(int gearId, int level)
{
    const Ref<SavedGear> gear = New<SavedGear>();
    gear->Id = gearId;
    gear->Level = level;
    return gear;
}

Ref<SavedGear> GameInst::GetRewardedGear(int gearId)
{
    // Rewarded gear starts at level 1, whatever the player's own level is.
    return GenerateGear(gearId, 1);
}

Ref<ChestInst> GameInst::GetPopulatedChest(eChestType chestType)
{
    const Ref<ChestInst> chest = New<ChestInst>();
    chest->Type = chestType;
    // Only the type is set; other fields keep their defaults.
    return chest;
}

void GameInst::SpawnChest(Vec2 worldPoint, eActionItem chestAction, const std::string& iconName) { }

Routine GameInst::BossChestSequenceCR()
{
    // The co_return makes this a coroutine, so it can be awaited although it ends at once.
    co_return;
}
