/*
 * Holds the widgets of the gear and costume bag. Unlike PlayerBag2, both kinds of rows share one
 * scroll view, with a layout for each kind.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UICostumeRowRefs;
class UIGearRefs;

// The screen PlayerBag1 (gear and costumes).
class UIPlayerBagRefs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
    List<Ref<UIZintButton>> TabButtons;
    Ref<UIZintImage> AnimatedCoin;
    Ref<RectTransform> AnimatedCoinT;
    List<Ref<UIZintImage>> TabIcons;
    // Two notification lists exist side by side with TabNotifs_UP, so clearing a tab's marks means
    // handling both.
    List<Ref<UIZintImage>> TabNotifs_EX;
    List<Ref<UIZintImage>> TabNotifs_UP;
    Ref<UIZintScrollviewPooled> Scrollview;
    List<Ref<UIGearRefs>> GearRefs;
    Ref<UIZintLayout> GearsLayout;
    List<Ref<UICostumeRowRefs>> CostumeRefs;
    Ref<UIZintLayout> CostumesLayout;
    Ref<UIZintText> WindowTitle;
    Ref<UIZintText> TabTitle1;
    Ref<UIZintText> TabTitle2;
    Ref<UIZintImage> TabAttribIcon;
    // Shares its type with CostumeRefs, as AllocateUIRefs requires of a row list and its
    // templates.
    NOT_COPIED List<Ref<UICostumeRowRefs>> CostumeRowList;
};
