/*
 * Shows a question with two buttons. Both of them and the back key, which counts as no, lead to
 * Answer, which accepts one answer per showing.
 */
#include "UI/Dialogs/UIQuestion.h"
#include "Data/Texts/Texts.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIQuestionRefs.h"

void UIQuestion::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    Refs()->YesText->SetText(GameCode::TOKEN("g_yes"));
    Refs()->NoText->SetText(GameCode::TOKEN("g_no"));
    if (const Ref<UIQuestionContent> content = Content()) {
        Refs()->TitleText->SetText(content->Title);
        Refs()->BodyText->SetText(content->Message);
    }
}

void UIQuestion::SetCallbacks()
{
    if (!Content())
        return;
    Refs()->YesButton->SetCallback([this] { ClickedYes(); });
    Refs()->NoButton->SetCallback([this] { ClickedNo(); });
}

void UIQuestion::ClickedYes()
{
    // The pointer to member picks the callback, so that both answers share the same guard and the
    // same order of steps.
    Answer(&UIQuestionContent::YesCallback);
}

void UIQuestion::ClickedNo()
{
    Answer(&UIQuestionContent::NoCallback);
}

// Closes the box first, then runs the callback, so that a screen that the callback opens lies on top.
void UIQuestion::Answer(std::function<void()> UIQuestionContent::*callback)
{
    if (!TakeAnswer())
        return;
    Close();
    // An unset callback converts to false, and such an answer only closes the box.
    if (const Ref<UIQuestionContent> content = Content(); content && (*content).*callback)
        ((*content).*callback)();
}
