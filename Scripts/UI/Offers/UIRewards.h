#pragma once
#include "UI/Parts/Screen.h"

class ShakeJuice;
class UIRewardRefs;
struct ChestInst;
struct UIRewardItem;
struct UIRewardsContent;

// Shows what was won, one after another. All of it belongs to the player already.
class UIRewards : public Screen<UIRewardRefs, UIRewardsContent> {
public:
    List<Ref<UIRewardItem>> Rewards;
    int RewardIndex = 0;
    int RewardsRemaining = 0;  // without chests
    bool TapToCollect = false; // more than one
    float AutoTapTimer = 0;
    Ref<ShakeJuice> ChestShake;

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod method) override { ClickedContinue(); }
    bool ShouldPauseGame() override;
    void Tick(float dt) override;
    void ClickedContinue();

private:
    void AddItems(const ChestInst& chest);
    int AddScrolls(const ChestInst& chest); // those before the first inner chest, by their kind; how many they were
    void AddItem(const ChestInst& chest, int entry);
    void ShowReward(const UIRewardItem& item);
    void HideReward();
    void ResetTapTimer();
    void Collect(const UIRewardItem& item);
    void GoOn();
    Routine OpenChestCR();
};
