#pragma once
#include "UI/Parts/Screen.h"

class UISidekickPromoRefs;

// Tells of the pets, and leads to them.
class UISidekickPromo : public Screen<UISidekickPromoRefs> {
public:
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void ClickedGo();
};
