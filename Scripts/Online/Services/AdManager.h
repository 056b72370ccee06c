#pragma once
#include "Online/Services/SubAdManager.h"

// Shows rewarded advertisements: a player who watches one to its end gets a reward.
class AdManager : public ZintScript {
public:
    inline static Ref<AdManager> Instance; // the one in the start scene

    Ref<SubAdManager> maxAdManager; // if the scene sets none, the AdManager makes one
    SubAdManagerType subAdManagerType = SubAdManagerType::Max;
    // Called with true when an advertisement begins to cover the game, and with false when it no longer does, however it ended.
    NOT_COPIED std::function<void(bool)> IsWatchingAd;

    void Initialize(std::function<void(bool)> isWatchingAd); // a second call only replaces the callback

    // Calls successCallback only if the advertisement was watched to the end. If it was closed early, neither callback is called.
    void ShowRewardedVideoAd(std::function<void()> successCallback, std::function<void(std::string)> failedCallback);
    bool IsRewardedVideoAdAvailable() const { return Supplier().IsRewardedVideoReady(); }
    bool IsShowingAd() const { return Supplier().isShowingAd; }
    void ShowDebugUI() { Supplier().ShowDebugUI(); }
    SubAdManager& SubAdManagerFromType(SubAdManagerType type) const;

protected:
    void OnEnable() override;

private:
    SubAdManager& Supplier() const { return SubAdManagerFromType(subAdManagerType); }

    NOT_COPIED bool isStarted = false;
};
