/*
 * Holds the widgets of a bag with two tabs, giving scrolls and pickups a pooled scroll view, a
 * parent transform, a row list and a layout each.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

// Forward declarations suffice for the lists of handles; code that fills the rows needs
// UIPickupRefs.h and UIScrollRefs.h.
class UIPickupRefs;
class UIScrollRefs;

// The screen PlayerBag2 (scrolls and pickups).
class UIPlayerBag2Refs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
    List<Ref<UIZintButton>> TabButtons;
    Ref<Transform> TabButtonsT;
    List<Ref<UIZintImage>> TabNotifs;
    Ref<UIZintScrollviewPooled> ScrollsSV;
    Ref<UIZintScrollviewPooled> PickupsSV;
    Ref<Transform> ScrollsT;
    Ref<Transform> PickupsT;
    List<Ref<UIPickupRefs>> PickupRefs;
    Ref<UIZintImage> PickupsDim;
    Ref<UIZintText> PickupsAvail;
    Ref<UIZintLayout> PickupsLayout;
    List<Ref<UIScrollRefs>> ScrollRefs;
    Ref<UIZintLayout> ScrollsLayout;
    Ref<UIZintText> WindowTitle;
};
