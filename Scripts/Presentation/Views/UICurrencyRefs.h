#pragma once
#include "Presentation/Views/BaseRefs.h"

// The currency bar of the UI root.
class UICurrencyRefs : public BaseRefs {
public:
    Ref<UIZintText> GoldValue;
    Ref<UIZintImage> GoldIcon;
    Ref<UIZintText> GemsValue;
    Ref<UIZintImage> GemsIcon;
    Ref<UIZintText> MasteryValue;
    Ref<UIZintImage> MasteryIcon;
    Ref<UIZintButton> Button;
    Ref<CanvasGroup> CG;
    Ref<RectTransform> RT;
};
