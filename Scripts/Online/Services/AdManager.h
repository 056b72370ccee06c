#pragma once
#include "Online/Services/SubAdManager.h"

// Rewarded advertisements: watched to the end, they pay out.
class AdManager : public ZintScript {
public:
    inline static Ref<AdManager> Instance; // the start scene brings one

    Ref<SubAdManager> maxAdManager; // it makes one where the scene has given it none
    SubAdManagerType subAdManagerType = SubAdManagerType::Max;
    // Told true when an advertisement begins to cover the game, and false when it no longer does, however it ended.
    NOT_COPIED std::function<void(bool)> IsWatchingAd;

    void Initialize(std::function<void(bool)> isWatchingAd); // again: only takes the callback

    // Success comes only for one that was watched to the end; closed early, neither is called.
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
