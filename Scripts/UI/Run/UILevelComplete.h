#pragma once
#include "Presentation/Screens/UIElement.h"

class UILevelCompleteRefs;

// Shown at the end of a level. The session fills the screen while the fighter cheers, and waits until the player wants to go on.
class UILevelComplete : public UIElement {
public:
    bool HasClickedNextStage = false;
    float AutoTapTicker = 0;
    Ref<UILevelCompleteRefs> Refs;

    void OnLoaded() override;
    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod) override { ClickedNextStage(); }
    void Tick(float dt) override;
    void ClickedNextStage() { HasClickedNextStage = true; }
};
