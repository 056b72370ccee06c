/*
 * Holds the image and the two texts of the loading display.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UILoadingRefs : public BaseRefs {
public:
    Ref<UIZintImage> LoadingImage;
    Ref<UIZintText> LoadingText;
    Ref<UIZintText> BuildNumberText;
};
