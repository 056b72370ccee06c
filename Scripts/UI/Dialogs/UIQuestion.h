#pragma once
#include "UI/Dialogs/UIMessageBox.h"
#include "UI/Parts/Screen.h"

class UIQuestionRefs;
struct UIQuestionContent;

// A question that the player answers with yes or no.
class UIQuestion : public Screen<UIQuestionRefs, UIQuestionContent, UIMessageBox> {
public:
    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod) override { ClickedNo(); }
    void ClickedYes();
    void ClickedNo();

private:
    void Answer(std::function<void()> UIQuestionContent::*callback);
};
