#pragma once
#include "Presentation/Views/BaseRefs.h"

// One token bundle cell of screen EventWindow.
class UITokenRefs : public BaseRefs {
public:
    Ref<UIZintButton> BuyButton;
    Ref<UIZintText> BuyText;
    Ref<UIZintImage> ItemIcon;
    Ref<UIZintText> FlagText;
    Ref<UIZintImage> FlagBG;
    Ref<UIZintImage> PriceIcon;
    Ref<UIZintText> ValueText;
    Ref<UIZintText> ValueStrikedText;
    Ref<UIZintImage> StrikeLine;
    Ref<UIZintImage> ValueIcon;
};
