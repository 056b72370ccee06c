#pragma once
#include "Presentation/Screens/UIElement.h"

class UILevelCompleteRefs;

// The end of a level. The session fills it while the fighter cheers, and waits for the wish to go on.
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
