#pragma once
#include "Presentation/Views/BaseRefs.h"

// One HUD action slot (offer or ad-chest button) with its queue of action items.
class UIActionSlotRefs : public BaseRefs {
public:
    Ref<CanvasGroup> Group;
    Ref<UIZintButton> Button;
    Ref<UIZintImage> BG;
    Ref<UIZintImage> Icon;
    MAY_BE_UNBOUND Ref<UIZintText> Quantity;
    MAY_BE_UNBOUND Ref<ZintAnimScript> BGAnimator;
    List<int> Items;
};
