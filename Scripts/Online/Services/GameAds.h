#pragma once
#include "Online/Settings/GameMisc.h"

// Advertisements between two scenes: there are none.
class GameAds : public ZintObject {
public:
    bool TickInterstitial(eInterstitial place) { return false; }
};
