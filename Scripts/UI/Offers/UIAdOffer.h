#pragma once
#include "UI/Parts/Screen.h"

class UIAdOfferRefs;
enum class eAdLocations : int;
struct ChestInst;

// Offers a chest for watching an ad.
class UIAdOffer : public Screen<UIAdOfferRefs> {
public:
    Ref<ChestInst> Chest;
    bool ShowImmediate = false;
    eAdLocations sourceLocation{};

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void Close() override; // the player turns the offer down
    void ClickedWatchAd();
    void OnWatchedAd(bool success);
    void SetReward(int rewardIndex, int childIndex);

private:
    void LogWelcomeBack(std::string_view outcome) const;

    bool hasAskedForAd = false;
};
