#pragma once
#include "UI/Dialogs/UIMessageBox.h"

class UIQuestionRefs;
struct UIQuestionContent;

// Yes or no.
class UIQuestion : public UIMessageBox {
public:
    Ref<UIQuestionContent> Content() const;

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod method) override { ClickedNo(); }
    void ClickedYes();
    void ClickedNo();

private:
    Ref<UIQuestionRefs> Refs() const;
    void Answer(std::function<void()> UIQuestionContent::*callback);
};
