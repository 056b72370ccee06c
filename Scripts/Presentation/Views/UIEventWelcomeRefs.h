#pragma once
#include "Presentation/Views/BaseRefs.h"

// The screen EventWelcome (its pages).
class UIEventWelcomeRefs : public BaseRefs {
public:
    Ref<UIZintButton> NextButton;
    Ref<UIZintText> NextText;
    Ref<UIZintButton> ToEventButton;
    Ref<UIZintText> TokenAmountText;
    Ref<UIZintText> ToEventCollectText;
    Ref<UIZintText> EventTitleText;
    Ref<UIZintText> EnterEventText;
    Ref<UIZintText> BodyText;
    Ref<UIZintImage> EventBanner;
    Ref<UIZintImage> EventFlair;
};
