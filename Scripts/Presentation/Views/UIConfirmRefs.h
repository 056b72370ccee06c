#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIConfirmRefs : public BaseRefs {
public:
    Ref<UIZintButton> OkayButton;
    Ref<UIZintText> TitleText;
    Ref<UIZintText> BodyText;
    Ref<UIZintText> OkayText;
};
