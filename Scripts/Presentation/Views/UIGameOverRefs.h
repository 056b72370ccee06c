#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIGameOverRefs : public BaseRefs {
public:
    Ref<UIZintText> TapText;
    Ref<UIZintText> TipText;
    Ref<UIZintText> CurrentWaveText;
    Ref<UIZintText> BestWaveText;
    Ref<UIZintText> CurrentWaveValue;
    Ref<UIZintText> BestWaveValue;
    Ref<UIZintImage> LetterK;
    Ref<UIZintImage> LetterO;
    Ref<UIZintButton> PlayAgainButton;
    Ref<UIZintButton> CloseButton;
    Ref<UIZintButton> SkipButton;
    Ref<UIZintButton> KeepGoingButton;
    Ref<UIZintButton> ReviveButton;
    Ref<UIZintText> ReviveTitle;
    Ref<UIZintText> ReviveValue;
    Ref<UIZintText> SkipText;
    Ref<UIZintImage> ReviveIcon;
    Ref<UIZintButton> AdButton;
    Ref<UIZintText> AdText;
    Ref<UIZintLayout> ButtonLayout;
    Ref<UIZintText> KeepGoingButtonText;
};
