#pragma once
#include "UI/Parts/Screen.h"

class UIGemOfferRefs;
enum class eRewardSource : int;
struct StoreItemDef;
struct UIGemOfferContent;

// Sells the gems or the tokens that the player has just lacked for something.
class UIGemOffer : public Screen<UIGemOfferRefs, UIGemOfferContent> {
public:
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void ClickedBuyButton();
    void RewardItemAndClose(const Ref<StoreItemDef>& item, eRewardSource source);
};
