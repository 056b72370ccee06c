/*
 * Holds the title, body and two answer buttons of a yes-or-no question, with separate caption
 * texts.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIQuestionRefs : public BaseRefs {
public:
    Ref<UIZintButton> YesButton;
    Ref<UIZintButton> NoButton;
    Ref<UIZintText> TitleText;
    Ref<UIZintText> BodyText;
    Ref<UIZintText> YesText;
    Ref<UIZintText> NoText;
};
