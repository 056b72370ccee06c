#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIEventRewardRefs;
class UIQuestRefs;
class UITokenRefs;

// The screen EventWindow (token shop and quests tabs).
class UIEventWindowRefs : public BaseRefs {
public:
    Ref<UIZintText> TabText;
    Ref<UIZintButton> CloseButton;
    Ref<UIZintImage> Background;
    Ref<UIZintImage> EventBanner;
    Ref<UIZintText> EventHeader;
    Ref<UIZintText> EventDesc;
    Ref<UIZintText> EventButtonText;
    Ref<UIZintButton> EventButton;
    Ref<UIZintScrollview> EventSV;
    List<Ref<UITokenRefs>> TokenRefs;
    Ref<UIZintLayout> TokenLayout;
    Ref<UIZintImage> Purse; // drawn behind TokenCurrency and its icon
    Ref<UIZintText> TokenCurrency;
    Ref<UIZintImage> TokenCurrencyIcon;
    Ref<UIZintText> RewardTitle;
    Ref<UIZintLayout> RewardLayout;
    Ref<UIZintImage> RewardBanner;
    List<Ref<UIEventRewardRefs>> RewardRefs;
    List<Ref<UIZintImage>> TabIcons;
    List<Ref<UIZintImage>> TabNotifs_EX;
    Ref<UIZintLayout> ButtonsLayout;
    List<Ref<UIZintButton>> TabButtons;
    List<Ref<RectTransform>> Tabs;
    Ref<UIZintScrollview> QuestSV;
    Ref<UIZintLayout> QuestLayout;
    List<Ref<UIQuestRefs>> QuestRefs;
    Ref<UIZintText> QuestTimer;
    Ref<UIZintImage> QuestTimerBG;
    NOT_COPIED List<Ref<UIQuestRefs>> QuestList;
    NOT_COPIED List<Ref<UIEventRewardRefs>> RewardsList;
};
