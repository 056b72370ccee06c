/*
 * Gathers the price, value and flag widgets shared by selling cells; UIShopItemRefs and
 * UITokenRefs derive from it, so a change here reaches both.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

// What all cells that sell something have.
class UIStoreCellRefs : public BaseRefs {
public:
    Ref<UIZintButton> BuyButton;
    Ref<UIZintImage> ItemIcon;
    Ref<UIZintText> FlagText;
    Ref<UIZintImage> FlagBG;
    Ref<UIZintImage> PriceIcon;
    Ref<UIZintText> ValueText;
    Ref<UIZintText> ValueStrikedText;
    Ref<UIZintImage> StrikeLine;
    Ref<UIZintImage> ValueIcon;
};
