#pragma once
#include "UI/Parts/Screen.h"

class UIPopupGamePromoRefs;
struct UIGamePromoContent;

// Asks the player to follow a page of the studio's, and pays once for each.
class UIGamePromo : public Screen<UIPopupGamePromoRefs, UIGamePromoContent> {
public:
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void ClickedFollowButton();
    void ClickedNoThanks();
};
