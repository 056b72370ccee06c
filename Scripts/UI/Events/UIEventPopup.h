#pragma once
#include "UI/Parts/Screen.h"

// A popup of the special event. The balances stay below it.
class UIEventPopup : public UIElement {
public:
    void SetState(eUIElementState newState) override;
};
