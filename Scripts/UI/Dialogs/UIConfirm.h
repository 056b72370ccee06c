/*
 * Declares the message box with a single button, where the back key counts as a tap on that
 * button.
 */
#pragma once
#include "UI/Dialogs/UIMessageBox.h"
#include "UI/Parts/Screen.h"

class UIConfirmRefs;
struct UIConfirmContent;

// A message that the player acknowledges.
class UIConfirm : public Screen<UIConfirmRefs, UIConfirmContent, UIMessageBox> {
public:
    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod) override { ClickedOkay(); }
    void ClickedOkay();
};
