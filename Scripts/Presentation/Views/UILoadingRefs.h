#pragma once
#include "Presentation/Views/BaseRefs.h"

// The screen Loading.
class UILoadingRefs : public BaseRefs {
public:
    Ref<UIZintImage> LoadingImage;
    Ref<UIZintText> LoadingText;
    Ref<UIZintText> BuildNumberText;
};
