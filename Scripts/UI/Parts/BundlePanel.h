#pragma once

class UIBundleColumnRefs;
enum class eRewardSource : int;
struct StoreItemDef;
struct StoreReward;

// One of three bundles side by side, on a Part_BundlePanel.
namespace BundlePanel {

void ShowOffer(const UIBundleColumnRefs& panel, const StoreItemDef& item); // savings and price
void PulseSavings(const UIBundleColumnRefs& panel);                        // of the largest
void SetBuyable(const UIBundleColumnRefs& panel, bool isBuyable);          // its button and its first dim
void ShowOwned(const UIBundleColumnRefs& panel);                           // that, in place of the price

// Text, icon and frame in those places of the panel's lists. The first two have the same number.
void ShowReward(const UIBundleColumnRefs& panel, const Ref<StoreReward>& reward, int place, int frame);
void ShowFrame(const UIBundleColumnRefs& panel, const Ref<StoreReward>& reward, int frame); // of a pet or a costume
std::string RewardText(const Ref<StoreReward>& reward);
void ShowSoldOut(const UIBundleColumnRefs& panel); // the settings name a bundle that the catalogue lacks

// What a bought bundle comes to. Its gold is counted apart: a reward's own value is too narrow for it.
void GiveAndReveal(const List<Ref<StoreReward>>& rewards, uint64_t gold, eRewardSource source);

}
