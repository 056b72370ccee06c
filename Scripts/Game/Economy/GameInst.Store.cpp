#include "Game/GameInst.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Settings/TimedItemDef.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/StoreCell.h"
#include "UI/Parts/Till.h"

bool GameInst::IsValidStoreItem(const Ref<StoreItemDef>& item)
{
    return item && item->Type >= eStoreItemType{} && item->Type < eStoreItemType::Count && item->Subtype > eStoreItemSubtype::None
        && item->Subtype < eStoreItemSubtype::Count;
}

// How an item is shown

void GameInst::SetItemFlag(const Ref<UIZintText>& text, const Ref<UIZintImage>& background, float saleBonus, eStoreItemFlag flag)
{
    StoreCell::ShowRibbon(text, background, flag, saleBonus);
}

void GameInst::SetItemValue(const Ref<UIZintText>& text, const StoreReward& reward, uint64_t value)
{
    StoreCell::ShowAmount(text, reward, value);
}

void GameInst::SetItemPrice(const StoreItemDef& item, const Ref<UIZintImage>& priceIcon, const Ref<UIZintText>& priceText)
{
    StoreCell::ShowPrice(item, priceIcon, priceText);
}

// What an item gives

bool GameInst::CanHaveSales(const StoreItemDef& item, eReward reward)
{
    return item.Type != eStoreItemType::GoldAds && reward != eReward::Pet;
}

uint64_t GameInst::GetRewardValueRaw(const StoreReward& reward)
{
    if (GetIsCurrencyReward(reward.Type))
        return GetCurrencyAmount(reward.Type, double(reward.Value));
    const bool isSold = reward.Type == eReward::Scrolls || reward.Type == eReward::Pet || reward.Type == eReward::Costume;
    return isSold ? Truncate<uint64_t>(reward.Value) : 0;
}

void GameInst::GetItemRewardValue(
    const StoreItemDef& item, const StoreReward& reward, uint64_t& rawValue, uint64_t& saleValue, float& salePercent)
{
    // A costume's value says which costume it is, so a sale must not change it.
    const bool takesSale = CanHaveSales(item, reward.Type) && reward.Type != eReward::Costume;
    rawValue = GetRewardValueRaw(reward);
    salePercent = takesSale ? Server->CurrentSale->GetSaleAmount(item.Subtype) : 0;
    saleValue = rawValue + Round<uint64_t>(salePercent * float(rawValue));
}

uint64_t GameInst::GetItemRewardValue(const StoreItemDef& item, const StoreReward& reward)
{
    uint64_t rawValue = 0, saleValue = 0;
    float salePercent = 0;
    GetItemRewardValue(item, reward, rawValue, saleValue, salePercent);
    return saleValue;
}

static void ReportConversion(GameMetrics& metrics, eStoreItemSubtype subtype)
{
    const std::string name(EnumName(subtype));
    const std::string tier = name.substr(name.find('_') + 1);
    if (name.starts_with("GoldConvert_"))
        metrics.SubmitConvertGold(tier);
    else if (name.starts_with("MasteryConvert_"))
        metrics.SubmitConvertMP(tier);
}

void GameInst::RewardItem(const Ref<StoreItemDef>& item, eRewardSource source)
{
    if (!item || item->Rewards.empty())
        return;
    ReportConversion(*Metrics, item->Subtype);
    for (const Ref<StoreReward>& reward : item->Rewards)
        GiveReward(*reward, GetItemRewardValue(*item, *reward), source);
    const Ref<ChestInst> chest = BuildRewardsChest(*item);
    using enum eStoreItemType;
    if (item->Type == GemBundle || item->Type == GoldConvert || item->Type == MasteryConvert)
        chest->OverrideIcon = item->IconBig;
    UI->ShowRewards(chest, GameCode::TOKEN("g_rewards"));
    SaveGame(true);
}

// Paying for an item

// Returns a function that is true for as long as the screen that is on top now keeps its objects.
static std::function<bool()> WhileTopScreenLives()
{
    const Ref<UIElement> screen = GameCode::UI->GetActiveElement();
    if (!screen)
        return [] { return true; };
    return [objects = screen->T] { return bool(objects); };
}

static void BookPurchase(SavedData& save, const StoreItemDef& item)
{
    ++save.PurchasedItems[size_t(item.Subtype)];
    save.DisableAds = true;
    save.SpendTotal += item.PriceValue;
    const int day = save.DayAge;
    if (day >= 1 && day <= 14)
        (day == 1          ? save.First24HoursSpend
                : day <= 3 ? save.First3DaysSpend
                : day <= 7 ? save.First7DaysSpend
                           : save.First14DaysSpend)
            += item.PriceValue;
}

void GameInst::BuyStoreItem(const Ref<StoreItemDef>& item, RewardFunction reward)
{
    const auto answered = [item, reward, isAskerThere = WhileTopScreenLives()](bool isConfirmed) {
        if (!isConfirmed || !GameCode::Game)
            return;
        BookPurchase(*GameCode::Game->SaveData, *item);
        if (reward && isAskerThere())
            reward(item, eRewardSource::IAP);
        else
            GameCode::Game->RewardItem(item, eRewardSource::IAP);
    };
    Till::Ask(*item, answered);
}

// Returns the smallest pack that covers what is missing, or else the largest one.
static Ref<StoreItemDef> ChooseOffer(eStoreItemType type, eReward reward, uint64_t missing)
{
    List<Ref<StoreItemDef>> packs = GameCode::Datas->StoreItems;
    std::erase_if(packs, [&](const Ref<StoreItemDef>& item) {
        return item->IsDisabled || item->Type != type || item->Rewards.empty() || item->FirstReward()->Type != reward;
    });
    if (packs.empty())
        return nullptr;
    const auto amountOf = [](const Ref<StoreItemDef>& item) { return Truncate<uint64_t>(item->FirstReward()->Value); };
    std::ranges::stable_sort(packs, {}, amountOf);
    const auto enough = std::ranges::lower_bound(packs, missing, {}, amountOf);
    return enough == packs.end() ? packs.back() : *enough;
}

void GameInst::ShowNECOffer(eCurrency currency, uint64_t price, std::function<void()> onGivenRewards)
{
    const bool isGems = currency == eCurrency::Gems;
    if ((!isGems && currency != eCurrency::Tokens) || HasCurrency(currency, price))
        return;
    const eStoreItemType type = isGems ? eStoreItemType::GemBundle : eStoreItemType::TokenBundle;
    const Ref<StoreItemDef> item = ChooseOffer(type, isGems ? eReward::Gems : eReward::Tokens, price - GetCurrency(currency));
    if (!item) {
        GameCode::fatal(fmt::format("No offers available to make an offer of type: {}", EnumName(type)));
        return;
    }
    const Ref<UIGemOfferContent> content = New<UIGemOfferContent>();
    content->Currency = currency;
    content->StoreItem = item;
    content->OnGivenRewards = [onGivenRewards, isAskerThere = WhileTopScreenLives()] {
        if (onGivenRewards && isAskerThere())
            onGivenRewards();
    };
    UI->ShowElement(eUIElement::GemOffer, content);
}

void GameInst::ShowGemOffer(uint64_t price, std::function<void()> onGivenRewards)
{
    ShowNECOffer(eCurrency::Gems, price, std::move(onGivenRewards));
}
