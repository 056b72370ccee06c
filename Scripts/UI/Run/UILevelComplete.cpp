/*
 * Turns a press of the button, an escape or the end of the auto-tap countdown into
 * HasClickedNextStage, and leaves the closing to whoever reads that flag.
 */
#include "UI/Run/UILevelComplete.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UILevelCompleteRefs.h"

void UILevelComplete::OnLoaded()
{
    Refs = Cast<UILevelCompleteRefs>(RefsValue);
    UIElement::OnLoaded();
}

void UILevelComplete::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    for (const Ref<UIZintText>& name : Refs->StatNames)
        name->Owner().SetActive(false);
    Refs->StageCompleteText->Owner().SetActive(false);
    Refs->ContinueText->Owner().SetActive(false);
    AutoTapTicker = GameParams::AutoTapTime_StageClear;
    HasClickedNextStage = false;
}

void UILevelComplete::SetCallbacks()
{
    Refs->NextStageButton->SetCallback([this] { ClickedNextStage(); });
}

void UILevelComplete::Tick(float dt)
{
    UIElement::Tick(dt);
    // SetContent hides this text, so the countdown stands still until the text is switched on
    // again.
    if (IsOpened() && Refs->ContinueText->Owner().IsActive())
        GameCode::UI->TickTapToContinue(dt, AutoTapTicker, Refs->ContinueText, [this] { ClickedNextStage(); });
}
