#pragma once
#include "UI/Parts/Screen.h"

class UIZintAdRefs;

// Advertises another game of the studio's, and pays gems for a look at its page.
class UIZintAd : public Screen<UIZintAdRefs> {
public:
    bool ShouldGiveReward = false;

    void OnEscape(eEscapeMethod) override { } // the player must press one of the buttons: they count the showings
    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void ClickedClose();
    void ClickedGoStore();
};
