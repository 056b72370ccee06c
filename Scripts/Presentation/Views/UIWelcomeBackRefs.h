/*
 * Holds the widgets of the welcome-back window: a list of statistics, the secret, ad and okay
 * buttons, and the background images.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIWelcomeBackRefs : public BaseRefs {
public:
    List<Ref<UIZintText>> StatLabels;
    /* Belongs with StatLabels; an icon and its label are matched by index. */
    List<Ref<UIZintImage>> StatIcons;
    Ref<UIZintButton> CloseButton;
    Ref<UIZintButton> SecretButton;
    Ref<UIZintImage> SecretIcon;
    Ref<UIZintText> WindowTitle;
    Ref<UIZintLayout> Layout;
    Ref<UIZintButton> WatchAdButton;
    Ref<UIZintText> WatchAdText;
    Ref<UIZintText> OkayText;
    Ref<UIZintButton> OkayButton;
    Ref<UIZintImage> Runner;
    Ref<UIZintImage> Zombies;
    Ref<UIZintImage> Background;
};
