#pragma once
#include "UI/Parts/Screen.h"

class UIRateUsRefs;

// Asks once whether the player would rate the game.
class UIRateUs : public Screen<UIRateUsRefs> {
public:
    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod) override { ClickedNo(); }
    void ClickedYes();
    void ClickedNo();
};
