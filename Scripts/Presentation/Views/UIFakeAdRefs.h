#pragma once
#include "Presentation/BaseRefs.h"

// The screen FakeAd.
class UIFakeAdRefs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
};
