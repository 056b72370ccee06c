#pragma once
#include "Presentation/Views/UIBundleColumnRefs.h"

// One panel of screen EventBundle.
class UIEventBundlePanelRefs : public UIBundleColumnRefs {
public:
    MAY_BE_UNBOUND Ref<UIZintText> PetExclusiveBannerText;
};
