#pragma once
#include "Presentation/Screens/UIElement.h"

class UIAdOfferRefs;
enum class eAdLocations : int;
struct ChestInst;

// A chest for watching an ad.
class UIAdOffer : public UIElement {
public:
    Ref<ChestInst> Chest;
    bool ShowImmediate = false;
    eAdLocations sourceLocation{};

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void ClickedWatchAd();
    void OnWatchedAd(bool success);

private:
    Ref<UIAdOfferRefs> Refs() const;
    void SetReward(int rewardIndex, int slot);
};
