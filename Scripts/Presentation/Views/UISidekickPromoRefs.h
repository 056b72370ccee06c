/*
 * Holds the texts, button and shine image of the sidekick promotion.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UISidekickPromoRefs : public BaseRefs {
public:
    Ref<UIZintText> TitleText;
    Ref<UIZintText> SubText;
    Ref<UIZintText> PromoText;
    Ref<UIZintText> GoText;
    Ref<UIZintButton> GoButton;
    Ref<UIZintImage> Shine;
};
