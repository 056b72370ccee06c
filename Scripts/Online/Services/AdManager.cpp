#include "Online/Services/AdManager.h"
#include "Phone/RewardedAds.h"
#include "Scene/Scene.h"
#include "Util/ZintDelegateExtensions.h"

constexpr const char* NotReadyMessage = "MAX ad is not ready yet!";
constexpr const char* FailedToDisplayMessage = "Max rewarded video ad failed to display!";
constexpr int LongestRetry = 6; // 2 to this power, in seconds

void AdManager::OnEnable()
{
    if (Instance && Instance != this)
        Scene::Destroy(this);
    else
        Instance = this;
}

// The service outlives this component: it calls whoever is there after a restart.
static std::function<void()> Tell(void (AdManager::*handler)())
{
    return [handler] {
        if (AdManager* manager = AdManager::Instance.Get())
            (manager->*handler)();
    };
}

void AdManager::Initialize(std::function<void(bool)> watching)
{
    isWatchingAd = std::move(watching);
    RewardedAds::Initialize(Tell(&AdManager::Subscribe));
}

void AdManager::Subscribe()
{
    RewardedAds::SetEvents({
        .Loaded = Tell(&AdManager::OnLoaded),
        .LoadFailed = [tell = Tell(&AdManager::OnLoadFailed)](const std::string&) { tell(); },
        .Displayed = Tell(&AdManager::OnDisplayed),
        .DisplayFailed = [tell = Tell(&AdManager::OnDisplayFailed)](const std::string&) { tell(); },
        .RewardReceived = Tell(&AdManager::OnReward),
        .Hidden = Tell(&AdManager::OnHidden),
    });
    RewardedAds::Load();
}

void AdManager::OnLoaded()
{
    failedLoads = 0;
}

void AdManager::OnDisplayed()
{
    SafeInvoke(isWatchingAd, true);
}

static Routine LoadLater(float seconds)
{
    co_await Seconds(seconds);
    RewardedAds::Load();
}

void AdManager::OnLoadFailed()
{
    ++failedLoads;
    Run(LoadLater(std::ldexp(1.f, std::min(failedLoads, LongestRetry))));
}

void AdManager::OnReward()
{
    SafeInvoke(isWatchingAd, false);
    watchedFailed = {};
    SafeInvoke(std::exchange(watchedSuccess, {}));
}

void AdManager::OnHidden()
{
    SafeInvoke(isWatchingAd, false); // also when closed early: a mark that stays up would keep pauses from saving
    watchedSuccess = {};
    watchedFailed = {};
    RewardedAds::Load();
}

void AdManager::OnDisplayFailed()
{
    SafeInvoke(isWatchingAd, false);
    SafeInvoke(watchedFailed, FailedToDisplayMessage);
    RewardedAds::Load();
}

void AdManager::ShowRewardedVideoAd(std::function<void()> success, std::function<void(std::string)> failed)
{
    if (!IsRewardedVideoAdAvailable()) {
        SafeInvoke(failed, NotReadyMessage);
        return;
    }
    watchedSuccess = std::move(success);
    watchedFailed = std::move(failed);
    RewardedAds::Show();
}

bool AdManager::IsRewardedVideoAdAvailable() const
{
    return RewardedAds::IsReady();
}
