#pragma once
#include "Presentation/Animation/ZintAnimator.h"
#include "UI/Parts/Screen.h"

class UIDialogRefs;
struct UIDialogContent;

// A character talks to the player: the text types itself, one message after another.
class UIDialog : public Screen<UIDialogRefs, UIDialogContent> {
public:
    static constexpr int CharactersPerSecond = 64;

    int MessageIndex = 0;
    int LetterIndex = 0; // in bytes
    float WriteTimer = 0;
    bool IsWriting = false;
    bool SkippedDuringWriting = false; // the player has cut a message short: the next ones appear whole
    float ClickLastTime = 0;
    ZintAnimator DialogAnim; // the portrait
    int LastSpeaker = 0;

    void OnLoaded() override;
    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod) override { Continue(); }
    void Tick(float dt) override;
    void ClickedWindow() { Continue(); }
    void ClickedOkay() { Continue(); }
    void ClickedChar() { Continue(); }
    void Continue();

private:
    bool IsOnLastMessage() const;
    void StartWriting();
    void ClearText();
    void TypeLetter();
    void EscapeNewLine() { SkipTag("<br>"); }
    void EscapeBold() { SkipTag("<b>"); }
    void SkipTag(std::string_view tag); // if this tag comes next, types all of it at once
    void FinishWriting();
    void StartTalking();
    void Speak() const;
    void SetArrow(bool isShown);
};
