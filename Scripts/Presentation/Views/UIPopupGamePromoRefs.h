/*
 * Holds the promotion's background, buttons and labels, and a list of sprites. Its texts are Label
 * references, not the UIZintText used by the other views.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class Image;
class Label;

// The screen GamePromo (follow-us promotion).
class UIPopupGamePromoRefs : public BaseRefs {
public:
    List<Ref<Sprite>> sprites;
    Ref<Image> GamePromoBG;
    Ref<UIZintButton> CloseButton;
    Ref<UIZintButton> FollowUsButton;
    Ref<UIZintButton> NoThanksButton;
    Ref<Label> WindowTitle;
    Ref<Label> FollowUsLabel;
    Ref<Label> NoThanksLabel;
    Ref<Label> PlusCurrencyLabel;
    Ref<Label> DescLabel;
};
