#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIEventBundlePanelRefs;

class UIEventBundleRefs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
    Ref<UIZintText> TimerValue;
    Ref<UIZintText> WindowTitle;
    List<Ref<UIEventBundlePanelRefs>> PanelRefs;
};
