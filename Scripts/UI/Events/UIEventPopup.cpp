/*
 * Turns the currency overlay off when the popup starts to open, and again when it is open.
 */
#include "UI/Events/UIEventPopup.h"
#include "Frame/Globals.h"
#include "Presentation/Screens/GameUI.h"

void UIEventPopup::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Opening || newState == eUIElementState::Opened)
        GameCode::UI->SetCurrencyOverlay(false);
}
