#pragma once
#include "Online/Services/SubAdManager.h"

// The engine's rewarded advertisements. One is always being loaded, or ready.
class MaxAdManager : public SubAdManager {
public:
    static constexpr const char* AD_NOT_READY_YET_ERROR_MESSAGE = "MAX ad is not ready yet!";
    static constexpr const char* AD_FAILED_TO_DISPLAY_ERROR_MESSAGE = "Max rewarded video ad failed to display!";

    std::string iOSAdUnitId = "vqr_rewarded_ios";
    std::string androidAdUnitId = "vqr_rewarded";
    int adLoadingRetryAmount = 0; // loads that have failed in a row

    Routine Initialize() override;
    void ShowRewardedVideoAd(std::function<void()> success, std::function<void(std::string)> failed) override;
    void ShowDebugUI() override;
    bool IsRewardedVideoReady() const override;
    void ClearListeners();
    const std::string& RewardedVideoAdUnitId() const { return androidAdUnitId; }
    const std::string& GetAdUnitId() const { return RewardedVideoAdUnitId(); }

private:
    void InitializeRewardedAds();
    void LoadRewardedAd();
    Routine DelayedLoad(float seconds);

    void OnLoaded();
    void OnLoadFailed();
    void OnDisplayed();
    void OnDisplayFailed();
    void OnReward();
    void OnHidden();

    // The callbacks of the advertisement that is showing
    NOT_COPIED std::function<void()> rewardedVideoWatchedSuccessCallback;
    NOT_COPIED std::function<void(std::string)> rewardedVideoWatchedFailedCallback;
};
