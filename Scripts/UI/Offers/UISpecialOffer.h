#pragma once
#include "UI/Parts/Screen.h"

class UISpecialOfferRefs;
enum class eRewardSource : int;
struct BundleDef;
struct StoreItemDef;
struct StoreReward;
struct UISpecialOfferContent;

// The starter bundle.
class UISpecialOffer : public Screen<UISpecialOfferRefs, UISpecialOfferContent> {
public:
    Ref<BundleDef> BundleData;
    Ref<StoreItemDef> StoreData;
    List<Vec3> RewardPositions; // of the places, as the template has them

    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void OnLoaded() override;
    void Tick(float dt) override;
    bool GetIsBundleActive() const;
    void SetBundleContent();
    void SetBundleTimer();
    void ShowTime(bool value);
    void ClickedBuy();
    void RewardBundle(const Ref<StoreItemDef>& item, eRewardSource source);

private:
    Ref<RectTransform> ShowReward(const StoreReward& reward); // returns the reward's place, or nothing if it is not shown
    void Arrange(const List<Ref<RectTransform>>& shown) const;

    int shownSeconds = -1;
};
