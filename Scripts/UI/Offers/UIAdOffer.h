#pragma once
#include "UI/Parts/Screen.h"

class UIAdOfferRefs;
enum class eAdLocations : int;
struct ChestInst;

// A chest for watching an ad.
class UIAdOffer : public Screen<UIAdOfferRefs> {
public:
    Ref<ChestInst> Chest;
    bool ShowImmediate = false;
    eAdLocations sourceLocation{};

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void ClickedWatchAd();
    void OnWatchedAd(bool success);

private:
    void SetReward(int rewardIndex, int slot);
};
