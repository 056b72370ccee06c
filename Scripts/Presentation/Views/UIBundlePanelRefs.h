#pragma once
#include "Presentation/Views/UIBundleColumnRefs.h"

// One panel of screen Bundle.
class UIBundlePanelRefs : public UIBundleColumnRefs {
public:
    Ref<UIZintImage> PetLevelBG;
    MAY_BE_UNBOUND Ref<UIZintText> PetLevelFirstValue;
    MAY_BE_UNBOUND Ref<UIZintImage> PetLevelFirstBG;
};
