/*
 * Gives typed access to the texts, icon and two buttons of a gem offer, without logic of its own.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIGemOfferRefs : public BaseRefs {
public:
    Ref<UIZintText> TitleText;
    Ref<UIZintText> OfferText;
    Ref<UIZintText> OfferAmount;
    Ref<UIZintText> PriceText;
    Ref<UIZintImage> OfferIcon;
    Ref<UIZintButton> BuyButton;
    Ref<UIZintButton> CloseButton;
};
