#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIFeaturedSidekickRefs : public BaseRefs {
public:
    Ref<UIZintButton> CardBuyButton;
    Ref<UIZintButton> FeaturedBuyButton;
    Ref<UIZintButton> CloseButton;
    Ref<UIZintText> TimerValue;
    Ref<UIZintText> BonusText;
    Ref<UIZintText> TitleText;
    Ref<UIZintText> ButtonPromptText;
    Ref<UIZintText> CardBuyStriked;
    Ref<UIZintText> CardBuyPrice;
    Ref<UIZintText> FeaturedPriceStriked;
    Ref<UIZintText> FeaturedPrice;
    Ref<UIZintText> SidekickNameText;
    Ref<UIZintText> RarityText;
    Ref<UIZintText> PromoText;
    Ref<UIZintText> PromoText2;
    Ref<UIZintText> DescriptionText_1;
    Ref<UIZintText> DescriptionText_2;
    Ref<UIZintImage> RewardIcon_1;
    Ref<UIZintImage> RewardFrame_1;
    Ref<UIZintImage> Ability;
};
