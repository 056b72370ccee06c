#pragma once
#include "Presentation/Views/BaseRefs.h"

// One combo row of screen PlayerMenu.
class UIPlayerComboRefs : public BaseRefs {
public:
    Ref<UIZintText> ComboName;
    Ref<UIZintText> ComboDesc;
    Ref<UIZintImage> ComboLock;
    int64_t DataInstanceId = 0;
};
