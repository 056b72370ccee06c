/*
 * Holds the texts, button and images that present a special item when it is unlocked.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UISpecialUnlockRefs : public BaseRefs {
public:
    Ref<UIZintButton> ContinueButton;
    Ref<UIZintText> TitleText;
    Ref<UIZintText> TapText;
    Ref<UIZintText> SpecialName;
    Ref<UIZintImage> SpecialIcon;
    Ref<UIZintImage> SpecialBG;
    Ref<UIZintImage> SpecialShine;
};
