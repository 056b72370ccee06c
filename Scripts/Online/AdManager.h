#pragma once
#include "Frame/ZintScript.h"

// Rewarded advertisements: watched to the end, they pay out.
class AdManager : public ZintScript {
public:
    inline static Ref<AdManager> Instance; // stays over a restart

    // Told true when an advertisement begins to cover the game, and false when it no longer does, however it ended.
    void Initialize(std::function<void(bool)> isWatchingAd);

private:
    NOT_COPIED std::function<void(bool)> isWatchingAd;
};
