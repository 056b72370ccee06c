#include "UI/Offers/UIGemOffer.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/StoreReward.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIGemOfferRefs.h"

using GameCode::Game;

void UIGemOffer::SetCallbacks()
{
    SetCloseButton(Refs()->CloseButton, eAudio::UIClose);
    Refs()->BuyButton->SetCallback([this] { ClickedBuyButton(); }).SetClickSFX(eAudio::UIClickPositive);
}

void UIGemOffer::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    if (!Content())
        return;
    const UIGemOfferRefs& views = *Refs();
    const StoreItemDef& item = *Content()->StoreItem;
    const std::string currency = GameCode::TOKEN(fmt::format("currency_in_text_{}", int(Content()->Currency) + 1));
    views.TitleText->SetText(GameCode::TOKEN("gem_offer_title", currency));
    views.OfferText->SetText(GameCode::TOKEN("gem_offer_text", currency));
    views.PriceText->SetText(item.GetPriceString());
    if (const Ref<StoreReward> reward = item.FirstReward())
        views.OfferAmount->SetText(fmt::format("+{}", Game->GetItemRewardValue(item, *reward)));
    views.OfferIcon->SetSprite(GameCode::UI->GetSprite(item.IconBig));
    views.OfferIcon->SetNativeSize();
}

void UIGemOffer::ClickedBuyButton()
{
    if (!Content())
        return;
    Game->Metrics->SubmitGemOfferClick(*Content()->StoreItem);
    Game->BuyStoreItem(Content()->StoreItem, std::bind_front(&UIGemOffer::RewardItemAndClose, this));
}

void UIGemOffer::RewardItemAndClose(const Ref<StoreItemDef>& item, eRewardSource source)
{
    const Ref<UIGemOfferContent> content = Content();
    Close();
    Game->RewardItem(item, source);
    if (content && content->OnGivenRewards)
        content->OnGivenRewards();
    Game->Metrics->SubmitGemOfferRewarded(*item);
}
