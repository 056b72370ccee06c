#pragma once
#include "UI/Parts/Screen.h"

class UIIntroRefs;
struct UIIntroContent;

// A comic strip that begins the story. Or, for a tutorial: parts of the screen that are to be tapped, one after another.
class UIIntro : public Screen<UIIntroRefs, UIIntroContent> {
public:
    static constexpr float PANEL_INTERVAL = 1.75f;
    static constexpr float PANEL_FINAL_WAIT = 1;

    enum class Step : int { Finished, ShowNext, Wait, FinalWait };

    Step IntroState = Step::Finished;
    int IntroIndex = 0; // the next panel, or the place in WantedTapRegions
    float IntroTimer = 0;
    float DurationMul = 1; // of the next panel: half after a tap

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void Tick(float dt) override;
    float BeginClose() override;
    void ClickedContinue();
    void ClickedRegion(int clickedRegionIndex);

private:
    bool TellsStory() const;
    void TickStory(float dt);
    void ShowPanel(int index);
    void SlideOut(int index, float duration);
    int WantedRegion() const;
    void MarkRegion();
};
