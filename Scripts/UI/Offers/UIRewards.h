#pragma once
#include "UI/Parts/Screen.h"

class ShakeJuice;
class Sprite;
class UIRewardRefs;
class UIZintImage;
enum class eAnimTag : int;
struct ChestInst;
struct UIRewardItem;
struct UIRewardsContent;

// Shows the rewards that the player has won, one after another. He owns them already.
class UIRewards : public Screen<UIRewardRefs, UIRewardsContent> {
public:
    enum class FX : int { None, Spark, Ring };

    List<Ref<UIRewardItem>> Rewards;
    int RewardIndex = 0;
    int RewardsRemaining = 0;  // chests don't count
    bool TapToCollect = false; // there is more than one reward
    float AutoTapTimer = 0;
    Ref<ShakeJuice> ChestShake;
    int MasteryRewardDirection = 1; // the side to which the fighter punches the next reward
    eAnimTag MasteryRewardPunchAnim{};

    void OnLoaded() override;
    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod) override { ClickedContinue(); }
    bool ShouldPauseGame() override;
    void Tick(float dt) override;
    void ClickedContinue();
    void SetReward(std::optional<int> index, FX effect); // no index: clears the place after the last reward
    void ResetTapTimer();
    Routine OpenChestCR();
    Routine RewardPunchFX(eAnimTag anim, bool flyToPlayer);

private:
    void AddItems(const ChestInst& chest);
    // Groups the scrolls before the first inner chest by their kind, and returns how many they were.
    int AddScrolls(const ChestInst& chest);
    void AddItem(const ChestInst& chest, int entry);
    bool IsMastery() const;
    void MakeRoomForFighter(bool isNeeded);
    void ShowCaption(const UIRewardItem& item);
    void Collect(const UIRewardItem& item);
    void Finish();
    void Center(UIZintImage& icon) const;
    void PlayOnIcon(const std::string& clipName);
    Ref<UIZintImage> CopyIcon(const Ref<Sprite>& sprite) const;

    struct Place {
        Vec2 At;
        Vec2 Size;
    };
    std::array<Place, 3> wordsHome; // the template's places of the value, the name and the rarity
    Vec2 iconHome;
    Vec2 iconPlace; // where the icon stands now: higher in a mastery
    bool isOpeningChest = false;
    RoutineHandle closing;
};
