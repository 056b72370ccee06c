/*
 * Holds the widgets of the stage-complete display, with the statistics as two lists.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UILevelCompleteRefs : public BaseRefs {
public:
    List<Ref<UIZintText>> StatNames;
    /* Separate from StatNames, so pairing a value with its name by index relies on both lists
       having the same order. */
    List<Ref<UIZintText>> StatValues;
    Ref<UIZintText> StageCompleteText;
    Ref<UIZintButton> NextStageButton;
    Ref<UIZintText> ContinueText;
};
