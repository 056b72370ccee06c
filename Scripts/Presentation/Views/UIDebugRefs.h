#pragma once
#include "Presentation/Views/BaseRefs.h"

class InputField;

class UIDebugRefs : public BaseRefs {
public:
    Ref<UIZintText> DebugField; // rows are copies of these two
    Ref<UIZintButton> DebugFunction;
    Ref<UIZintImage> TabSelection;
    Ref<UIZintButton> CloseButton;
    Ref<UIZintScrollview> Scrollview;
    List<Ref<UIZintButton>> TabButtons;
    Ref<InputField> FilterInput;
    List<Ref<UIZintLayout>> TabLayouts;
};
