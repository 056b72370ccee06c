#pragma once
#include "Frame/ZintScript.h"

enum class SubAdManagerType : int { Max };

// What the game needs of a supplier of advertisements.
class SubAdManager : public ZintScript {
public:
    bool isShowingAd = false; // never set: ask GameEngine::IsInterruptedByExternalApp

    virtual Routine Initialize() = 0;
    virtual void ShowRewardedVideoAd(std::function<void()> success, std::function<void(std::string)> failed) = 0;
    virtual void ShowDebugUI() = 0;
    virtual bool IsRewardedVideoReady() const = 0;
};
