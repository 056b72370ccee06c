/*
 * Binds the widgets of a quest row: description, progress, reward and the collect button.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

// One quest row (quests tab of screen Shop, screen EventWindow).
class UIQuestRefs : public BaseRefs {
public:
    Ref<UIZintImage> QuestBG;
    Ref<UIZintImage> QuestProgressFill;
    Ref<UIZintImage> QuestRewardIcon;
    Ref<UIZintText> QuestDesc;
    Ref<UIZintText> QuestName;
    Ref<UIZintText> QuestRewardValue;
    Ref<UIZintText> QuestProgressValue;
    Ref<UIZintText> CollectButtonText;
    Ref<UIZintButton> CollectButton;
    Ref<UIZintImage> CollectNotif_EX;
    Ref<UIZintImage> QuestFlash;
    // Starts at 0, which is also a valid list index, so the value cannot tell an unset row from
    // the first one.
    int Index = 0;
};
