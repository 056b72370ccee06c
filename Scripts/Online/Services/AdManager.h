#pragma once
#include "Frame/ZintScript.h"

// Rewarded advertisements: watched to the end, they pay out. One is always being loaded, or ready.
class AdManager : public ZintScript {
public:
    inline static Ref<AdManager> Instance; // the start scene brings one

    // Told true when an advertisement begins to cover the game, and false when it no longer does, however it ended.
    void Initialize(std::function<void(bool)> isWatchingAd);

    // Success comes only for one that was watched to the end; closed early, neither is called.
    void ShowRewardedVideoAd(std::function<void()> success, std::function<void(std::string)> failed);
    bool IsRewardedVideoAdAvailable() const;

protected:
    void OnEnable() override;

private:
    void Subscribe();
    void OnLoaded();
    void OnLoadFailed();
    void OnDisplayed();
    void OnReward();
    void OnHidden();
    void OnDisplayFailed();

    NOT_COPIED std::function<void(bool)> isWatchingAd;
    NOT_COPIED std::function<void()> watchedSuccess;
    NOT_COPIED std::function<void(std::string)> watchedFailed;
    NOT_COPIED int failedLoads = 0; // in a row
};
