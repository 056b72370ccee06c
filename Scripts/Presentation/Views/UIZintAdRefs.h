/*
 * Holds the two sides, prompt texts and buttons of the in-house ad, with a rectangle for placing
 * the whole.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

// The screen ZintAd (in-house ad).
class UIZintAdRefs : public BaseRefs {
public:
    Ref<RectTransform> RT;
    Ref<UIZintButton> CloseButton;
    Ref<UIZintImage> RightSide;
    Ref<UIZintImage> LeftSide;
    Ref<UIZintButton> ToShopButton;
    Ref<UIZintText> LeftPromptText1;
    Ref<UIZintText> LeftPromptText2;
    Ref<UIZintText> DownloadText;
    Ref<UIZintText> RewardText;
};
