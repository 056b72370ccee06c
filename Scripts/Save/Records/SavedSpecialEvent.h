#pragma once
#include "Save/Records/PlayedSeconds.h"
#include "Save/Records/SavedAbilitySlot.h"
#include "Save/Records/SavedGear.h"
#include "Save/Records/SavedLevel.h"
#include "Save/Records/SavedProgressXP.h"
#include "Save/Records/SavedQuest.h"
#include "Save/Stream/ZS_Attributes.h"

enum class eCurrency : int;
struct StoreReward;

// The running special event, or the last one, with the player's separate progress in it.
struct SavedSpecialEvent : ZintObject {
    double TimeLeft = 0; // seconds
    eSpecialEvent Type{};
    uint64_t Gold = 0;
    int FreeTokens = 0; // won from chests since the event last had new quests
    bool HasSeenWelcome = false;
    bool WantWindowCheck = false; // a reward of the event's shop has become affordable
    Ref<SavedLevel> Level = New<SavedLevel>();
    MAY_HAVE_GAPS List<Ref<SavedGear>> Gears;
    Ref<SavedProgressXP> ProgressXP = New<SavedProgressXP>();
    MAY_HAVE_GAPS List<Ref<SavedQuest>> Quests;
    int QuestIndex = 0;
    int QuestCount = 0;
    float QuestRefreshTimer = 0;
    List<Ref<StoreReward>> Rewards; // each with its price in SubValue
    int WelcomeTokens = 0;
    float BundleTimer2 = 0;
    float BundleTimer1 = 15;
    int FlowState = BeforeWelcome;
    int BundleRow0 = -1;
    int BundleRow1 = -1;
    int BundleRow2 = -1;
    int PurchasedItem0 = -1;
    int PurchasedItem1 = -1;
    int PurchasedItem2 = -1;
    int LastPetLevel = 0;
    int LastPetGems = 0;
    float Playtime = 0; // counted by AddPlaytime
    int EnterCount = 0;
    List<Ref<SavedAbilitySlot>> Abilities = NewSlots(); // by eAbilityTier
    ZS_IgnoreAttribute bool IsBundleUIDirty = true;
    ZS_IgnoreAttribute int BundleTimeCache = 0;

    enum Flow : int { BeforeWelcome = 1, BeforeBundle, BundleLive, BundleCooldown };
    static constexpr int ColumnCount = 3;
    int& BundleRow(int column) { return column == 0 ? BundleRow0 : column == 1 ? BundleRow1 : BundleRow2; }
    int& PurchasedItem(int column) { return column == 0 ? PurchasedItem0 : column == 1 ? PurchasedItem1 : PurchasedItem2; }

    void Reset();                          // keeps Rewards
    void KillTime() { TimeLeft = 0.001f; } // the event ends at the next tick
    void AddPlaytime(float seconds) { Playtime = exactPlaytime.Add(Playtime, seconds); }
    float CountDownBundle(float seconds) { return BundleTimer2 = exactBundleTime.Add(BundleTimer2, -seconds); }

    // Returns whether a reward of the event's shop has come into reach, and notes that in WantWindowCheck.
    bool CheckCanNewlyAffordItem(uint64_t oldCurrency, uint64_t newCurrency, eCurrency type);

private:
    static List<Ref<SavedAbilitySlot>> NewSlots();

    PlayedSeconds exactPlaytime;
    PlayedSeconds exactBundleTime;
};
