#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIQuestionRefs;

// The panel in front of all screens while the engine's loop holds the game: an ad, or the question whether to buy something.
class Interlude : public BaseRefs {
public:
    Ref<RectTransform> AdPopup;
    Ref<UIZintText> AdTitle;
    Ref<UIZintText> AdMessage;
    Ref<UIZintText> AdSeconds;
    Ref<UIZintImage> AdProgress;
    Ref<UIZintButton> AdCloseButton;
    Ref<UIZintText> AdCloseText;
    Ref<RectTransform> TillPopup;
    Ref<UIQuestionRefs> TillBox;

protected:
    void LateTick() override;

private:
    void TickAd();
    void TickTill();
    void ComeUp() const;
    void BeginSound();
    void EndSound();

    bool hasPausedMusic = false;
};
