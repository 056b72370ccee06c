#pragma once
#include "Presentation/Views/BaseRefs.h"

// An enemy's health bar.
class UICmpBarRefs : public BaseRefs {
public:
    Ref<CanvasGroup> BarGroup;
    Ref<UIZintText> BarText;
    Ref<UIZintImage> BarBG;
    Ref<UIZintImage> BarFill;
};
