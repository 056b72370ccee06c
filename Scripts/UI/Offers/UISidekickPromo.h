#pragma once
#include "UI/Parts/Screen.h"

class UISidekickPromoRefs;

// Advertises the pets, and leads to their tab in the shop.
class UISidekickPromo : public Screen<UISidekickPromoRefs> {
public:
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void ClickedGo();
};
