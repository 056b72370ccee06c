#pragma once
#include "Presentation/Views/BaseRefs.h"

// One panel of screen Bundle.
class UIBundlePanelRefs : public BaseRefs {
public:
    List<Ref<UIZintImage>> RewardIcons;
    List<Ref<UIZintImage>> RewardFrames;
    List<Ref<UIZintText>> RewardValues;
    List<Ref<UIZintImage>> RewardDims;
    Ref<UIZintButton> BuyButton;
    Ref<UIZintText> BuyPrice;
    Ref<UIZintText> SavingValue;
    Ref<UIZintText> PetLevelValue;
    Ref<UIZintImage> PetLevelBG;
    Ref<UIZintText> PetLevelFirstValue;
    Ref<UIZintImage> PetLevelFirstBG;
    Ref<Transform> RewardTokens;
    Ref<Transform> RewardGems;
    Ref<UIZintImage> ShineGems;
    Ref<UIZintImage> ShineTokens;
};
