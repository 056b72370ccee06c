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
    Ref<Transform> RewardTokens;
    Ref<Transform> RewardGems;
    Ref<UIZintImage> ShineGems;
    Ref<UIZintImage> ShineTokens;
};
