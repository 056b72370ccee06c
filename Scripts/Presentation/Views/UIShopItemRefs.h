#pragma once
#include "Presentation/Views/BaseRefs.h"

// One store item cell of screen Shop.
class UIShopItemRefs : public BaseRefs {
public:
    Ref<UIZintButton> Button;
    Ref<UIZintButton> BuyButton;
    Ref<UIZintImage> ItemIcon;
    Ref<UIZintText> FlagText;
    Ref<UIZintImage> FlagBG;
    Ref<UIZintText> PriceText;
    Ref<UIZintImage> PriceIcon;
    Ref<UIZintText> ValueText;
    Ref<UIZintText> ValueStrikedText;
    Ref<UIZintImage> StrikeLine;
    Ref<UIZintImage> ValueIcon;
    Ref<UIZintImage> CheckIcon;
    Ref<UIZintImage> DimBG;
    Ref<UIZintImage> RarityFrame;
    Ref<UIZintText> DescriptionText;
    int Index = 0;
};
