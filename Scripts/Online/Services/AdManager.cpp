/*
 * Passes requests for rewarded advertisements on to the supplier that subAdManagerType names, and
 * keeps a single AdManager as Instance.
 */
#include "Online/Services/AdManager.h"
#include "Online/Services/MaxAdManager.h"
#include "Scene/Scene.h"

void AdManager::OnEnable()
{
    // A second AdManager removes itself before it adds a supplier.
    if (Instance && Instance != this) {
        Scene::Destroy(this);
        return;
    }
    Instance = this;
    if (!maxAdManager)
        maxAdManager = Owner().Add<MaxAdManager>();
}

void AdManager::Initialize(std::function<void(bool)> isWatchingAd)
{
    IsWatchingAd = std::move(isWatchingAd);
    // The flag is set before the supplier starts, so it is started once.
    if (!std::exchange(isStarted, true))
        Run(Supplier().Initialize());
}

void AdManager::ShowRewardedVideoAd(std::function<void()> successCallback, std::function<void(std::string)> failedCallback)
{
    Supplier().ShowRewardedVideoAd(std::move(successCallback), std::move(failedCallback));
}

SubAdManager& AdManager::SubAdManagerFromType(SubAdManagerType type) const
{
    // Max is the only type with a supplier.
    if (type != SubAdManagerType::Max)
        throw GameError(fmt::format("AdManager adContextToManagerMap | No manager found for {0} (mapped to {1})", EnumName(type),
            EnumName(subAdManagerType)));
    return *maxAdManager;
}
