#pragma once
#include "Presentation/Views/UIStoreCellRefs.h"

// One token bundle cell of screen EventWindow.
class UITokenRefs : public UIStoreCellRefs {
public:
    Ref<UIZintText> BuyText;
};
