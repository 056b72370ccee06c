/*
 * Holds the widgets that present a reward. There is one icon, value, name and rarity text, so
 * several rewards cannot stand side by side through these references.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

// The screen Rewards.
class UIRewardRefs : public BaseRefs {
public:
    Ref<UIZintButton> ContinueButton;
    Ref<UIZintText> TitleText;
    Ref<UIZintText> TapText;
    Ref<UIZintText> RewardValue;
    Ref<UIZintText> RewardName;
    Ref<UIZintText> RewardRarity;
    Ref<UIZintImage> RewardIcon;
    Ref<ZintAnimScript> RewardAnim;
    Ref<UIZintImage> RewardBG;
    Ref<UIZintImage> RewardBorder;
    Ref<UIZintImage> RewardShine;
    Ref<UIZintImage> Caption;
    Ref<UIZintImage> Dark;
    Ref<UIZintImage> Fighter;
};
