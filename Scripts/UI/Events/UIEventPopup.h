#pragma once
#include "Frame/Globals.h"
#include "Presentation/Screens/GameUI.h"
#include "UI/Parts/Screen.h"

// A popup of the special event. The balances stay below it.
template <class RefsType, class ContentType = Object> class UIEventPopup : public Screen<RefsType, ContentType> {
public:
    void SetState(eUIElementState newState) override
    {
        UIElement::SetState(newState);
        if (newState == eUIElementState::Opening || newState == eUIElementState::Opened)
            GameCode::UI->SetCurrencyOverlay(false);
    }
};
