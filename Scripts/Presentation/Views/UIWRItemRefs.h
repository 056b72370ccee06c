#pragma once
#include "Presentation/Views/UIClaimCellRefs.h"

// One wave-reward row of screen Shop.
class UIWRItemRefs : public UIClaimCellRefs {
public:
    Ref<RectTransform> RT;
    Ref<UIZintImage> Notch;
    Ref<UIZintText> WaveNum;
    float OriginalLocalX = 0;
};
