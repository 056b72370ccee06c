#pragma once
#include "Save/Records/SavedTimer.h"

struct AbilityDef;

// An equipped ability with its cooldown. The place in its list is the tier.
struct SavedAbilitySlot : ZintObject {
    int Id = 0; // 0: empty
    Ref<SavedTimer> Timer = New<SavedTimer>();
    NOT_SAVED NOT_RELOADED Ref<AbilityDef> Data;
    NOT_SAVED bool SpawnReadyFX = false; // for the HUD: a cooldown has just ended

    bool IsEquipped() const { return Id > 0; }
    void Equip(const Ref<AbilityDef>& ability);
    void Unequip();
    void KillCooldown();
};
