/*
 * Lets one box serve several messages in turn: those that arrive while it is in use wait, and each
 * closing shows the oldest.
 */
#include "UI/Dialogs/UIMessageBox.h"
#include "Frame/Globals.h"
#include "Presentation/Screens/GameUI.h"

bool UIMessageBox::KeepForLater(const Ref<Object>& content)
{
    if (!IsClosed())
        waiting.push_back(content);
    return !IsClosed();
}

bool UIMessageBox::TakeAnswer()
{
    // The exchange runs only if the box is open, so an early tap does not use up the answer.
    return IsOpened() && !std::exchange(isAnswered, true);
}

void UIMessageBox::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState != eUIElementState::Closed)
        return;
    isAnswered = false;
    if (waiting.empty())
        return;
    const Ref<Object> content = waiting.front();
    waiting.RemoveAt(0);
    GameCode::UI->ShowElement(Type(), content);
}
