#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIBundlePanelRefs;

class UIBundleRefs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
    Ref<UIZintText> TimerValue;
    Ref<UIZintText> WindowTitle;
    List<Ref<UIBundlePanelRefs>> PanelRefs;
};
