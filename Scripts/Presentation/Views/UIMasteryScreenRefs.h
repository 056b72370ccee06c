#pragma once
#include "Presentation/Views/BaseRefs.h"

// The screen MasteryScreen.
class UIMasteryScreenRefs : public BaseRefs {
public:
    Ref<UIZintText> WaveText;
};
