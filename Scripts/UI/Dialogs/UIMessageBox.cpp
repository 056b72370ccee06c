#include "UI/Dialogs/UIMessageBox.h"
#include "Frame/Globals.h"
#include "Presentation/Screens/GameUI.h"

bool UIMessageBox::KeepForLater(const Ref<Object>& content)
{
    if (isAnswered)
        next = content;
    return isAnswered;
}

bool UIMessageBox::TakeAnswer()
{
    return IsOpened() && !std::exchange(isAnswered, true);
}

void UIMessageBox::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState != eUIElementState::Closed)
        return;
    isAnswered = false;
    if (const Ref<Object> content = std::exchange(next, nullptr))
        GameCode::UI->ShowElement(Type(), false, content);
}
