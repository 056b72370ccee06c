#pragma once
#include "Data/GameMisc.h"

// Advertisements between two scenes: there are none, and nothing reads what is kept for them.
class GameAds : public ZintObject {
public:
    float LastShowTime = 0; // unscaled time of the last advertisement after the welcome-back screen
    EnumArray<eInterstitial, int> AdTrackers;

    bool TickInterstitial(eInterstitial) { return false; }
    void ResetShowTime();
};
