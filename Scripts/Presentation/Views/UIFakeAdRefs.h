#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIFakeAdRefs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
};
