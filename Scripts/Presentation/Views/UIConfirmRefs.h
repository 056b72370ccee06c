#pragma once
#include "Presentation/Views/BaseRefs.h"

// The screen Confirm.
class UIConfirmRefs : public BaseRefs {
public:
    Ref<UIZintButton> OkayButton;
    Ref<UIZintText> TitleText;
    Ref<UIZintText> BodyText;
    Ref<UIZintText> OkayText;
};
