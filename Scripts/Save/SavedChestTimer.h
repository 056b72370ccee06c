#pragma once
#include "Frame/ZintObject.h"

enum class eAdChest : int { Normal, Super, Count };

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
