#pragma once
#include "Presentation/BaseRefs.h"

// One stat row of screen PlayerMenu.
class UIPlayerStatRefs : public BaseRefs {
public:
    Ref<UIZintText> StatName;
    Ref<UIZintText> StatValue;
};
