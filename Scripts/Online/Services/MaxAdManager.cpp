#include "Online/Services/MaxAdManager.h"
#include "Online/Services/AdManager.h"
#include "Phone/RewardedAds.h"
#include "Util/ZintDelegateExtensions.h"

constexpr int LongestRetry = 6; // the longest wait is 2 to this power, in seconds

// Returns a handler for an event of the service, which outlives this component. The handler ignores the event's arguments.
static auto Tell(Ref<MaxAdManager> manager, void (MaxAdManager::*handler)())
{
    return [manager, handler](const auto&...) {
        if (manager)
            (manager.Get()->*handler)();
    };
}

static void SetWatching(bool isWatching)
{
    if (AdManager::Instance)
        SafeInvoke(AdManager::Instance->IsWatchingAd, isWatching);
}

Routine MaxAdManager::Initialize()
{
    RewardedAds::Initialize(Tell(this, &MaxAdManager::InitializeRewardedAds));
    co_await NextFrame();
}

void MaxAdManager::InitializeRewardedAds()
{
    RewardedAds::SetEvents({
        .Loaded = Tell(this, &MaxAdManager::OnLoaded),
        .LoadFailed = Tell(this, &MaxAdManager::OnLoadFailed),
        .Displayed = Tell(this, &MaxAdManager::OnDisplayed),
        .DisplayFailed = Tell(this, &MaxAdManager::OnDisplayFailed),
        .RewardReceived = Tell(this, &MaxAdManager::OnReward),
        .Hidden = Tell(this, &MaxAdManager::OnHidden),
    });
    LoadRewardedAd();
}

void MaxAdManager::LoadRewardedAd()
{
    RewardedAds::Load();
}

Routine MaxAdManager::DelayedLoad(float seconds)
{
    co_await Seconds(seconds);
    LoadRewardedAd();
}

void MaxAdManager::ShowRewardedVideoAd(std::function<void()> success, std::function<void(std::string)> failed)
{
    if (!IsRewardedVideoReady()) {
        SafeInvoke(failed, AD_NOT_READY_YET_ERROR_MESSAGE);
        return;
    }
    rewardedVideoWatchedSuccessCallback = std::move(success);
    rewardedVideoWatchedFailedCallback = std::move(failed);
    RewardedAds::Show();
}

void MaxAdManager::ShowDebugUI()
{
    RewardedAds::ShowDebugger(GetAdUnitId());
}

bool MaxAdManager::IsRewardedVideoReady() const
{
    return RewardedAds::IsReady();
}

void MaxAdManager::ClearListeners()
{
    rewardedVideoWatchedSuccessCallback = {};
    rewardedVideoWatchedFailedCallback = {};
}

// The service's events

void MaxAdManager::OnLoaded()
{
    adLoadingRetryAmount = 0;
}

void MaxAdManager::OnLoadFailed()
{
    ++adLoadingRetryAmount;
    Run(DelayedLoad(std::ldexp(1.f, std::min(adLoadingRetryAmount, LongestRetry))));
}

void MaxAdManager::OnDisplayed()
{
    SetWatching(true);
}

void MaxAdManager::OnDisplayFailed()
{
    const auto failed = rewardedVideoWatchedFailedCallback;
    SetWatching(false);
    ClearListeners();
    LoadRewardedAd(); // before the callback, so that the next advertisement is loaded even if that raises an error
    SafeInvoke(failed, AD_FAILED_TO_DISPLAY_ERROR_MESSAGE);
}

void MaxAdManager::OnReward()
{
    const auto success = rewardedVideoWatchedSuccessCallback;
    SetWatching(false);
    ClearListeners();
    SafeInvoke(success);
}

void MaxAdManager::OnHidden()
{
    SetWatching(false); // also if the player closed it early: as long as this is true, a pause does not save the game
    ClearListeners();
    LoadRewardedAd();
}
