/*
 * Holds the texts and the two answer buttons of the rating request.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIRateUsRefs : public BaseRefs {
public:
    Ref<UIZintText> TitleText;
    Ref<UIZintText> BodyText;
    Ref<UIZintText> YesText;
    Ref<UIZintText> NoText;
    Ref<UIZintButton> YesButton;
    Ref<UIZintButton> NoButton;
};
