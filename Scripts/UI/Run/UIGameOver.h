#pragma once
#include "UI/Parts/Screen.h"

class UIGameOverRefs;
class UIZintButton;
class UIZintImage;
struct UIGameOverContent;

// Shown when the fighter is knocked out. The screen only notes what the player chooses; the session waits for that, and closes
// the screen.
class UIGameOver : public Screen<UIGameOverRefs, UIGameOverContent> {
public:
    bool HasClickedPlayAgain = false;
    bool HasClickedRevive = false;
    bool FailedFrenzyThreeTimes = false;
    float AutoTapTimer = 0;

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod method) override;
    void Tick(float dt) override;

    static std::string GetRandomTip();
    void ClickedPlayAgain() { HasClickedPlayAgain = true; }
    void ClickedRevive();
    void ClickedAd();
    void OnWatchedAd(bool success);
    void UpdateRevivePrice();

private:
    void EnableButtons(bool value);
    bool PaysWithScroll() const;
    bool PayRevive();
    void ShowReviveCost();
    void ShowRevive();
    static void StampLetter(const Ref<UIZintImage>& letter, eTime time);
    static void PopUp(const Ref<Transform>& part);
    static void PopAway(const Ref<UIZintButton>& button);
    Routine KOLettersCR();

    float secondsOnTop = 0; // with lit buttons
};
