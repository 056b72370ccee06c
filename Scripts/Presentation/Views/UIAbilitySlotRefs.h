#pragma once
#include "Presentation/Views/BaseRefs.h"

// One ability slot of a UIAbilityRowRefs row.
class UIAbilitySlotRefs : public BaseRefs {
public:
    Ref<UIZintButton> Button;
    Ref<UIZintImage> BG;
    Ref<UIZintImage> Icon;
    Ref<UIZintImage> Belt;
    Ref<UIZintImage> Lock;
    Ref<UIZintText> Level;
};
