#pragma once
#include "Presentation/Views/BaseRefs.h"

// One pet card of screen CardRewards.
class UICardRefs : public BaseRefs {
public:
    Ref<RectTransform> RT;
    Ref<UIZintButton> CardButton;
    Ref<UIZintText> CardName;
    Ref<UIZintText> CardType;
    Ref<UIZintText> CardContext;
    Ref<UIZintImage> CardBG;
    Ref<UIZintImage> CardShine;
    Ref<UIZintImage> CardIcon;
    Ref<UIZintImage> CardBack;
    Ref<UIZintImage> CardFlash;
    Ref<ZintAnimScript> CardAnim;
    List<Ref<UIZintImage>> CardArrows;
    List<Vec3> ArrowLocations;
};
