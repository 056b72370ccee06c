#pragma once
#include "Presentation/Views/BaseRefs.h"

// The screen FakeAd.
class UIFakeAdRefs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
};
