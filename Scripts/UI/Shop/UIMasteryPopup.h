#pragma once
#include "UI/Shop/UIShop.h"

class UIMasteryPopupRefs;
struct UIMasteryPopupContent;

// Shown before a mastery: what it would pay, and where the run would begin again.
class UIMasteryPopup : public Screen<UIMasteryPopupRefs, UIMasteryPopupContent> {
public:
    UIShop::RewardPlaces RewardsOriginalX{};

    void OnLoaded() override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void ClickedMastery();

private:
    void ShowReckoning(int wavesCleared);
};
