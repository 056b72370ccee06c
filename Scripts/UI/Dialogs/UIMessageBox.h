#pragma once
#include "Presentation/Screens/UIElement.h"

// A box with a message and its answers.
class UIMessageBox : public UIElement {
public:
    // True: an answer has just been given here. What that brings up is shown as soon as the box has closed.
    bool KeepForLater(const Ref<Object>& content);
    void SetState(eUIElementState newState) override;

protected:
    bool TakeAnswer(); // false: not yet, or already given

private:
    bool isAnswered = false;
    Ref<Object> next;
};
