#pragma once
#include "UI/Parts/Screen.h"

class UIPopupGamePromoRefs;
struct UIGamePromoContent;

// Asks the player to follow one of the studio's pages, and gives him gems once for each page.
class UIGamePromo : public Screen<UIPopupGamePromoRefs, UIGamePromoContent> {
public:
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void ClickedFollowButton();
    void ClickedNoThanks();
};
