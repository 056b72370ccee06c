#pragma once
#include "Frame/ZintObject.h"

enum class eInterstitial : int { None, AfterKO, AfterMastery };

// Advertisements between two scenes: there are none.
class GameAds : public ZintObject {
public:
    bool TickInterstitial(eInterstitial place) { return false; }
};
