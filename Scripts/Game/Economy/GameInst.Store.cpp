#include "Frame/Diagnostics.h"
#include "Game/GameInst.h"

void GameInst::TickFeaturedSidekick(float dt) { }

void GameInst::ShowGemOffer(uint64_t price, std::function<void()> onGivenRewards) { }

void GameInst::ShowNECOffer(eCurrency currency, uint64_t price, std::function<void()> onGivenRewards)
{
    GameCode::NotImplemented("ShowNECOffer");
}

void GameInst::RewardItem(const Ref<StoreItemDef>& item, eRewardSource source)
{
    GameCode::NotImplemented("RewardItem");
}

void GameInst::BuyStoreItem(const Ref<StoreItemDef>& item, RewardFunction reward)
{
    GameCode::NotImplemented("BuyStoreItem");
}

void GameInst::ClickedCardBuy()
{
    GameCode::NotImplemented("ClickedCardBuy");
}
