#pragma once
#include "Data/Enums.h"
#include "Data/StoreEnums.h"
#include "UI/Parts/Screen.h"

class Sprite;
class UIMasteryPurchaseRefs;
class UIPetRefs;
class UIShopItemRefs;
class UIShopRefs;
class UIZintImage;
class UIZintText;
enum class eRewardSource : int;
enum class eShopTab : int;
struct MasteryUpgradeDef;
struct SavedPet;
struct StoreItemDef;
struct TimedSale;

// Where the player spends and collects. Each of its five tabs has a source file of its own.
class UIShop : public Screen<UIShopRefs> {
public:
    // ---- The frame (UIShop.cpp)

    eShopTab CurrentTab{};
    float UpdateTimer = 0; // seconds until badges and count-downs are checked again
    int CurrentWaveCleared = 0;
    Ref<TimedSale> ActiveSale; // as it was when the shop opened

    static Ref<UIShop> IfOpen();
    void OnLoaded() override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void Tick(float dt) override;
    void SelectTab(eShopTab tab, bool force);
    void ClickedTab(eShopTab tab) { SelectTab(tab, true); }
    void RefreshTab() { SelectTab(CurrentTab, true); }
    void SetTabNotif(eShopTab tab, bool value);
    bool HasSaleForType(int typeMask) const; // bits of eStoreItemType

    // ---- The store and the daily rewards (UIShop.Store.cpp)

    static constexpr int COLUMN_COUNT = 3;
    List<Ref<StoreItemDef>> ShopDataList; // on offer now
    List<Ref<StoreItemDef>> StoreItems;   // those that have a cell
    Vec2 ShopSpacing{4, 4};
    float startingShopY = -40;
    int RowCount = 0; // including the row of the daily rewards
    bool WasSaleActive = false;

    Ref<StoreItemDef> GetItemData(const UIShopItemRefs& cell) const;
    Ref<StoreItemDef> GetItemData(eStoreItemSubtype subtype) const;
    void ClickedBuyItem(const Ref<UIShopItemRefs>& cell);
    void ShopRewardItem(const Ref<StoreItemDef>& item, eRewardSource source);
    void UpdateDR();
    void UpdateDR(int index);
    void ClickedDRCollect(int index);
    static void SetDRItemIcon(const Ref<UIZintImage>& image, eReward type, uint64_t amount, int value);
    static void SetDRValueIcon(const Ref<UIZintImage>& image, eReward type);
    static void SetDRValueText(const Ref<UIZintText>& label, eReward type, uint64_t amount, int value);
    static Ref<UIZintText> GetRewardLabel(eReward type, const Ref<UIZintText>& center, const Ref<UIZintText>& right);

    // ---- Mastery (UIShop.Mastery.cpp)

    using RewardPlaces = std::array<float, 3>; // x of points, chests and scrolls
    RewardPlaces RewardsOriginalX{};

    void PopulateMasteryBelt(bool popBelt);
    void PopulateMasteryMilestones();
    void PopulateMasteryRewards();
    void PopulateMasteryPurchases();
    static RewardPlaces GetRewardPlaces(const List<Ref<UIZintImage>>& icons);
    // Without scrolls, the other two move right by the offset.
    static void PopulateMasteryRewards(int wavesCleared, const List<Ref<UIZintText>>& values, const List<Ref<UIZintImage>>& icons,
        float offset, const RewardPlaces& rewardsLocalX);
    void ClickedMastery();
    static eLevel CalculateMasteryDestinationWave(int& originalWaveIndex, int& apprWaveIndexTotal);
    void SetMasteryUpgradeUI(const Ref<UIMasteryPurchaseRefs>& row, const MasteryUpgradeDef& upgrade, int upgradeCount);
    void ClickedBuyMasteryUpgrade(const Ref<UIMasteryPurchaseRefs>& row, eAttrib attrib);
    void UpdateMasteryPurchasePrices();
    Ref<UIMasteryPurchaseRefs> GetMasteryUpgradeUI(eAttrib attrib) const;
    Ref<RectTransform> GetMasterySection() const;

    // ---- Pets (UIShop.Pets.cpp)

    List<Ref<SavedPet>> PetList;

    void SortPetList(); // the featured pet, the equipped pet, then the rarest
    void UpdatePets();
    void UpdatePet(int index);
    void UpdatePetHeader();
    void UpdatePetSV();
    void ClickedPetEquip(int index);
    void ClickedFeaturedSidekick();
    void FlashCardPackAway(); // for when no pack can give anything any more
    static float GetPowerLevelBonus(int powerLevel);

    // ---- Quests and achievements (UIShop.Quests.cpp)

    void UpdateQuests();
    void UpdateQuest(int index);
    void UpdateAchs();
    void UpdateAch(eAchType type);
    void ClickedQuestCollect(int index);
    void ClickedAchCollect(eAchType type);
    static void SetQuestRewardIcon(const Ref<UIZintImage>& image, eReward type, int value);
    static Ref<Sprite> GetQuestCurrencyRewardIcon(eReward type);

    // ---- Wave rewards (UIShop.WaveRewards.cpp)

    float WRStepWidth = 0;

    void UpdateWR();
    void UpdateWR(int index);
    void ClickedWRCollect(int index);
    static int GetNextWRIndex(int wavesCleared); // returns the last one if all are reached
    static uint64_t GetWRRewardAmount(eReward type, float rewardValue);

private:
    eShopTab ChooseOpeningTab();
    bool CheckMasteryNotifs();
    bool CheckQuestTabNotif();
    bool CheckWRTabNotif();
    bool CheckPetTabNotif();
    bool CheckShopNotifs();
    bool HasNewSale(int typeMask) const;
    void UpdateShopTitle();
    void TickCurrentTab();

    void OpenStore();
    void LayOutGrid();
    void SetItemContent(const Ref<UIShopItemRefs>& cell);
    void SelectStore();
    void SetSaleTimer();
    void TickShop();
    void TickDR();

    void LoadMastery();
    void SelectMastery();
    void TickMasteryButton();
    void ShowNewBelt();
    RoutineHandle newBeltLeaving;

    void BuildPetList();
    void OpenPets();
    void SelectPets();
    void ShowCardPack();
    void ShowOwnedPet(UIPetRefs& row, SavedPet& pet, bool isFeatured);
    void CelebratePetUpgrades();
    void OfferFeaturedPet(UIPetRefs& row, std::string_view token);

    void LoadQuests();
    void SelectQuests();
    void TickQuests();
    void TickAchs();

    void LoadWaveRewards();
    void SelectWaveRewards();
    float GetWRPosition(int index) const;
    RoutineHandle trackGliding;
    void TickWR();
};
