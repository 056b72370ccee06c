#pragma once
#include "Presentation/Views/BaseRefs.h"

// One achievement row of screen Shop.
class UIAchRefs : public BaseRefs {
public:
    Ref<UIZintImage> AchBG;
    Ref<UIZintImage> AchProgressFill;
    Ref<UIZintImage> AchRewardIcon;
    Ref<UIZintImage> AchIcon;
    Ref<UIZintText> AchDesc;
    Ref<UIZintText> AchName;
    Ref<UIZintText> AchRewardValue;
    Ref<UIZintText> AchProgressValue;
    Ref<UIZintText> CollectButtonText;
    Ref<UIZintButton> CollectButton;
    Ref<UIZintImage> CollectNotif_EX;
    Ref<UIZintImage> AchFlash;
    Ref<UIZintImage> AchDim;
    Ref<UIZintImage> AchCheck;
    int Index = 0;
};
