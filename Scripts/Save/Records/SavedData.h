#pragma once
#include "Save/Records/SavedAch.h"
#include "Save/Records/SavedBundle.h"
#include "Save/Records/SavedChest.h"
#include "Save/Records/SavedChestTimer.h"
#include "Save/Records/SavedDR.h"
#include "Save/Records/SavedFeaturedSidekick.h"
#include "Save/Records/SavedInternalAd.h"
#include "Save/Records/SavedMasteryUpgrade.h"
#include "Save/Records/SavedOptions.h"
#include "Save/Records/SavedPet.h"
#include "Save/Records/SavedPickup.h"
#include "Save/Records/SavedScroll.h"
#include "Save/Records/SavedSecret.h"
#include "Save/Records/SavedSpecialEvent.h"
#include "Save/Records/SavedWR.h"
#include "Save/Stream/ZS_Attributes.h"

enum class eAbility : int;
enum class eAbilityTier : int;
enum class eAchType : int;
enum class eActionItem : int;
enum class eCostume : int;
enum class eEnemy : int;
enum class eGearType : int;
enum class eLanguage : int;
enum class eRewardSource : int;
enum class eStat : int;

enum class eSaveFlags : int { None = 0, IsNew = 1 }; // IsNew: start-up has yet to set up the new player
enum class eRateUsState : int { NotShown, Shown, RatedYes, RatedNo };
enum class eTipState : int { NotSeen, Seen, Begun }; // Begun: the player has not seen the tip to its end
enum class eShopTab : int { Shop, Mastery, Pets, Quests, WaveRewards, Count };

// Everything that is kept of a player. Names, order and types of the public fields are the format of the saved game:
// add fields at the end, and neither rename nor move one.
struct SavedData : ZintObject {
    ZS_IncludeAttribute;

    static constexpr int CURRENT_VERSION = 3;

    SavedData();

    int Version = 0;
    eSaveFlags Flags = eSaveFlags::IsNew;
    int PlayerId = 0; // on the player server
    std::string PlayerName;
    bool AutoLogIn = false;
    List<Ref<SavedSecret>> Secrets; // by eSecret
    ePet EquippedPet{};
    List<Ref<SavedPet>> Pets;  // by ePet
    List<ePet> DirtyPets;      // unlocked since the player last looked at the pets
    List<uint64_t> Currencies; // by eCurrency
    List<int> PurchasedItems;  // how often each was bought with real money, by eStoreItemSubtype
    eRateUsState RateUs = eRateUsState::NotShown;
    Ref<SavedSpecialEvent> SpecialEvent = New<SavedSpecialEvent>();
    bool IsInsideEvent = false;
    Ref<SavedOptions> Options = New<SavedOptions>();
    List<Ref<SavedDR>> DailyRewards;
    List<eEnemy> Beastiary;       // the enemies met so far, each once
    OBSOLETE int PlayerLevel = 0; // of data versions 1 and 2; now in ProgressXP
    OBSOLETE int PlayerXP = 0;
    OBSOLETE float PlayerXPNormalizedP = 0;
    OBSOLETE int BeltLevel = 0;
    OBSOLETE int BeltXP = 0;
    OBSOLETE float BeltXPNormalizedP = 0;
    List<eAbility> PurchasedAbilities;
    List<eAbility> DirtyAbilities;
    Ref<SavedLevel> Level = New<SavedLevel>();
    MAY_HAVE_GAPS List<Ref<SavedGear>> Gears; // worn head, shirt and pants, then the bag
    Ref<SavedProgressXP> ProgressXP = New<SavedProgressXP>();
    List<float> Stats;                     // by eStat
    List<Ref<SavedGear>> Costumes;         // head, shirt and foot piece last put on, then the others
    List<Ref<SavedAbilitySlot>> Abilities; // by eAbilityTier
    List<Ref<SavedWR>> WaveRewards;
    int64_t MasteryCount = 0;
    List<Ref<SavedMasteryUpgrade>> MasteryUpgrades;
    int MasteryEpicGears = 0; // epic gear found since the last mastery; the next one pays points for it
    Ref<SavedBundle> Bundle = New<SavedBundle>();
    Ref<SavedInternalAd> InternalAd = New<SavedInternalAd>();
    Ref<SavedFeaturedSidekick> FeaturedSidekickInfo = New<SavedFeaturedSidekick>();
    List<eTipState> Tips; // by eTip
    eLanguage Language{};
    int DebugToggles = 0;
    DateTime SuspendTime;           // trusted local time up to which the player has played or been paid
    List<Ref<SavedScroll>> Scrolls; // by eScroll
    List<Ref<SavedChest>> Chests;
    Ref<SavedChestTimer> AdChestTimerNormal = New<SavedChestTimer>();
    Ref<SavedChestTimer> AdChestTimerSuper = New<SavedChestTimer>();
    List<int> SeenDevNotes;
    List<eActionItem> ActionItems; // buttons that wait in the HUD's action bar
    List<Ref<SavedAch>> AchList;
    List<ePickup> PickupUses;       // a stack: the last one is used next
    List<Ref<SavedPickup>> Pickups; // by ePickup
    float PickupTimer = 0;
    int WelcomeBackCount = 0;
    int dailyWelcomeBackAdsWatched = 0;
    float dailyWelcomeBackAdsTimer = 0;
    int DayAge = 0;                             // days on which the game was started
    int LastSavedDay = -1;                      // the day of the year
    MAY_HAVE_GAPS List<Ref<SavedQuest>> Quests; // three; an empty one is a free slot
    float QuestRefreshTimer = 0;
    bool DisableAds = false;
    eShopTab ShopLastTab = eShopTab::Shop;
    int ChestsOpened = 0;
    bool SeenStarterBundle = false;
    bool IsTutorial = false;
    float PlayTime = 0; // seconds, counted by AddPlayTime
    // The next five add up the catalogue prices of purchases: on day 1, 2 to 3, 4 to 7, 8 to 14 (see DayAge), and on all days.
    int First24HoursSpend = 0;
    int First3DaysSpend = 0;
    int First7DaysSpend = 0;
    int First14DaysSpend = 0;
    int SpendTotal = 0;
    int GemRevives = 0;
    uint64_t TotalGems = 0;
    List<std::string> GamePromoFollowedURLS;
    List<std::string> GamePromoNoThanksURLS;
    int PendingGamePromoReward = 0;

    // Upkeep
    void UpdateData(); // restores the lengths of the lists that are indexed by an enumeration, and counts the day
    void SetupLevel(SavedLevel& level); // unlocks the streets that are open from the start
    void SetFlag(eSaveFlags flag, bool value);
    bool HasFlag(eSaveFlags flag) const { return int(Flags) & int(flag); }
    bool HasValidName() const { return !PlayerName.empty(); }
    void SetPlayerName(std::string_view name); // repairs invalid UTF-8 in what the player typed: it could not be saved
    void AddPlayTime(float seconds) { PlayTime = exactPlayTime.Add(PlayTime, seconds); }

    // Balances. The session changes them.
    uint64_t Gold() const { return Currencies[0]; }
    uint64_t Gems() const { return Currencies[1]; }
    uint64_t MP() const { return Currencies[2]; }
    uint64_t Tokens() const { return Currencies[3]; }

    // The progress in use: the special event's own while the player is inside it, the main one otherwise.
    SavedLevel& GetLevel() const { return IsInsideEvent ? *SpecialEvent->Level : *Level; }
    SavedProgressXP& GetProgressXP() const { return IsInsideEvent ? *SpecialEvent->ProgressXP : *ProgressXP; }
    List<Ref<SavedGear>>& GetGears() { return IsInsideEvent ? SpecialEvent->Gears : Gears; }
    List<Ref<SavedAbilitySlot>>& GetAbilities() { return IsInsideEvent ? SpecialEvent->Abilities : Abilities; }

    // Gear and abilities in use
    Ref<SavedGear>& HeadGear() { return GetGears()[0]; }
    Ref<SavedGear>& ShirtGear() { return GetGears()[1]; }
    Ref<SavedGear>& PantsGear() { return GetGears()[2]; }
    Ref<SavedGear> GetGear(int id);
    bool HasGear(int id) { return bool(GetGear(id)); }
    int GetGearCount(eGearType type);
    Ref<SavedGear> GetGearWithPerk();
    void AddGear(const Ref<SavedGear>& gear, eRewardSource source); // a daily reward always goes to the main bag
    void AddGear(const Ref<SavedGear>& gear, List<Ref<SavedGear>>& gears);
    Ref<SavedAbilitySlot> GetAbilityById(int abilityId);
    Ref<SavedAbilitySlot> GetAbilityByTier(eAbilityTier tier) { return GetAbilities()[size_t(tier)]; }
    bool HasEquippedAbility();
    // Returns whether the player may try the frenzy wave again.
    bool HasMoreFrenchyFries() const;

    // Statistics
    float GetStat(eStat stat) const { return Stats[size_t(stat)]; }
    void SetStat(eStat stat, float value) { Stats[size_t(stat)] = value; }
    float ModStat(eStat stat, float value) { return Stats[size_t(stat)] += value; }
    bool SetStatIfHigher(eStat stat, float value);
    int GetHighestWave() const;
    int GetHighestWaveCleared() const { return std::max(GetHighestWave() - 1, 0); }

    // Pets. A number outside of the list is no pet.
    Ref<SavedPet> GetPet(ePet pet) const;
    int GetPetLevel(ePet pet) const; // 0 while locked
    int GetEquippedPetLevel() const;
    bool IsPetUnlocked(ePet pet) const;
    void UnlockPet(ePet pet);
    bool UpgradePet(ePet pet, int amount); // returns false if the pet was at the highest level already
    bool IsPetMaxed(ePet pet) const;
    bool IsPetCloseToMaxed(ePet pet, int closeness) const;
    int GetPetPower() const;
    bool CanBuyPetCards() const; // returns whether a pack of cards can still give something
    void SetDirtyPet(ePet pet);
    bool HasDirtyPets() const { return !DirtyPets.empty(); }
    bool IsPetDirty(ePet pet) const { return DirtyPets.Has(pet); }

    void SetAbilityDirty(eAbility ability);
    void ClearAbilityDirty(eAbility ability) { std::erase(DirtyAbilities, ability); }
    bool HasDirtyAbilities() const { return !DirtyAbilities.empty(); }

    // Achievements, wave rewards, daily rewards
    Ref<SavedAch> GetAch(int id) const;
    const List<Ref<SavedAch>>& GetAllAchOfType(eAchType type); // sorted by target; the list is made at the first call
    Ref<SavedAch> GetCurrentAch(eAchType type);
    bool HasCompletedAch() const;
    Ref<SavedWR> GetWR(int id) const;
    eWRState GetWRState(int id) const;
    bool HasCompletedWR() const;
    bool HasCollectedWR() const;
    Ref<SavedDR> GetDRWithState(eDRState state) const;
    Ref<SavedDR> GetActiveDR() const { return GetDRWithState(eDRState::Ticking); }
    Ref<SavedDR> GetPendingDR() const { return GetDRWithState(eDRState::Pending); }
    bool HasPendingDR() const { return bool(GetPendingDR()); }

    // Scrolls
    Ref<SavedScroll> GetScroll(eScroll type) const { return Scrolls[size_t(type)]; }
    void AddScroll(eScroll type, int count);
    Ref<SavedScroll> GetActiveScroll(eScroll type) const;
    bool IsScrollActive(eScroll type) const { return bool(GetActiveScroll(type)); }
    int GetActiveScrollCount() const;
    bool HasScroll(std::optional<eScroll> type = {}) const;
    bool HasNewScroll(std::span<const eScroll> excluded = {}) const;

    // Street pickups
    Ref<SavedPickup> GetPickup(ePickup pickup) const; // returns nothing for a number outside of the list
    bool IsPickupFound(ePickup pickup) const { return GetPickup(pickup)->IsFound; }
    int GetPickupsFound_NonSpecial() const;
    bool HasNewPickup() const;
    void ResetPickupTimer();
    ePickup NextPickup() const { return PickupUses.empty() ? ePickup{} : PickupUses.back(); }
    int GetPickupTotalUses() const { return PickupUses.Count(); }
    bool IsPickupActive_SLOW(ePickup pickup) const { return PickupUses.Has(pickup); }

    // Costumes
    int FindCostumeGear(int id) const; // -1: none
    Ref<SavedGear> GetCostumeGear(int id) const;
    Ref<SavedGear> GetCostumeGear(eGearType type) const; // the piece last put on
    bool HasCostumeGear(int id) const { return FindCostumeGear(id) >= 0; }
    bool IsCostumeEquipped(int id) const;
    bool HasCostume(eCostume costume) const;
    void EquipCostume(eCostume costume);
    bool HasCostumeEquipped(eGearType type) const;
    bool HasCostumeEquipped() const;

    // Mastery upgrades, chests, enemies
    Ref<SavedMasteryUpgrade> GetMasteryUpgrade(eAttrib attrib) const;
    int GetMasteryUpgradeCount(eAttrib attrib) const;
    Ref<SavedChest> GetChest(eChestType type) const;
    void AddChest(eChestType type, int count);
    void SeenEnemy(eEnemy enemy);
    bool IsEnemySeen(eEnemy enemy) const { return Beastiary.Has(enemy); }

private:
    std::array<std::optional<List<Ref<SavedAch>>>, 7> AchLookup; // by eAchType
    PlayedSeconds exactPlayTime;
};
