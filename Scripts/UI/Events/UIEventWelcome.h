#pragma once
#include "UI/Parts/Screen.h"

class UIEventWelcomeRefs;

// Introduces an event in four pages. The player can only leave it into the event.
class UIEventWelcome : public Screen<UIEventWelcomeRefs> {
public:
    int ScreenCounter = 0; // pages turned

    void OnEscape(eEscapeMethod method) override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void Tick(float dt) override;
    void ClickedNext();
    void ClickedToEvent();

private:
    void ShowPage() const;
};
