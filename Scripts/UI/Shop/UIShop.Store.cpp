#include "UI/Shop/UIShop.h"
#include "Data/Defs/DailyRewardDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Game/Economy/Home.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Views/UIDRItemRefs.h"
#include "Presentation/Views/UIRefs.h"
#include "Presentation/Views/UIShopItemRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Celebrate.h"
#include "UI/Parts/ClaimCell.h"
#include "UI/Parts/FramedReward.h"
#include "UI/Parts/PriceButton.h"
#include "UI/Parts/Shown.h"
#include "UI/Parts/StoreCell.h"
#include "UI/Parts/TimeLeft.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintListExtensions.h"
#include "Util/ZintTransformExtensions.h"

using GameCode::Game, GameCode::TOKEN;

constexpr float HeadingsHeight = 31.2f, SaleBannerHeight = 7;
constexpr float DailyRewardsBelow = 73 + 42; // from the last cell down to the daily rewards
constexpr float CostumeSink = 14;            // a costume's picture stands lower, below its name

// What is on offer

static bool IsOnOffer(const Ref<StoreItemDef>& item)
{
    return item && (item->Type != eStoreItemType::GoldAds || AdManager::Instance->IsRewardedVideoAdAvailable());
}

void UIShop::OpenStore()
{
    const UIShopRefs& views = *Refs();
    const List<eStoreItemSubtype>& listed = GameCode::Server->Settings->StoreItems;
    GetComponentInChild<UIZintText>(views.DailyReward, "DRText")->SetText(TOKEN("shop_free_daily_rewards"));
    GetComponentInChild<UIZintText>(views.ShopItems, "ShopText")->SetText(TOKEN("shop_great_offers"));

    ShopDataList.clear();
    for (const eStoreItemSubtype subtype : listed)
        if (const Ref<StoreItemDef> item = GameCode::Datas->GetStoreItem(subtype); IsOnOffer(item))
            ShopDataList.push_back(item);
    StoreItems = ShopDataList;
    std::erase_if(StoreItems, [](const Ref<StoreItemDef>& item) { return item->IsSpecialBundle() || item->Rewards.empty(); });

    const bool hasSale
        = std::ranges::any_of(ActiveSale->Items, [&](const Ref<SaleItem>& item) { return listed.Has(item->Type); });
    SetShown(views.SaleBanner, hasSale);
    SetShown(views.SaleTimer, hasSale);
    WasSaleActive = hasSale; // if it has run out since, the first tick takes it away
    views.SaleBanner->SetAlpha(1);
    views.SaleTimer->SetAlpha(1);
    SetSaleTimer();
    LayOutGrid();
}

void UIShop::LayOutGrid()
{
    UIShopRefs& views = *Refs();
    const RectTransform& first = static_cast<RectTransform&>(views.ItemRefs[0]->GetTransform());
    const Vec2 corner = first.LocalPosition2(), step = first.Size() + ShopSpacing;
    const int count = StoreItems.Count();
    GameCode::AllocateUIRefs(views.ShopItemsList, views.ItemRefs, count);
    GameCode::ShowUIRefs(views.ShopItemsList, count);
    RowCount = (count + COLUMN_COUNT - 1) / COLUMN_COUNT + 1;
    views.ShopSV->SetContentSize(step.y * float(RowCount) + HeadingsHeight + (IsShown(views.SaleBanner) ? SaleBannerHeight : 0));
    SetLocalY(views.ShopItems, startingShopY);

    float dailyRewardsY = startingShopY;
    for (int i = 0; i < count; ++i) {
        const Ref<UIShopItemRefs> cell = views.ShopItemsList[i];
        const Vec2 place = corner + Vec2{step.x * float(i % COLUMN_COUNT), -step.y * float(i / COLUMN_COUNT)};
        cell->Index = i;
        cell->T->SetLocalPosition(place);
        SetItemContent(cell);
        dailyRewardsY = place.y - ShopSpacing.y - DailyRewardsBelow;
    }
    SetLocalY(views.DailyReward, dailyRewardsY);
}

Ref<StoreItemDef> UIShop::GetItemData(const UIShopItemRefs& cell) const
{
    return StoreItems[cell.Index];
}

Ref<StoreItemDef> UIShop::GetItemData(eStoreItemSubtype subtype) const
{
    return FindValue(ShopDataList, [=](const Ref<StoreItemDef>& item) { return item->Subtype == subtype; });
}

// Marks an item that the player owns already. That can only be a costume.
static void ShowOwnership(const UIShopItemRefs& cell, const StoreItemDef& item)
{
    const bool isOwned = item.IsCostume() && Game->SaveData->HasCostume(eCostume(item.FirstReward()->Value));
    SetShown(cell.BuyButton, !isOwned); // with its price
    SetShown(cell.CheckIcon, isOwned);
    SetShown(cell.DimBG, isOwned);
}

void UIShop::SetItemContent(const Ref<UIShopItemRefs>& cell)
{
    const StoreItemDef& item = *GetItemData(*cell);
    StoreCell::Amount amount;
    Game->GetItemRewardValue(item, *item.FirstReward(), amount.Raw, amount.OnSale, amount.SaleBonus);
    StoreCell::Show(*cell, cell->PriceText, item, amount);
    cell->BuyButton->SetCallback([this, cell] { ClickedBuyItem(cell); });
    SetLocalY(cell->ItemIcon, item.IsCostume() ? -CostumeSink : 0);
    ShowOwnership(*cell, item);
    SetShown(cell->RarityFrame, item.IsCostume());
    SetShown(cell->DescriptionText, item.IsCostume());
    if (!item.IsCostume())
        return;
    const RewardLook costume = RewardLook::Of(item.FirstReward());
    cell->DescriptionText->SetText(fmt::format("{}<BR>({})", costume.Name, TOKEN("costume_permanent")));
    FramedReward{.Frame = cell->RarityFrame}.Show(costume);
}

void UIShop::SelectStore()
{
    SetTabNotif(eShopTab::Shop, false);
    Game->CheckDailyRewardIds();
    UpdateDR();
    if (Home::IsGiftReady())
        Refs()->ShopSV->SetPosition1D(1);
}

// Buying

void UIShop::ClickedBuyItem(const Ref<UIShopItemRefs>& cell)
{
    const Ref<StoreItemDef> item = GetItemData(*cell);
    const auto reward = [self = Ref<UIShop>(this)](
                            const Ref<StoreItemDef>& bought, eRewardSource source) { self->ShopRewardItem(bought, source); };
    switch (item->PriceType) {
    case eStorePrice::Money:
        Game->BuyStoreItem(item, reward);
        break;
    case eStorePrice::Ads:
        AdManager::Instance->ShowRewardedVideoAd([item, reward] { reward(item, eRewardSource::ShopAdWatch); }, {});
        break;
    case eStorePrice::Gems:
        if (PriceButton{cell->PriceText, eCurrency::Gems, uint64_t(item->PriceValue)}.PayOrOffer())
            reward(item, eRewardSource::GemConvert);
        break;
    }
}

void UIShop::ShopRewardItem(const Ref<StoreItemDef>& item, eRewardSource source)
{
    Game->RewardItem(item, source);
    UpdateShopTitle();
    for (int i = 0; i < StoreItems.Count(); ++i) {
        const UIShopItemRefs& cell = *Refs()->ShopItemsList[i];
        Game->SetItemPrice(*StoreItems[i], cell.PriceIcon, cell.PriceText);
        ShowOwnership(cell, *StoreItems[i]);
    }
}

// The sale

void UIShop::SetSaleTimer()
{
    TimeLeft::Show(Refs()->SaleTimer, "shop_sale_ends_in", ActiveSale->RealTicks(), eTimeFormat::Clock);
}

void UIShop::TickShop()
{
    const UIShopRefs& views = *Refs();
    const bool isSaleActive = GameCode::Server->CurrentSale->IsActive();
    if (isSaleActive)
        SetSaleTimer();
    if (!std::exchange(WasSaleActive, isSaleActive) || isSaleActive)
        return;
    for (int i = 0; i < StoreItems.Count(); ++i) {
        const UIShopItemRefs& cell = *views.ShopItemsList[i];
        const StoreItemDef& item = *StoreItems[i];
        Game->SetItemFlag(cell.FlagText, cell.FlagBG, 0, item.Flag);
        Game->SetItemValue(cell.ValueText, *item.FirstReward(), Game->GetItemRewardValue(item, *item.FirstReward()));
        SetShown(cell.ValueStrikedText, false);
    }
    GameCode::JuiceFadeItOut(views.SaleTimer, 0.25f, eTime::Real);
    GameCode::JuiceFadeItOut(views.SaleBanner, 0.25f, eTime::Real);
}

// Daily rewards: three in a row, and collecting one starts the wait for the next

static ClaimCell::Reward RewardOf(const SavedDR& daily)
{
    const eReward type = daily.Data()->Type;
    const float value = float(daily.RewardValue);
    const uint64_t amount = type == eReward::Gold ? Home::GearCost(value) : Game->GetQuestRewardAmount(type, value);
    return {type, amount, daily.RewardValue};
}

void UIShop::SetDRItemIcon(const Ref<UIZintImage>& image, eReward type, uint64_t amount, int value)
{
    ClaimCell::ShowIcon(image, {type, amount, value});
}

void UIShop::SetDRValueIcon(const Ref<UIZintImage>& image, eReward type)
{
    ClaimCell::ShowCurrencyIcon(image, type);
}

void UIShop::SetDRValueText(const Ref<UIZintText>& label, eReward type, uint64_t amount, int value)
{
    ClaimCell::ShowValue(label, {type, amount, value});
}

Ref<UIZintText> UIShop::GetRewardLabel(eReward type, const Ref<UIZintText>& center, const Ref<UIZintText>& right)
{
    return ClaimCell::ValueLabel(type, center, right);
}

void UIShop::UpdateDR()
{
    for (int i = 0; i < Refs()->DRRefs.Count(); ++i)
        UpdateDR(i);
}

void UIShop::UpdateDR(int index)
{
    using enum ClaimCell::eState;
    SavedDR& daily = *Game->SaveData->DailyRewards[index];
    const UIDRItemRefs& cell = *Refs()->DRRefs[index];
    const ClaimCell::eState state = daily.State == eDRState::Ticking ? Waiting
        : daily.State == eDRState::Pending                           ? (Home::IsGiftReady() ? Ready : OutOfReach)
        : daily.State == eDRState::Collected                         ? Claimed
                                                                     : NotItsTurn;
    ClaimCell::Show(cell, RewardOf(daily), state, [this, index] { ClickedDRCollect(index); });
    if (state == Waiting)
        TimeLeft::Show(cell.CollectText, {}, daily.Timer, eTimeFormat::Units);
    else if (state == OutOfReach)
        cell.CollectText->SetText(TOKEN("shop_gift_at_home"));
    daily.IsDirty = false;
}

void UIShop::ClickedDRCollect(int index)
{
    const List<Ref<SavedDR>>& chain = Game->SaveData->DailyRewards;
    SavedDR& daily = *chain[index];
    if (daily.State != eDRState::Pending || !Home::IsGiftReady())
        return;
    const ClaimCell::Reward reward = RewardOf(daily);
    daily.State = eDRState::Collected;
    Game->GiveQuestReward(reward.Type, reward.Amount, reward.Value, eRewardSource::DailyReward);

    const int nextIndex = (index + 1) % chain.Count();
    if (nextIndex == 0) {
        for (const Ref<SavedDR>& each : chain) {
            each->State = eDRState::Idle;
            each->Timer = 0;
            each->SetId(-1);
        }
        Game->CheckDailyRewardIds();
    }
    SavedDR& next = *chain[nextIndex];
    next.State = eDRState::Ticking;
    next.WaitTime = GameCode::Datas->Misc->DRInterval;
    next.Timer = float(next.WaitTime);

    UpdateDR();
    const UIDRItemRefs& cell = *Refs()->DRRefs[index];
    Celebrate::Claimed(T, cell.T, cell.Flash, cell.CheckIcon);
    Celebrate::NameScroll(cell.ItemIcon, reward.Type, reward.Value);
    Game->Metrics->SubmitDR(reward.Type);
}

void UIShop::TickDR()
{
    for (int i = 0; i < Refs()->DRRefs.Count(); ++i) {
        const SavedDR& daily = *Game->SaveData->DailyRewards[i];
        const UIDRItemRefs& cell = *Refs()->DRRefs[i];
        if (daily.IsDirty) {
            UpdateDR(i);
            if (Home::IsGiftReady())
                Celebrate::BecameReady(T, cell.T);
        }
        if (daily.State == eDRState::Ticking) {
            TimeLeft::Show(cell.CollectText, {}, daily.Timer, eTimeFormat::Units);
            return;
        }
    }
}
