/*
 * Holds the widgets of a special offer: the item, its price and deal texts, the remaining time,
 * and lists for the rewards it contains.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UISpecialOfferRefs : public BaseRefs {
public:
    Ref<UIZintButton> BuyButton;
    Ref<UIZintButton> CloseButton;
    Ref<UIZintImage> ItemIcon;
    Ref<UIZintImage> ItemShine;
    Ref<UIZintImage> PriceIcon;
    List<Ref<UIZintImage>> Decorations;
    Ref<UIZintText> PriceText;
    Ref<UIZintText> DealText;
    /* Marked as possibly unbound, unlike the other references here, so it needs a test before use. */
    MAY_BE_UNBOUND Ref<UIZintText> AdsText;
    Ref<UIZintText> OfferText;
    Ref<UIZintText> TimeText;
    Ref<UIZintImage> TimeBG;
    List<Ref<UIZintImage>> ValueIcons;
    List<Ref<UIZintText>> ValueTexts;
    List<Ref<RectTransform>> RewardTransforms;
};
