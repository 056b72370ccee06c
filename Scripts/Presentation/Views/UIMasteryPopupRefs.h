/*
 * Holds the widgets of the mastery popup: the level and wave reached, statistics with their
 * points, the cost, and the rewards.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIMasteryPopupRefs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
    Ref<UIZintText> WindowTitle;
    Ref<UIZintText> LevelHeader;
    Ref<UIZintText> LevelName;
    Ref<UIZintText> WaveHeader;
    Ref<UIZintText> WaveName;
    List<Ref<UIZintText>> StatNames;
    List<Ref<UIZintText>> StatValues;
    // A third list beside StatNames and StatValues; a row read across them needs the same index in
    // all three.
    List<Ref<UIZintText>> MPValues;
    Ref<UIZintText> CostText; // what the player gives up, and what he keeps
    Ref<UIZintButton> MasteryButton;
    Ref<UIZintText> MasteryButtonText;
    Ref<UIZintText> TotalRewards;
    List<Ref<UIZintText>> RewardValues;
    // Kept apart from RewardValues, so hiding a reward means hiding the entry in both lists.
    List<Ref<UIZintImage>> RewardIcons;
};
