#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIQuestionRefs;

// What stands in front of all screens while the loop holds the game: the panel of an ad, or the till's question.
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
    void BeginSound();
    void EndSound();

    bool hasPausedMusic = false;
    double tillShownAt = 0;
};
