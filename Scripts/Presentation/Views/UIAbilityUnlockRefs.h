#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIAbilityUnlockRefs : public BaseRefs {
public:
    Ref<UIZintButton> ContinueButton;
    Ref<UIZintText> TitleText;
    Ref<UIZintText> TapText;
    Ref<UIZintText> AbilityName;
    Ref<UIZintImage> AbilityIcon;
    Ref<UIZintImage> AbilityBG;
    Ref<UIZintImage> AbilityShine;
};
