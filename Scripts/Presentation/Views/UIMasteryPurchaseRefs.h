#pragma once
#include "Presentation/Views/BaseRefs.h"

// One upgrade row of the mastery tab of screen Shop.
class UIMasteryPurchaseRefs : public BaseRefs {
public:
    Ref<UIZintImage> AttribIcon;
    Ref<UIZintText> AttribValue;
    Ref<UIZintButton> BuyButton;
    Ref<UIZintText> BuyValue;
    Ref<UIZintImage> BuyIcon;
    Ref<UIZintText> CurrentValue;
    Ref<UIZintText> CurrentCount;
    Ref<UIZintText> MaxedText;
};
