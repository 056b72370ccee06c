/*
 * Fills one cell of the store from a catalogue item and the amounts worked out by the caller. Show
 * picks the button's colour and the picture, then leaves the amount, the struck old amount, the
 * ribbon and the price to the other functions. These take single labels and images, so they also
 * work without a whole cell. Cells may be filled again, so what an earlier item could have left
 * behind is mostly set anew or hidden.
 */
#include "UI/Parts/StoreCell.h"
#include "Data/Defs/CostumeDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/StoreReward.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIStoreCellRefs.h"
#include "UI/Parts/PriceButton.h"
#include "UI/Parts/Shown.h"

constexpr int SaleTextSize = 7, PraiseTextSize = 5;
constexpr float StrikePerLetter = 4;

// Gives the currency an item hands out, for the small icon beside the amount. Items that sell
// something else, such as costumes, give nothing.
static std::optional<eCurrency> CurrencySoldAs(eStoreItemType type)
{
    if (type == eStoreItemType::GemBundle)
        return eCurrency::Gems;
    if (type == eStoreItemType::GoldConvert || type == eStoreItemType::GoldAds)
        return eCurrency::Gold;
    if (type == eStoreItemType::MasteryConvert)
        return eCurrency::MP;
    if (type == eStoreItemType::TokenBundle)
        return eCurrency::Tokens;
    return {};
}

void StoreCell::Show(const UIStoreCellRefs& cell, const Ref<UIZintText>& priceText, const StoreItemDef& item, Amount amount)
{
    GameUI& ui = *GameCode::UI;
    // The item must have a first reward; both the costume's picture and the amount are read from
    // it.
    const StoreReward& reward = *item.FirstReward();
    ui.SetButtonType(cell.BuyButton, item.Type == eStoreItemType::GoldAds ? "Blue" : "Green");
    cell.ItemIcon->SetSprite(item.IsCostume() ? CostumeDef::Get(eCostume(reward.Value))->GetIcon() : ui.GetSprite(item.IconBig));
    cell.ItemIcon->SetNativeSize();
    ShowAmount(cell.ValueText, reward, amount.OnSale);
    ShowOldAmount(cell, amount);
    // A running sale takes the place of the item's own flag: a best value with a bonus of 0.25
    // shows the sale ribbon until the bonus is 0 again.
    ShowRibbon(cell.FlagText, cell.FlagBG, amount.SaleBonus > 0 ? eStoreItemFlag::Sale : item.Flag, amount.SaleBonus);
    SetShown(cell.ValueIcon, !item.IsCostume());
    // For an item without a currency the icon keeps the sprite it had.
    if (const std::optional<eCurrency> currency = CurrencySoldAs(item.Type))
        cell.ValueIcon->SetSprite(GameCode::GetCurrencyIcon(*currency));
    ShowPrice(item, cell.PriceIcon, priceText);
}

void StoreCell::ShowOldAmount(const UIStoreCellRefs& cell, Amount amount)
{
    const std::string text = GameCode::TEXT_K(amount.Raw);
    SetShown(cell.ValueStrikedText, amount.SaleBonus > 0);
    cell.ValueStrikedText->SetText(text);
    cell.StrikeLine->transform().SetSizeDelta({StrikePerLetter * float(text.size()), 1});
}

void StoreCell::ShowRibbon(const Ref<UIZintText>& text, const Ref<UIZintImage>& ribbon, eStoreItemFlag flag, float saleBonus)
{
    const GameUI& ui = *GameCode::UI;
    const auto show = [&](Color color, int size, std::string words) {
        ribbon->SetColor(color);
        text->SetSize(size);
        text->SetText(std::move(words));
    };
    // Without a flag, text and ribbon are hidden and keep their old words and colour unseen.
    SetShown(text, flag != eStoreItemFlag::Nothing);
    SetShown(ribbon, flag != eStoreItemFlag::Nothing);
    // A sale leaves a fade running on the text. It is ended and the alpha put back to 1 first, or
    // the next ribbon on this cell could stay half faded.
    GameCode::JuiceClearRecord(text);
    text->SetAlpha(1);
    switch (flag) {
    case eStoreItemFlag::Nothing:
        break;
    case eStoreItemFlag::MostPopular:
        show(ui.Banner_MostPopularColor, PraiseTextSize, GameCode::TOKEN("shop_mostcommon"));
        break;
    case eStoreItemFlag::BestValue:
        show(ui.Banner_BestValueColor, PraiseTextSize, GameCode::TOKEN("shop_bestvalue"));
        break;
    case eStoreItemFlag::Sale:
        show(ui.Banner_SaleColor, SaleTextSize, GameCode::TOKEN("x_bonus", GameCode::TEXT100(saleBonus)));
        GameCode::JuiceFadeItRetro(text, 1, 0.777f, 0.666f, eTime::Real);
        break;
    }
}

void StoreCell::ShowAmount(const Ref<UIZintText>& label, const StoreReward& reward, uint64_t value)
{
    // A SubValue of -1 gives the value of each kind, so the label shows the total: with 3 kinds, a
    // value of 5 would count as 15.
    const bool isOfEveryKind = reward.Type == eReward::Scrolls && reward.SubValue == -1;
    const uint64_t count = isOfEveryKind ? value * uint64_t(eScroll::Count) : value;
    label->SetText(reward.Type == eReward::Costume ? "" : "+" + GameCode::TEXT_K(count));
}

void StoreCell::ShowPrice(const StoreItemDef& item, const Ref<UIZintImage>& icon, const Ref<UIZintText>& label)
{
    // An advertisement has no price to write, so the label goes and the icon alone tells how to
    // pay. For money it is the other way round.
    SetShown(label, item.PriceType != eStorePrice::Ads);
    if (icon)
        SetShown(icon, !item.IsSoldForMoney());
    switch (item.PriceType) {
    case eStorePrice::Money:
        label->SetText(item.GetPriceString());
        break;
    case eStorePrice::Gems:
        PriceButton{label, eCurrency::Gems, uint64_t(item.PriceValue)}.Show(icon);
        break;
    case eStorePrice::Ads:
        label->SetText("");
        if (icon)
            icon->SetSprite(GameCode::UI->GetSprite("Icon_VideoAd"));
        break;
    }
    // This comes after the switch because the sprite chosen there decides the native size.
    if (icon)
        icon->SetNativeSize();
}
