/*
 * Holds the widgets of an ability slot together with the id of the ability it stands for.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

// One HUD ability slot.
class UIHudAbilityRefs : public BaseRefs {
public:
    Ref<UIZintText> CooldownTimer;
    Ref<UIZintImage> CooldownFill;
    Ref<UIZintImage> Icon;
    Ref<UIZintImage> Icon_BW;
    Ref<UIZintImage> Highlight;
    Ref<UIZintButton> UseButton;
    // Starts at 0, the same id that RepairAbilities stores in a saved slot it empties.
    int AbilityId = 0;
};
