#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIDialogRefs : public BaseRefs {
public:
    Ref<UIZintText> BodyText;
    Ref<UIZintText> TitleText;
    Ref<UIZintText> OkayText;
    Ref<UIZintImage> CharIcon;
    Ref<UIZintImage> ArrowIcon;
    Ref<UIZintImage> Background;
    Ref<UIZintButton> OkayButton;
    Ref<UIZintButton> BodyButton;
    Ref<UIZintButton> CharButton;
    Ref<UIZintButton> WindowButton;
};
