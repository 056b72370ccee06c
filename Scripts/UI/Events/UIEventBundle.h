#pragma once
#include "Data/StoreEnums.h"
#include "UI/Parts/Screen.h"

class UIEventBundleRefs;
enum class eRewardSource : int;
struct SavedSpecialEvent;
struct StoreItemDef;
struct StoreReward;

// The event's offer in three columns, each with tokens: a costume, a pet, and both.
class UIEventBundle : public Screen<UIEventBundleRefs> {
public:
    Ref<SavedSpecialEvent> SavedEvent;
    std::array<eStoreItemSubtype, 3> Items{};   // by column
    std::array<Vec3, 2> GemsAndTokensPositions; // of the last column's tokens and gems, when it has both
    float UpdateTimer = 0;

    void SetState(eUIElementState newState) override;
    const std::string& TemplateName() const override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void OnLoaded() override;
    void Tick(float dt) override;

    void UpdatePanels();
    void UpdateBundleTimer();
    // Returns the gems that the player gets because he owns the pet already, or because it would pass the highest level.
    static int GetGemCompensation(const Ref<StoreReward>& reward);
    void ClickedBuyBundle(int panelIndex);
    void RewardBundle(int panelIndex, const StoreItemDef& item, eRewardSource source);

private:
    void FillExclusiveColumn(const StoreItemDef& item, bool isDead);
};
