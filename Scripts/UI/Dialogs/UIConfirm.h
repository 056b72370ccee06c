#pragma once
#include "UI/Dialogs/UIMessageBox.h"

class UIConfirmRefs;
struct UIConfirmContent;

// A message that the player acknowledges.
class UIConfirm : public UIMessageBox {
public:
    Ref<UIConfirmContent> Content() const;

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod method) override { ClickedOkay(); }
    void ClickedOkay();

private:
    Ref<UIConfirmRefs> Refs() const;
};
