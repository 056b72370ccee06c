/*
 * Shows one bundle with its rewards, price and countdown, and hands the rewards over once it is
 * paid for. SetContent() looks up the store item for the requested bundle, and the display and the
 * purchase both rest on the StoreData it leaves behind. The places of the rewards are recorded
 * once on loading, because laying out a bundle moves them. Both kinds of payment end in
 * RewardBundle(): gems reach it at once, money through the callback given to BuyStoreItem().
 * Tick() keeps the countdown going until the saved bundle is no longer active.
 */
#include "UI/Offers/UISpecialOffer.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Data/eCostume.h"
#include "Data/eRewardSource.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameAudio.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UISpecialOfferRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/PriceButton.h"
#include "UI/Parts/Shown.h"
#include "UI/Parts/TimeLeft.h"
#include "UI/Parts/TurningShine.h"

#include <numeric>

using GameCode::Game, GameCode::TOKEN;

// What each place of the template is for.
constexpr std::array Places{eReward::Scrolls, eReward::Gold, eReward::Gems, eReward::MP, eReward::Pet, eReward::Costume};
// Goes only into the label of a pet reward; ShowReward() takes no level from the reward itself.
constexpr int StarterPetLevel = 5;

void UISpecialOffer::OnLoaded()
{
    UIElement::OnLoaded();
    // Starts from an empty list, since the indices must match the template's places and Arrange()
    // averages over all the positions. They are read here, before Arrange() first moves a place;
    // read later, they would be those of the previous layout.
    RewardPositions.clear();
    for (const Ref<RectTransform>& place : Refs()->RewardTransforms)
        RewardPositions.push_back(place->LocalPosition());
}

void UISpecialOffer::SetCallbacks()
{
    SetCloseButton(Refs()->CloseButton, eAudio::UIClose);
    Refs()->BuyButton->SetCallback([this] { ClickedBuy(); }).SetClickSFX(eAudio::UIClickPositive);
}

void UISpecialOffer::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Closed)
        SetShown(Refs()->ItemShine, false); // hiding the shine ends its turning
}

bool UISpecialOffer::GetIsBundleActive() const
{
    return Game->SaveData->Bundle->IsActive();
}

void UISpecialOffer::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const Ref<UISpecialOfferContent> content = Content();
    BundleData = content ? GameCode::Server->Settings->StoreBundles->GetBundle(content->BundleType) : nullptr;
    StoreData = content ? GameCode::Datas->GetStoreItem(content->BundleType) : nullptr;
    Refs()->BuyButton->Interactable = bool(StoreData);
    // Without a store item the window keeps whatever it showed before; the button is already off,
    // and ClickedBuy() checks for the item too.
    if (!StoreData)
        return;
    if (!GetIsBundleActive())
        GameCode::fatal("Bundle should be active at this point with valid data");
    // Must come before the turning starts: the last closing hid the shine, which ended its
    // turning.
    SetShown(Refs()->ItemShine, true);
    StartTurningShine(*this, Refs()->ItemShine);
    SetBundleContent();
}

void UISpecialOffer::SetBundleContent()
{
    const UISpecialOfferRefs& views = *Refs();
    Game->SaveData->SeenStarterBundle = true;
    views.ItemIcon->SetSprite(GameCode::UI->GetSprite(StoreData->IconBig));
    views.ItemIcon->SetNativeSize();
    views.OfferText->SetText(TOKEN("starter_bundle_name"));
    GameCode::JuiceFadeItRetro(views.OfferText, 0.5f, 1, 0.5f, eTime::Real);
    Game->SetItemPrice(*StoreData, views.PriceIcon, views.PriceText);
    views.DealText->SetText(TOKEN("g_savings", StoreData->DealValue));
    ShowTime(true);
    // Back to the value of a new window, so that no seconds from an earlier showing carry over
    // into this countdown.
    shownSeconds = -1;
    SetBundleTimer();
    for (const Ref<UIZintImage>& decoration : views.Decorations)
        SetShown(decoration, !StoreData->HideDecorations);

    // ShowReward() only turns places on, so a place used by the previous bundle would stay visible
    // without this.
    for (const Ref<RectTransform>& place : views.RewardTransforms)
        SetShown(place, false);
    List<Ref<RectTransform>> shown;
    // The list follows the order of the item's rewards, not that of Places, so the first reward
    // shown takes the first position of the layout.
    for (const Ref<StoreReward>& reward : StoreData->Rewards)
        if (const Ref<RectTransform> place = ShowReward(*reward))
            shown.push_back(place);
    Arrange(shown);
}

Ref<RectTransform> UISpecialOffer::ShowReward(const StoreReward& reward)
{
    // The index found here also picks the label and the transform, so Places, ValueTexts and
    // RewardTransforms must keep the same order: gems, for example, use number 2 in all three. A
    // type that is not listed gives Places.size().
    const size_t index = size_t(std::ranges::find(Places, reward.Type) - Places.begin());
    if (index == Places.size()) {
        GameCode::fatal(fmt::format("Unsupported reward type for bundle: {}", EnumName(reward.Type)));
        return nullptr;
    }
    // A reward with nothing to give keeps its place hidden and is not counted in the layout.
    if (reward.Value <= 0)
        return nullptr;
    const Ref<UIZintText> label = Refs()->ValueTexts[index];
    if (reward.Type == eReward::Costume)
        label->SetText(TOKEN("costume_name_13"));
    else if (reward.Type == eReward::Pet)
        label->SetText(TOKEN("petcard_of_level_x", StarterPetLevel));
    else
        Game->SetItemValue(label, reward, Game->GetItemRewardValue(*StoreData, reward));
    SetShown(Refs()->RewardTransforms[index], true);
    return Refs()->RewardTransforms[index];
}

// The first four positions are the corners of a block.
void UISpecialOffer::Arrange(const List<Ref<RectTransform>>& shown) const
{
    const List<Vec3>& at = RewardPositions;
    const auto between = [&](size_t a, size_t b) { return (at[a] + at[b]) / 2; };
    const Vec3 middle = std::accumulate(at.begin(), at.end(), Vec3{}) / float(at.size());
    // The row is picked by the number of rewards shown. If the corners are (-50, 50), (50, 50),
    // (-50, -50) and (50, -50), two rewards stand at (-50, 0) and (50, 0), and the last of three
    // at (0, -50). The whole table is built on each call, so at least four positions must have
    // been recorded, even for a single reward.
    const List<List<Vec3>> byCount{
        {}, {middle}, {between(0, 2), between(1, 3)}, {at[0], at[1], between(2, 3)}, {at[0], at[1], at[2], at[3]}};
    // Five or more rewards have no row here, and their places stay where they are.
    if (shown.size() >= byCount.size())
        return;
    for (size_t i = 0; i < shown.size(); ++i)
        shown[i]->SetLocalPosition(byCount[shown.size()][i]);
}

// The time that is left

void UISpecialOffer::ShowTime(bool value)
{
    SetShown(Refs()->TimeText, value);
    SetShown(Refs()->TimeBG, value);
}

void UISpecialOffer::SetBundleTimer()
{
    TimeLeft::Tick(
        Refs()->TimeText, shownSeconds, "shop_offer_ends_in", Game->SaveData->Bundle->ShowSecondsLeft(), eTimeFormat::Units);
}

void UISpecialOffer::Tick(float dt)
{
    UIElement::Tick(dt);
    // When the bundle runs out, only the time disappears; the window stays open.
    if (GetIsBundleActive())
        SetBundleTimer();
    else
        ShowTime(false);
}

// Buying it

void UISpecialOffer::ClickedBuy()
{
    if (!StoreData)
        return;
    const PriceButton price{Refs()->PriceText, eCurrency::Gems, uint64_t(StoreData->PriceValue)};
    // An item sold for neither money nor gems does nothing here. The kind of price is tested
    // before PayOrOffer(), so no gems are asked for an item with another kind of price.
    if (StoreData->IsSoldForMoney()) {
        // Nothing is given on this line: the rewards follow when BuyStoreItem() calls back with
        // the item and the source.
        Game->BuyStoreItem(StoreData, std::bind_front(&UISpecialOffer::RewardBundle, this));
    } else if (StoreData->IsSoldForGems() && price.PayOrOffer()) {
        RewardBundle(StoreData, eRewardSource::GemConvert);
        price.Show();
        Game->Audio->Play(eAudio::UiGemSpend);
    }
}

// Lets the next tick of the offers show the first of the tiered bundles.
static void MoveOnFromStarter(SavedBundle& offer)
{
    offer.ShowTime_Unix = offer.WaitTime_Unix = offer.Refresh_Unix = 0;
    offer.Found_On_Session = -1;
    offer.State = eBundleState::Waiting;
    GameBattle::REFRESH_AND_SHOW_BUNDLE_POPUP = true;
}

void UISpecialOffer::RewardBundle(const Ref<StoreItemDef>& item, eRewardSource source)
{
    SavedData& save = *Game->SaveData;
    // An item without rewards is not counted as a purchase. When IncPurchaseCount() returns false,
    // the offer and its window stay; when it returns true, the offer ends, but the rewards below
    // are still given.
    if (!item->Rewards.empty() && save.Bundle->IncPurchaseCount(item->Subtype)) {
        save.Bundle->KillSelf();
        GameCode::UI->RemoveActionItem(eActionItem::SpecialOffer);
        Close();
    }
    Game->RewardItem(item, source);
    // Checked after the rewards are in, so a pet that they equipped would not be replaced.
    if (save.EquippedPet == ePet::None)
        Game->SetEquippedPet(ePet::Pup);
    // Dresses only a player who wears no costume and has not seen the costume tip, so a costume
    // already chosen is kept.
    if (!save.HasCostumeEquipped() && !Game->Tips->IsSeen(eTip::Costumes)) {
        save.EquipCostume(eCostume::Fancy);
        Game->Player->ApplyGearVisuals();
        Game->Player->UpdateGearSprites();
        // Runs after KillSelf(), so the values written here replace what that call left in the
        // record, and the save below includes them.
        if (item->Subtype == eStoreItemSubtype::SpecialBundle_6)
            MoveOnFromStarter(*save.Bundle);
    }
    Game->SaveGame(false); // the purchase has saved the game before these last steps
}
