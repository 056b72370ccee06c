/*
 * Fills a message box that has a single button. The first tap or back key runs the content's
 * callback and then closes the box.
 */
#include "UI/Dialogs/UIConfirm.h"
#include "Data/Texts/Texts.h"
#include "Frame/Diagnostics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIConfirmRefs.h"

void UIConfirm::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    Refs()->OkayText->SetText(GameCode::TOKEN("g_okay"));
    if (const Ref<UIConfirmContent> content = Content(); GameCode::SanityNull(content, "Content")) {
        Refs()->TitleText->SetText(content->Title);
        Refs()->BodyText->SetText(content->Message);
    }
}

void UIConfirm::SetCallbacks()
{
    if (Content())
        Refs()->OkayButton->SetCallback([this] { ClickedOkay(); });
}

void UIConfirm::ClickedOkay()
{
    // A second tap, or one before the box is open, ends here, so the callback runs at most once
    // per showing.
    if (!TakeAnswer())
        return;
    if (const Ref<UIConfirmContent> content = Content(); content && content->OkayCallback)
        Guarded(content->OkayCallback);
    Close();
}
