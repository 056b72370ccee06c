#pragma once
#include "Presentation/Views/BaseRefs.h"

// One attribute row of screen PlayerMenu.
class UIPlayerAttribRefs : public BaseRefs {
public:
    Ref<UIZintText> AttribName;
    Ref<UIZintText> AttribValue;
    Ref<UIZintImage> AttribIcon;
};
