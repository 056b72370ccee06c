#pragma once
#include "Presentation/Screens/UIElement.h"

class UIZintButton;
class UIZintImage;
class UIZintText;
struct BaseDef;

// Announces something new that the fighter can do. Goes on by itself after a while.
class UIUnlockPopup : public UIElement {
public:
    float TapWaitTime = 0; // until taps count
    float AutoTapTicker = 0;

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod) override { ClickedContinue(); }
    void Tick(float dt) override;
    void ClickedContinue();

protected:
    // The derived view's parts
    struct Parts {
        Ref<UIZintButton> ContinueButton;
        Ref<UIZintText> TitleText;
        Ref<UIZintText> TapText;
        Ref<UIZintText> Name;
        Ref<UIZintImage> Icon;
        Ref<UIZintImage> Shine;
    };
    virtual Parts GetParts() const = 0;
    virtual Ref<BaseDef> GetItem() const = 0; // what is new
    virtual const char* GetTitle() const = 0;
    virtual void OnContinue() { }

private:
    void ShowItem(BaseDef& item);
    Routine CloseSoonCR();

    RoutineHandle closing;
};
