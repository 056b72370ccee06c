#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIAbilitySlotRefs;

// One ability tier row of screen PlayerMenu.
class UIAbilityRowRefs : public BaseRefs {
public:
    Ref<UIZintImage> AbilityBG;
    Ref<UIZintText> AbilityName;
    Ref<UIZintText> AbilityDesc;
    List<Ref<UIAbilitySlotRefs>> AbilitySlots;
    Ref<UIZintButton> ArrowLeftButton;
    Ref<UIZintButton> ArrowRightButton;
    Ref<UIZintImage> ArrowRightNotif;
    List<int> AbilityIds;
    float RowLocalY = 0;

    int SlotCount() const { return AbilitySlots.Count(); }
};
