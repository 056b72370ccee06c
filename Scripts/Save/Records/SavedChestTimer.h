#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// The wait until the next chest that an ad opens may drop.
struct SavedChestTimer : Object {
    eAdChest ChestType = eAdChest::Normal;
    float Timer = 0; // seconds left; 0 or less: due

    bool IsWaiting() const { return Timer > 0; }
    bool IsPendingDrop() const { return Timer <= 0; }
    float GetWaitTime() const;
    void StartTicking() { Timer = GetWaitTime(); }
    void Tick(float dt);
};
