#pragma once
#include "UI/Parts/RewardLook.h"
#include "UI/Parts/Screen.h"

class UIEventSummaryRefs;
struct SavedSpecialEvent;
struct UIEventSummaryContent;

// Shown at the end of an event to a player who took part: what he has won, and what his tokens are worth.
class UIEventSummary : public Screen<UIEventSummaryRefs, UIEventSummaryContent> {
public:
    std::vector<RewardLook> RewardsList; // those that the player owns come first
    int RewardListOffset = 0;
    Ref<SavedSpecialEvent> Event;

    void OnEscape(eEscapeMethod) override { ClickedLeave(); }
    const std::string& TemplateName() const override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void ClickedArrowLeft() { UpdateRewardDisplay(-1); }
    void ClickedArrowRight() { UpdateRewardDisplay(1); }
    void UpdateRewardDisplay(int offsetUpdate);
    void ClickedLeave();
};
