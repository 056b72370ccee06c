#pragma once
#include "Presentation/Views/BaseRefs.h"

// One reward row of the token shop of screen EventWindow.
class UIEventRewardRefs : public BaseRefs {
public:
    Ref<RectTransform> RT;
    Ref<UIZintText> Name;
    Ref<UIZintText> Note;
    Ref<UIZintText> Desc;
    Ref<UIZintText> Level;
    Ref<UIZintImage> BG;
    Ref<UIZintImage> Flash;
    Ref<UIZintImage> Frame;
    Ref<UIZintImage> FrameIcon;
    Ref<UIZintImage> FrameGlow;
    Ref<UIZintImage> FrameBG;
    Ref<ZintAnimScript> IconAnim;
    Ref<UIZintButton> BuyButton;
    Ref<UIZintText> BuyText1;
    Ref<UIZintText> BuyText2;
    Ref<UIZintImage> BuyIcon;
    Ref<RectTransform> PetInfo;
    List<Ref<UIZintImage>> PetInfoIcons;
    List<Ref<UIZintText>> PetInfoValues;
};
