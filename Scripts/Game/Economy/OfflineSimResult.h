#pragma once
#include "Presentation/Screens/UIContent.h"

// What happened while the game was closed; the welcome-back screen shows it.
struct OfflineSimResult : UIContent {
    bool Success = false;
    bool IsGoldMaxed = false; // more gold was earned than the player can hold
    int KillCount = 0;
    int WaveAdvance = 0;
    uint64_t GoldEarned = 0;
    float DeltaTime = 0; // seconds away
    bool IsGoldPaid = false;

    std::string ToString() const;
};
