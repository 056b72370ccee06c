#pragma once
#include "Data/StoreEnums.h"
#include "UI/Parts/Screen.h"

class UIBundlePanelRefs;
class UIBundleRefs;
enum class eRewardSource : int;
struct StoreItemDef;
struct StoreReward;

// The tiered offer: three bundles side by side, the third the largest.
class UIBundle : public Screen<UIBundleRefs> {
public:
    static constexpr float PETOFFSET = 3; // a pet's icon stands higher, to make room for its level

    std::array<eStoreItemSubtype, 3> Items{}; // by panel
    int TimeCache = -1;

    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void Tick(float dt) override;

    void UpdatePanels();
    void TickBundleTimerUI(int timeLeft);
    void ClickedClose() { Close(); }
    void ClickedBuyBundle(int panelIndex);
    void RewardBundle(int panelIndex, const StoreItemDef& item, eRewardSource source, eStoreItemSubtype itemType);
    // Returns the gold, with an extra amount for each level by which a pet would pass the highest one.
    static uint64_t GetGoldCompensation(const Ref<StoreReward>& firstReward, const Ref<StoreReward>& secondReward, uint64_t gold);

private:
    bool hasOffer = false;
};
