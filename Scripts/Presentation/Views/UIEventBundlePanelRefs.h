#pragma once
#include "Presentation/Views/UIBundleColumnRefs.h"

// One panel of screen EventBundle.
class UIEventBundlePanelRefs : public UIBundleColumnRefs {
public:
    Ref<UIZintText> PetExclusiveBannerText;
};
