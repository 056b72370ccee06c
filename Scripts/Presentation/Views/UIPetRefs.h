/*
 * Holds the widgets of a pet row: its name, level and description, the lock, the glow and frame
 * images, and two action buttons.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

// One pet row of the pets tab of screen Shop.
class UIPetRefs : public BaseRefs {
public:
    Ref<RectTransform> RT;
    Ref<UIZintText> PetName;
    Ref<UIZintText> PetLevel;
    Ref<UIZintText> PetDesc;
    Ref<UIZintText> PetFeaturedSidekickAnnounce;
    Ref<UIZintImage> PetBG;
    Ref<UIZintText> PetLockText;
    Ref<UIZintImage> PetLockIcon;
    Ref<UIZintImage> PetFrame;
    Ref<UIZintImage> PetIcon;
    Ref<UIZintImage> PetGlow1;
    Ref<UIZintImage> PetGlow2;
    Ref<UIZintImage> PetNotif;
    Ref<RectTransform> PetInfo;
    Ref<ZintAnimScript> PetAnim;
    // The two buttons are named by rank and not by action, so what a press does is decided by the
    // code that fills the row.
    Ref<UIZintButton> PrimaryButton;
    Ref<UIZintText> PrimaryText;
    Ref<UIZintButton> SecondaryButton;
    Ref<UIZintText> SecondaryText;
    // Matches PetInfoValues by index if icon and value are to describe the same property.
    List<Ref<UIZintImage>> PetInfoIcons;
    List<Ref<UIZintText>> PetInfoValues;
};
