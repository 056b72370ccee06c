#pragma once
#include "Frame/ZintObject.h"

enum class eInteralAdType : int { None, CrossPromo };

// The game's own advertisement for another game.
struct SavedInternalAd : ZintObject {
    eInteralAdType Type = eInteralAdType::None;
    int ShowCountLeft = 0;
    int ShowCountMax = 0;
};
