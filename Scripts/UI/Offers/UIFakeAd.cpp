#include "UI/Offers/UIFakeAd.h"
#include "Frame/GameEngine.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIFakeAdRefs.h"

void UIFakeAd::SetCallbacks()
{
    SetCloseButton(Refs()->CloseButton, eAudio::UIClose);
}

void UIFakeAd::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Opening || newState == eUIElementState::Closed)
        GameEngine::Instance->SetInterruptedByExternalApp(newState == eUIElementState::Opening);
}
