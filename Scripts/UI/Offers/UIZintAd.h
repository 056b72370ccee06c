#pragma once
#include "UI/Parts/Screen.h"

class UIZintAdRefs;

// Advertises another game of the studio's, and pays gems for a look at its page.
class UIZintAd : public Screen<UIZintAdRefs> {
public:
    bool ShouldGiveReward = false;

    void OnEscape(eEscapeMethod) override { } // each showing is counted by one of its buttons
    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void ClickedClose();
    void ClickedGoStore();
};
