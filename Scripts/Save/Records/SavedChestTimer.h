#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// The time until the next chest may drop, of the kind that the player opens by watching an ad.
struct SavedChestTimer : Object {
    eAdChest ChestType = eAdChest::Normal;
    float Timer = 0; // seconds left; 0 or less: due

    bool IsWaiting() const { return Timer > 0; }
    bool IsPendingDrop() const { return Timer <= 0; }
    float GetWaitTime() const;
    void StartTicking() { Timer = GetWaitTime(); }
    void Tick(float dt);
};
