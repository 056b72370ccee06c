#pragma once
#include "Presentation/Views/BaseRefs.h"

// One wave-reward row of screen Shop.
class UIWRItemRefs : public BaseRefs {
public:
    Ref<RectTransform> RT;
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
    Ref<UIZintImage> Notch;
    Ref<UIZintText> WaveNum;
    float OriginalLocalX = 0;
};
