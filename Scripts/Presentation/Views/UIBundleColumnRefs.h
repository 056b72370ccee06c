#pragma once
#include "Presentation/Views/BaseRefs.h"

// What the panels of both screens of bundles have.
class UIBundleColumnRefs : public BaseRefs {
public:
    List<Ref<UIZintImage>> RewardIcons;
    List<Ref<UIZintImage>> RewardFrames;
    List<Ref<UIZintText>> RewardValues;
    List<Ref<UIZintImage>> RewardDims;
    Ref<UIZintButton> BuyButton;
    Ref<UIZintText> BuyPrice;
    Ref<UIZintText> SavingValue;
    Ref<UIZintText> PetLevelValue;
    MAY_BE_UNBOUND Ref<Transform> RewardTokens;
    MAY_BE_UNBOUND Ref<Transform> RewardGems;
    MAY_BE_UNBOUND Ref<UIZintImage> ShineGems;
    MAY_BE_UNBOUND Ref<UIZintImage> ShineTokens;
};
