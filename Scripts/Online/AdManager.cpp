#include "Online/AdManager.h"
#include "Phone/RewardedAds.h"

void AdManager::Initialize(std::function<void(bool)> watching)
{
    isWatchingAd = std::move(watching);
    const auto tell = [this](bool isWatching) { isWatchingAd(isWatching); };
    RewardedAds::Initialize([tell] {
        RewardedAds::SetEvents({
            .Displayed = [tell] { tell(true); },
            .DisplayFailed = [tell](std::string) { tell(false); },
            .RewardReceived = [tell] { tell(false); },
            .Hidden = [tell] { tell(false); }, // also when closed early: a mark that stays up would keep pauses from saving
        });
        RewardedAds::Load();
    });
}
