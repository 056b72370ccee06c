#pragma once
#include "Presentation/Views/UIBundleColumnRefs.h"

// One panel of screen Bundle.
class UIBundlePanelRefs : public UIBundleColumnRefs {
public:
    Ref<UIZintImage> PetLevelBG;
    Ref<UIZintText> PetLevelFirstValue;
    Ref<UIZintImage> PetLevelFirstBG;
};
