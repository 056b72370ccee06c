#pragma once
#include "Presentation/Views/BaseRefs.h"

// One language button of screen LanguageMenu.
class UILanguageItemRefs : public BaseRefs {
public:
    Ref<UIZintButton> Button;
    Ref<UIZintText> Name;
};
