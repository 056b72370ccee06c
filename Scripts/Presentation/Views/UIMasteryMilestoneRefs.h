#pragma once
#include "Presentation/Views/BaseRefs.h"

// One milestone row of the mastery tab of screen Shop.
class UIMasteryMilestoneRefs : public BaseRefs {
public:
    Ref<UIZintImage> BG;
    Ref<UIZintText> WaveValue;
    Ref<UIZintText> PointsValue;
    Ref<UIZintText> MidValue;
    Ref<UIZintImage> MidIcon;
};
