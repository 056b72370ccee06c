#pragma once
#include "Presentation/Views/BaseRefs.h"

// What all cells with a free reward have.
class UIClaimCellRefs : public BaseRefs {
public:
    Ref<UIZintImage> CollectNotif_EX;
    Ref<UIZintButton> CollectButton;
    Ref<UIZintText> CollectText;
    Ref<UIZintImage> ItemIcon;
    Ref<UIZintText> CenterAlignedValue;
    Ref<UIZintText> RightAlignedValue;
    Ref<UIZintImage> ValueIcon;
    Ref<UIZintImage> DimBG;
    Ref<UIZintImage> CheckIcon;
    Ref<UIZintImage> Flash;
};
