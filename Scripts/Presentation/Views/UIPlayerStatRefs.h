#pragma once
#include "Presentation/Views/BaseRefs.h"

// One stat row of screen PlayerMenu.
class UIPlayerStatRefs : public BaseRefs {
public:
    Ref<UIZintText> StatName;
    Ref<UIZintText> StatValue;
};
