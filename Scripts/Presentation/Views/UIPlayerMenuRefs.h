/*
 * Holds the widgets of the player menu for all its tabs. Attributes, stats, abilities, combos and
 * leaderboard entries are lists of row views, and the leaderboard adds its own header, name input
 * and submit controls.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

// The rows and the input field are only referred to by handle here, so their headers are left to
// the code that uses them.
class InputField;
class UIAbilityRowRefs;
class UILBRefs;
class UIPlayerAttribRefs;
class UIPlayerComboRefs;
class UIPlayerStatRefs;

// The screen PlayerMenu (attributes, stats, abilities, combos, leaderboard).
class UIPlayerMenuRefs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
    List<Ref<UIZintButton>> TabButtons;
    Ref<UIZintText> WindowTitle;
    List<Ref<UIPlayerAttribRefs>> Attribs;
    Ref<RectTransform> StatsT;
    List<Ref<UIPlayerStatRefs>> StatRefs;
    List<Ref<UIAbilityRowRefs>> AbilityRefs;
    List<Ref<UIPlayerComboRefs>> ComboRefs;
    Ref<UIZintLayout> StatsLayout;
    // TabLayouts, TabSVs, Tabs and TabNotifs are separate lists; code that uses one tab index for
    // several of them relies on a matching order.
    List<Ref<UIZintLayout>> TabLayouts;
    List<Ref<UIZintScrollview>> TabSVs;
    List<Ref<RectTransform>> Tabs;
    List<Ref<UIZintImage>> TabNotifs;
    Ref<UIZintText> StatsTitle;
    // StatList, AbilityList and ComboList repeat the types of StatRefs, AbilityRefs and ComboRefs,
    // so each pair fits AllocateUIRefs as row list and templates.
    NOT_COPIED List<Ref<UIPlayerStatRefs>> StatList;
    NOT_COPIED List<Ref<UIAbilityRowRefs>> AbilityList;
    NOT_COPIED List<Ref<UIPlayerComboRefs>> ComboList;
    // Has no second list beside it, unlike the stats, abilities and combos.
    List<Ref<UILBRefs>> LBRefs;
    Ref<RectTransform> LBHeader;
    Ref<RectTransform> LBInput;
    Ref<RectTransform> LBSubmit;
    List<Ref<UIZintText>> LBColumns;
    Ref<UIZintText> LBError;
    Ref<UIZintImage> LBLoading;
    Ref<UIZintImage> LBRefresh;
    Ref<UIZintText> LBEnterName;
    Ref<UIZintButton> LBSubmitButton;
    Ref<UIZintText> LBSubmitText;
    Ref<InputField> LBInputField;
    Ref<UIZintText> LBInputText;
};
