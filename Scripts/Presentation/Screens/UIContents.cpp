#include "Presentation/Screens/UIContents.h"
#include "Game/Economy/ChestInst.h"

void UIContent::Discard(const Ref<Object>& content)
{
    if (const Ref<UIContent> own = Cast<UIContent>(content)) {
        own->RetireParts();
        Objects::Retire(*own);
    }
}

void UICardRewardContent::RetireParts()
{
    for (const Ref<UICardReward>& card : Cards)
        Objects::Retire(*card);
}

void UIRewardsContent::RetireParts()
{
    if (Chest)
        Objects::Retire(*Chest);
}
