#pragma once
#include "Presentation/Views/BaseRefs.h"

class UICardRefs;

// The screen CardRewards.
class UICardRewardRefs : public BaseRefs {
public:
    Ref<UIZintText> TitleText;
    Ref<UIZintText> TapText;
    Ref<UIZintButton> ContinueButton;
    Ref<UIZintImage> CardSplash;
    Ref<UIZintButton> CardSplashButton;
    Ref<ZintAnimScript> CardSplashAnim;
    Ref<UIZintLayout> CardLayout;
    List<Ref<UICardRefs>> CardRefs;
    NOT_COPIED List<Ref<UICardRefs>> CardList;
};
