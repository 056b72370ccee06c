/*
 * Groups the intro's widgets; panels and regions are lists, so their number is read from the lists
 * and not fixed here.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

// The screen IntroScreen.
class UIIntroRefs : public BaseRefs {
public:
    Ref<UIZintImage> Background;
    Ref<UIZintButton> ContinueButton;
    List<Ref<UIZintImage>> PanelImages;
    List<Ref<UIZintImage>> RegionIcons;
    List<Ref<UIZintButton>> RegionButtons;
};
