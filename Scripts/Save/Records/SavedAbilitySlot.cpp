/*
 * Fills and empties an ability slot. A cooldown that is ticking pauses while the slot is empty and
 * resumes with the next ability.
 */
#include "Save/Records/SavedAbilitySlot.h"
#include "Data/Defs/AbilityDef.h"

void SavedAbilitySlot::Equip(const Ref<AbilityDef>& ability)
{
    Data = ability;
    Id = ability->Id;
    if (Timer->IsPaused())
        Timer->Resume();
}

void SavedAbilitySlot::Unequip()
{
    Id = 0;
    Data = nullptr;
    if (Timer->IsTicking())
        Timer->Pause();
}

void SavedAbilitySlot::KillCooldown()
{
    Timer->Stop();
    SpawnReadyFX = true;
}
