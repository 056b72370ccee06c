#pragma once
#include "Presentation/Views/UIStoreCellRefs.h"

// One store item cell of screen Shop.
class UIShopItemRefs : public UIStoreCellRefs {
public:
    Ref<UIZintButton> Button;
    Ref<UIZintText> PriceText;
    Ref<UIZintImage> CheckIcon;
    Ref<UIZintImage> DimBG;
    Ref<UIZintImage> RarityFrame;
    Ref<UIZintText> DescriptionText;
    int Index = 0;
};
