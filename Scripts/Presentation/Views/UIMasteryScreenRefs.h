/*
 * Holds the single wave text of the mastery screen.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIMasteryScreenRefs : public BaseRefs {
public:
    Ref<UIZintText> WaveText;
};
