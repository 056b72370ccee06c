#pragma once
#include "UI/Parts/RewardLook.h"
#include "UI/Parts/Screen.h"

class UIEventSummaryRefs;
struct SavedSpecialEvent;
struct UIEventSummaryContent;

// The end of an event for one who took part: what he has won of it, and what his tokens come to.
class UIEventSummary : public Screen<UIEventSummaryRefs, UIEventSummaryContent> {
public:
    std::vector<RewardLook> RewardsList; // the owned ones first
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
