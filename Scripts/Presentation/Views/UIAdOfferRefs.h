#pragma once
#include "Presentation/Views/BaseRefs.h"

// The screen AdOffer (rewarded-ad chest).
class UIAdOfferRefs : public BaseRefs {
public:
    Ref<UIZintText> WatchAdText;
    Ref<UIZintText> WatchAdButtonText;
    Ref<UIZintText> WindowTitle;
    Ref<UIZintButton> WatchAdButton;
    Ref<UIZintButton> WindowButton;
    Ref<UIZintButton> CloseButton;
    Ref<UIZintButton> InstantClaimButton;
    Ref<RectTransform> RewardsParent;
    List<Ref<UIZintImage>> RewardIcons;
    List<Ref<UIZintImage>> RewardRarities;
    List<Ref<UIZintText>> RewardValues;
    List<Ref<UIZintText>> RewardRarityNames;
};
