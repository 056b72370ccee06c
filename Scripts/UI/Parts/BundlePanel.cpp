/*
 * Fills a bundle's panel with its saving, price and rewards, switches it to its owned or sold-out
 * look, and hands over the rewards once they are bought. The display functions write straight into
 * the panel they are given, so the last call decides what a label shows. RewardLook supplies the
 * name, icon and rarity that the texts and frames are made from.
 */
#include "UI/Parts/BundlePanel.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/StoreReward.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIBundleColumnRefs.h"
#include "UI/Parts/FramedReward.h"
#include "UI/Parts/Shown.h"

void BundlePanel::ShowOffer(const UIBundleColumnRefs& panel, const StoreItemDef& item)
{
    panel.SavingValue->SetText(GameCode::TOKEN("g_savings", item.DealValue));
    panel.BuyPrice->SetText(item.GetPriceString());
}

void BundlePanel::PulseSavings(const UIBundleColumnRefs& panel)
{
    GameCode::JuiceFadeItRetro(panel.SavingValue, 1, 0.6f, 0.666f, eTime::Real);
}

void BundlePanel::SetBuyable(const UIBundleColumnRefs& panel, bool isBuyable)
{
    // Uses the first dim alone, while ShowSoldOut() turns on all of them.
    SetShown(panel.RewardDims[0], !isBuyable);
    panel.BuyButton->Interactable = isBuyable;
}

void BundlePanel::ShowOwned(const UIBundleColumnRefs& panel)
{
    SetBuyable(panel, false);
    // Takes the place of the price, so a later ShowOffer() would bring the price back while the
    // button stays off.
    panel.BuyPrice->SetText(GameCode::TOKEN("g_owned"));
}

// The text and the icon share one index, while the frame has its own, so a panel may number its
// frames differently from its rewards.
void BundlePanel::ShowReward(const UIBundleColumnRefs& panel, const Ref<StoreReward>& reward, int place, int frame)
{
    panel.RewardValues[size_t(place)]->SetText(RewardText(reward));
    FramedReward{.Icon = panel.RewardIcons[size_t(place)]}.Show(RewardLook::Of(reward));
    ShowFrame(panel, reward, frame);
}

void BundlePanel::ShowFrame(const UIBundleColumnRefs& panel, const Ref<StoreReward>& reward, int frame)
{
    // A reward without a rarity leaves the frame as it was.
    if (const std::optional<eRarity> rarity = RewardLook::Of(reward).Rarity)
        FramedReward{.Frame = panel.RewardFrames[size_t(frame)]}.ShowRarity(*rarity);
}

std::string BundlePanel::RewardText(const Ref<StoreReward>& reward)
{
    if (!reward)
        return {};
    // Called only in the cases that need a name, so the others skip the lookup.
    const auto name = [&] { return RewardLook::Of(reward).Name; };
    switch (reward->Type) {
    case eReward::Gold:
        return "+" + GameCode::TEXT_K(reward->Value);
    case eReward::Tokens:
        return fmt::format("+{}", reward->Value);
    case eReward::Scrolls:
        // A negative SubValue means scrolls of all kinds; otherwise the kind is named, as in "name
        // x10" for a value of 10.
        return reward->SubValue < 0 ? GameCode::TOKEN("all_scrolls_x", reward->Value)
                                    : fmt::format("{} x{}", name(), reward->Value);
    case eReward::Pet:
        return GameCode::TOKEN("pet_name_x", name());
    case eReward::Costume:
        return name();
    // These kinds get an empty text. Listing them instead of using a default lets a compiler warn
    // when a new kind is added.
    case eReward::Gems:
    case eReward::MP:
    case eReward::Gears:
    case eReward::Chests:
    case eReward::Level:
    case eReward::Ability:
    case eReward::Count:
        break;
    }
    return {};
}

void BundlePanel::ShowSoldOut(const UIBundleColumnRefs& panel)
{
    for (const Ref<UIZintText>& label : panel.RewardValues)
        label->SetText("");
    // A panel may lack some of these labels, hence the check for each.
    for (const Ref<UIZintText>& label : {panel.SavingValue, panel.BuyPrice, panel.PetLevelValue})
        if (label)
            label->SetText("");
    for (const Ref<UIZintImage>& dim : panel.RewardDims)
        SetShown(dim, true);
    panel.BuyButton->Interactable = false;
}

void BundlePanel::GiveAndReveal(const List<Ref<StoreReward>>& rewards, uint64_t gold, eRewardSource source)
{
    GameInst& game = *GameCode::Game;
    // For gold, the caller's amount replaces the reward's own value.
    for (const Ref<StoreReward>& reward : rewards)
        game.GiveReward(*reward, reward->Type == eReward::Gold ? gold : Truncate<uint64_t>(reward->Value), source);
    const Ref<ChestInst> chest = game.BuildRewardsChest(rewards);
    // The chest is built from the same rewards, so its gold entry needs the caller's amount too,
    // or the screen would show a different sum from the one given. A negative index means there is
    // no gold.
    if (const int entry = chest->RewardTypes.IndexOf(eReward::Gold); entry >= 0)
        chest->RewardValues[size_t(entry)] = gold;
    game.UI->ShowRewards(chest, GameCode::TOKEN("g_rewards"));
    // Saved after the rewards are given, so that the save includes them.
    game.SaveGame(true);
}
