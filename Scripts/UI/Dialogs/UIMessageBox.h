#pragma once
#include "Presentation/Screens/UIElement.h"

// A box with a message and its answers.
class UIMessageBox : public UIElement {
public:
    // True: the box is in use. The message waits, and is shown when those before it have been answered.
    bool KeepForLater(const Ref<Object>& content);
    void SetState(eUIElementState newState) override;

protected:
    bool TakeAnswer(); // false: not yet, or already given

private:
    bool isAnswered = false;
    List<Ref<Object>> waiting;
};
