#pragma once

class UIBundleColumnRefs;
enum class eRewardSource : int;
struct StoreItemDef;
struct StoreReward;

// One of three bundles side by side, on a Part_BundlePanel.
namespace BundlePanel {

void ShowOffer(const UIBundleColumnRefs& panel, const StoreItemDef& item); // savings and price
void PulseSavings(const UIBundleColumnRefs& panel);                        // for the largest bundle
void SetBuyable(const UIBundleColumnRefs& panel, bool isBuyable);          // if not, darkens the first reward
void ShowOwned(const UIBundleColumnRefs& panel);                           // says so in place of the price

// Shows a reward's text and icon at `place` in the panel's lists, and its frame at `frame`.
void ShowReward(const UIBundleColumnRefs& panel, const Ref<StoreReward>& reward, int place, int frame);
void ShowFrame(const UIBundleColumnRefs& panel, const Ref<StoreReward>& reward, int frame); // of a pet or a costume
std::string RewardText(const Ref<StoreReward>& reward);
void ShowSoldOut(const UIBundleColumnRefs& panel); // for a bundle that the settings name but the catalogue lacks

// Gives the rewards of a bundle to the player, and shows them. The gold is passed separately, because a reward's own value is too
// small for it.
void GiveAndReveal(const List<Ref<StoreReward>>& rewards, uint64_t gold, eRewardSource source);

}
