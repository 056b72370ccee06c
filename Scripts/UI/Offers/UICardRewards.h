#pragma once
#include "UI/Parts/Screen.h"

class UICardRefs;
class UICardRewardRefs;
struct UICardReward;
struct UICardRewardContent;

// Opens a pack of pet cards and turns them over, one by one. The player has the pets already.
class UICardRewards : public Screen<UICardRewardRefs, UICardRewardContent> {
public:
    bool IsDone = false; // every card lies face up
    bool CanTapFlip = false;
    bool HasTappedSplash = false;

    void OnEscape(eEscapeMethod) override { ClickedContinue(); }
    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void Tick(float dt) override;
    void ClickedSplash() { HasTappedSplash = true; }
    void ClickedCard(int index);
    void ClickedContinue();
    bool AreAllFlipped() const;

private:
    int CardCount() const;
    Routine EnterCR();
    Routine DealCR();
    bool Flip(int index); // returns false if the card has been turned before
    Routine FlipCardCR(Ref<UICardRefs> view, Ref<UICardReward> card);

    List<RoutineHandle> routines; // those of the current showing
};
