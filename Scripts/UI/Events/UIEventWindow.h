#pragma once
#include "UI/Parts/Screen.h"

class Sprite;
class UIEventRewardRefs;
class UIEventWindowRefs;
enum class eRewardSource : int;
struct SavedSpecialEvent;
struct StoreItemDef;
struct StoreReward;

enum class eEventTab : int { Main, Quests, Count };

// The hub of a running event: tokens and what they buy, its quests, and the way in and out.
class UIEventWindow : public Screen<UIEventWindowRefs> {
public:
    // One row of the reward shop.
    struct RewardInfo {
        eReward Type = eReward::Gems;
        int Value = 0;
        int Cost = 0;  // tokens
        int Index = 0; // in the event's rewards
        eRarity Rarity = eRarity::Common;
        std::string Name;
        std::string Desc;
        std::string Note;
        std::string PurchaseText;
        bool CanPurchase = false;
        Ref<Sprite> Icon;
        int Level = 0; // of a pet after the purchase

        std::string ToString() const { return EnumName(Type); }
    };

    List<Ref<StoreItemDef>> TokensList;
    List<RewardInfo> RewardsList; // as they are shown: those for sale first
    Ref<SavedSpecialEvent> SavedEvent;
    eEventTab CurrentTab = eEventTab::Main;
    float UpdateTimer = 0;
    bool ShouldTeleport = false;

    void SetState(eUIElementState newState) override;
    const std::string& TemplateName() const override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void OnLoaded() override;
    void Tick(float dt) override;

    void ClickedEvent();
    void ClickedTab(eEventTab tab) { SelectTab(tab, true); }
    void SelectTab(eEventTab tab, bool force);
    void SetTabNotif(eEventTab tab, bool value);
    void UpdateCurrency();
    void UpdateEventTime();

    // Tokens
    void UpdateTokenItem(int i);
    void ClickedBuyToken(int i);
    static void RewardTokenItem(const Ref<StoreItemDef>& itemData, eRewardSource source);

    // Rewards that tokens buy
    static RewardInfo GetRewardInfo(const StoreReward& reward);
    static void BuildRewardInfo(const StoreReward& reward, RewardInfo& info);
    void UpdateRewards();
    void UpdateReward(int i);
    static void SetPetRewardInfo(const RewardInfo& reward, const UIEventRewardRefs& rewardUI);
    void ClickedBuyReward(int index);

    // Quests
    bool CheckQuestTabNotif();
    void TickQuestsTab();
    void UpdateQuests();
    void UpdateQuest(int index);
    void ClickedQuestCollect(int index);

private:
    void ListRewards();
    void ListTokens();
    void ShowMainTab();

    // What RewardsList was made from: new settings may bring other rewards while the window is open.
    List<Ref<StoreReward>> listedRewards;
};
