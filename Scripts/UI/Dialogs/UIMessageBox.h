#pragma once
#include "Presentation/Screens/UIElement.h"

// A box with a message and its answers.
class UIMessageBox : public UIElement {
public:
    // Returns whether the box is in use. If so, it shows this message after the earlier ones have been answered.
    bool KeepForLater(const Ref<Object>& content);
    void SetState(eUIElementState newState) override;

protected:
    bool TakeAnswer(); // returns false if the box is not open yet, or was answered already

private:
    bool isAnswered = false;
    List<Ref<Object>> waiting;
};
