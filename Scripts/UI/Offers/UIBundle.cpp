/*
 * Sells bundles in a fixed number of panels, each stepping through the server's bundle groups on
 * its own. UpdatePanels reads the saved group of each panel, stores the item type in Items and
 * fills the panel. A tap moves the saved group on where due and starts the purchase; RewardBundle
 * runs when the purchase reports back, gives the contents and draws the panels again. Progress
 * lives in the saved bundle, not in the window. While there is no offer, Tick keeps asking the
 * window to close.
 */
#include "UI/Offers/UIBundle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Data/eAnimTag.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIBundlePanelRefs.h"
#include "Presentation/Views/UIBundleRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/BundlePanel.h"
#include "UI/Parts/PetPreview.h"
#include "UI/Parts/Shown.h"
#include "UI/Parts/TimeLeft.h"

using GameCode::Game;
using GameCode::TOKEN;

constexpr int LargePanel = 2;
constexpr uint64_t GoldForALevel = 2500;
constexpr int MostScrollLines = 10;

static const List<eReward> SpecialRewards{eReward::Scrolls, eReward::Pet, eReward::Costume};

static const List<Ref<BundleDefGroup>>& Groups()
{
    return GameCode::Server->Settings->StoreBundles->BundleList;
}

static bool IsPet(const Ref<StoreReward>& reward)
{
    return reward && reward->Type == eReward::Pet;
}

static uint64_t RawGold(const StoreItemDef& item) // without the bonus of a sale
{
    const Ref<StoreReward> gold = item.GetReward(eReward::Gold);
    return gold ? Game->GetRewardValueRaw(*gold) : 0;
}

static bool IsSoldOut(const StoreItemDef& item)
{
    return Game->SaveData->Bundle->GetTracker(item.Subtype).IsDead();
}

// The level a pet reaches with this reward, which brings SubValue + 1 levels. A pet at level 4
// with SubValue 2 ends at 7. The result may exceed MaxLevel, so callers cap it or show the maxed
// text.
static int LevelAfter(const StoreReward& pet)
{
    return Game->SaveData->GetPetLevel(ePet(pet.Value)) + pet.SubValue + 1;
}

static std::string LevelOrMaxed(const StoreReward& pet)
{
    return LevelAfter(pet) >= SavedPet::MaxLevel ? TOKEN("g_maxed") : TOKEN("level_x", LevelAfter(pet));
}

// Shows a pet's level on a plate. Without a text, it hides the plate, and the icon stands in the middle of its frame.
static void ShowPetLevel(
    const Ref<UIZintImage>& plate, const Ref<UIZintText>& label, const Ref<UIZintImage>& icon, const std::string& text)
{
    SetShown(plate, !text.empty());
    SetShown(label, !text.empty());
    label->SetText(text);
    // Set in both cases, because the panel is reused and the icon may still be shifted from a
    // previous pet.
    icon->transform().SetAnchoredPosition({0, text.empty() ? 0 : UIBundle::PETOFFSET});
}

static void FillSmallPanel(const UIBundlePanelRefs& panel, const StoreItemDef& item)
{
    const SavedData& save = *Game->SaveData;
    // A small panel may have no special reward, so reward can be null; IsPet and the costume test
    // both check for that.
    const Ref<StoreReward> reward = item.GetReward(SpecialRewards);
    BundlePanel::ShowReward(panel, reward, 0, 0);
    panel.RewardValues[1]->SetText("+" + GameCode::TEXT_K(RawGold(item)));
    ShowPetLevel(panel.PetLevelBG, panel.PetLevelValue, panel.RewardIcons[0], IsPet(reward) ? LevelOrMaxed(*reward) : "");
    const bool isOwned = IsPet(reward) ? save.IsPetMaxed(ePet(reward->Value))
                                       : reward && reward->Type == eReward::Costume && save.HasCostume(eCostume(reward->Value));
    // Comes before ShowOwned, so the owned look has the last word when the reward is already maxed
    // or owned.
    BundlePanel::SetBuyable(panel, !IsSoldOut(item));
    if (isOwned)
        BundlePanel::ShowOwned(panel);
}

// Splits the rewards of the large panel. Its first frame stands for all scrolls, the second one shows another reward.
static std::pair<List<Ref<StoreReward>>, Ref<StoreReward>> SplitRewards(const StoreItemDef& item)
{
    List<Ref<StoreReward>> first;
    // Collects at most ten scroll rewards, each of which becomes one line of text in the first
    // frame.
    for (const Ref<StoreReward>& reward : item.Rewards)
        if (reward->Type == eReward::Scrolls && first.Count() < MostScrollLines)
            first.push_back(reward);
    if (const Ref<StoreReward> special = item.GetReward(SpecialRewards); first.empty() && special)
        first.push_back(special);
    Ref<StoreReward> second = item.GetReward(SpecialRewards, first);
    // If only scrolls were found, the last one moves to the second frame. Three scroll rewards
    // give two lines in the first frame and one reward in the second; a single one stays where it
    // is and the second frame gets null.
    if (!second && first.Count() > 1) {
        second = first.back();
        first.pop_back();
    }
    return {first, second};
}

static void FillLargePanel(const UIBundlePanelRefs& panel, const StoreItemDef& item)
{
    const auto [firsts, second] = SplitRewards(item);
    const Ref<StoreReward> first = firsts.empty() ? nullptr : firsts.front();
    BundlePanel::PulseSavings(panel);
    // Includes the gold for surplus pet levels, so the panel promises the amount that RewardBundle
    // later gives.
    panel.RewardValues[0]->SetText("+ " + GameCode::TEXT_K(UIBundle::GetGoldCompensation(first, second, RawGold(item))));

    BundlePanel::ShowReward(panel, first, 1, 0);
    std::string lines;
    for (const Ref<StoreReward>& reward : firsts)
        lines += (lines.empty() ? "" : "\n") + BundlePanel::RewardText(reward);
    panel.RewardValues[1]->SetText(lines);
    ShowPetLevel(panel.PetLevelFirstBG, panel.PetLevelFirstValue, panel.RewardIcons[1],
        IsPet(first) ? TOKEN("level_x", std::min(SavedPet::MaxLevel, LevelAfter(*first))) : "");

    // The icon may still be playing a pet of the previous bundle, so the loop ends before another
    // reward is shown there.
    PetPreview::Stop(panel.RewardIcons[2]);
    BundlePanel::ShowReward(panel, second, 2, 1);
    ShowPetLevel(panel.PetLevelBG, panel.PetLevelValue, panel.RewardIcons[2], IsPet(second) ? LevelOrMaxed(*second) : "");
    if (IsPet(second))
        PetPreview::Loop(panel.RewardIcons[2], *PetDef::Get(ePet(second->Value)), eAnimTag::Idle);

    BundlePanel::SetBuyable(panel, !IsSoldOut(item));
    SetShown(panel.RewardDims[1], IsSoldOut(item));
}

void UIBundle::UpdatePanels()
{
    // Runs before the groups are read, since it may move panels on from bundles that are dead or
    // maxed.
    hasOffer = Game->TryIncrementingBundlesIfDeadOrMaxed(true);
    for (int i = 0; i < SavedBundle::PanelCount; ++i) {
        const UIBundlePanelRefs& panel = *Refs()->PanelRefs[size_t(i)];
        // A reference into the save, so the reset below also corrects the stored index. It is
        // needed when the server's list has become shorter than the saved position.
        int& group = Game->SaveData->Bundle->PanelIndex(i);
        if (hasOffer && (group < 0 || group >= Groups().Count()))
            group = 0;
        Items[size_t(i)] = hasOffer ? Groups()[size_t(group)]->Items()[size_t(i)]->Type : eStoreItemSubtype::None;
        const Ref<StoreItemDef> item = GameCode::Datas->GetStoreItem(Items[size_t(i)]);
        // Without an offer the type is None. A type with no store item shows the panel as sold out
        // and leaves the other panels alone.
        if (!item) {
            BundlePanel::ShowSoldOut(panel);
            continue;
        }
        BundlePanel::ShowOffer(panel, *item);
        (i == LargePanel ? FillLargePanel : FillSmallPanel)(panel, *item);
    }
}

// Adds 2500 gold for each level by which the pet's current level plus SubValue exceeds MaxLevel.
// Three levels too many turn 1000 gold into 1000 + 3 * 2500 = 8500. At or below the maximum, and
// for rewards without a pet, the gold stays unchanged.
uint64_t UIBundle::GetGoldCompensation(const Ref<StoreReward>& firstReward, const Ref<StoreReward>& secondReward, uint64_t gold)
{
    const Ref<StoreReward> pet = IsPet(firstReward) ? firstReward : secondReward;
    if (!IsPet(pet))
        return gold;
    const int surplus = Game->SaveData->GetPetLevel(ePet(pet->Value)) + pet->SubValue - SavedPet::MaxLevel;
    return gold + GoldForALevel * uint64_t(std::max(surplus, 0));
}

void UIBundle::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    Refs()->WindowTitle->SetText(TOKEN("bundle_title"));
    // Drops the time cached during an earlier showing.
    TimeCache = -1;
    UpdatePanels();
}

void UIBundle::SetCallbacks()
{
    Refs()->CloseButton->SetCallback([this] { ClickedClose(); });
    for (int i = 0; i < SavedBundle::PanelCount; ++i)
        Refs()->PanelRefs[size_t(i)]->BuyButton->SetCallback([this, i] { ClickedBuyBundle(i); });
}

void UIBundle::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Closed)
        Game->Player->RebuildAttribsCache();
}

void UIBundle::Tick(float dt)
{
    UIElement::Tick(dt);
    if (!IsClosed())
        TickBundleTimerUI(Game->SaveData->Bundle->ShowSecondsLeft());
    if (!hasOffer)
        Close(); // called in each frame, because only a fully open screen can close
}

void UIBundle::TickBundleTimerUI(int timeLeft)
{
    TimeLeft::Tick(Refs()->TimerValue, TimeCache, "event_bundle_ends_in", timeLeft, eTimeFormat::Units);
}

// The panel shows its next bundle after the tap, even if the player does not pay in the end.
void UIBundle::ClickedBuyBundle(int panelIndex)
{
    const eStoreItemSubtype type = Items.at(size_t(panelIndex));
    const Ref<StoreItemDef> item = GameCode::Datas->GetStoreItem(type);
    if (!item)
        return;
    SavedBundle& saved = *Game->SaveData->Bundle;
    BundleTracker& tracker = saved.GetTracker(type);
    // Counts taps, whereas PurchaseCount rises only in RewardBundle, after the purchase has gone
    // through.
    ++tracker.OneTimePurchases;
    // The + 1 stands for the purchase now starting. With a maximum of 3 and two finished
    // purchases, 2 + 1 reaches it and the panel moves on.
    if (tracker.ShouldCycle() || tracker.PurchaseCount + 1 >= tracker.PurchaseCountMax) {
        tracker.OneTimePurchases = 0;
        saved.BoughtThisShowing(panelIndex) = true;
        // A result of -1 means there is no next bundle, and the panel keeps its group.
        if (const int next = Game->GetNextBundleIndex(saved.PanelIndex(panelIndex), Groups(), panelIndex); next != -1)
            saved.PanelIndex(panelIndex) = next;
    }
    // Captures the type from before the change of group, so the purchase is counted on the tracker
    // of the bundle that was tapped.
    Game->BuyStoreItem(item, [this, panelIndex, type](const Ref<StoreItemDef>& bought, eRewardSource source) {
        RewardBundle(panelIndex, *bought, source, type);
    });
}

void UIBundle::RewardBundle(int panelIndex, const StoreItemDef& item, eRewardSource source, eStoreItemSubtype itemType)
{
    SavedData& save = *Game->SaveData;
    ++save.Bundle->GetTracker(itemType).PurchaseCount;
    List<Ref<StoreReward>> rewards = item.Rewards;
    uint64_t gold = RawGold(item);
    if (const Ref<StoreReward> pet = item.GetReward(eReward::Pet); pet && panelIndex == LargePanel) {
        // Worked out before the rewards are given, because it depends on the pet's level before
        // the purchase.
        gold = GetGoldCompensation(pet, nullptr, gold);
        if (save.IsPetUnlocked(ePet(pet->Value))) // the pet is unlocked already, so it gets one level more instead
            rewards[size_t(rewards.IndexOf(pet))] = New<StoreReward>(eReward::Pet, pet->Value, pet->SubValue + 1);
    }
    BundlePanel::GiveAndReveal(rewards, gold, source);
    // Follows the giving of rewards, so pet levels, owned marks and sold-out states already
    // reflect this purchase.
    UpdatePanels();
    Game->CheckBundleValid();
    // CheckBundleValid may have ended the offer, in which case the window has nothing left to sell
    // and is closed.
    if (save.Bundle->State == eBundleState::Inactive)
        GameCode::UI->CloseActiveElement(eUIElement::Bundle);
}
