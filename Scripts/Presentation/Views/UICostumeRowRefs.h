#pragma once
#include "Presentation/Views/BaseRefs.h"

class UICostumeSlotRefs;

// One costume row of screen PlayerBag1, with the row's state.
class UICostumeRowRefs : public BaseRefs {
public:
    Ref<UIZintImage> BG;
    Ref<UIZintText> CostumeName;
    List<Ref<UICostumeSlotRefs>> Slots;
    Ref<UIZintButton> ArrowLeftButton;
    Ref<UIZintButton> ArrowRightButton;
    Ref<UIZintImage> ArrowRightNotif;
    Ref<UIZintButton> EquipButton;
    Ref<UIZintText> EquipButtonText;
    Ref<UIZintImage> TypeIcon;
    Ref<CanvasGroup> InfoPopup;
    List<Ref<UIZintText>> InfoValues;
    Ref<UIZintButton> InfoButton;
    Ref<UIZintButton> InfoPopupButton;
    List<int> CostumeIds;
    int ArrowOffset = 0;
    int Selection = 0;
    float SlotOriginalY = 0;
    bool IsExpanded = false;

    int SlotCount() const { return Slots.Count(); }
};
