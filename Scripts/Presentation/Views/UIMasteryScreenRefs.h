#pragma once
#include "Presentation/BaseRefs.h"

// The screen MasteryScreen.
class UIMasteryScreenRefs : public BaseRefs {
public:
    Ref<UIZintText> WaveText;
};
