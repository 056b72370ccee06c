#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

struct AchDef;
struct ChestInst;
struct QuestDef;
struct StoreItemDef;
struct WaveRewardDef;

// The names are sent: the studio's reports know the events by them.
// clang-format off
enum class eMetricType : int {
    FTUE, FTUESkip, TipStart, TipEnd, PlayerLevel, BeltLevel, ScrollPurchase, ScrollUse, AbilityUnlocked, AbilityEquipped,
    MasteryInstance, MasteryUpgradePurchase, BossChestReward, MinibossChestReward, WaveCleared, GearSold, GearUpgraded,
    LevelEnter, UIClicks, AdBoxPresent,
    AdBoxRewardPresent, AdBoxCollect, AdBoxRewardCollect, RateUs, PickupBuy, ConvertGold, ConvertMP, QuestCollect, DRCollect,
    ReviveOffer,
    ReviveDone, AchComplete, AchCollect, WRCollect, WaveProgress, GemOfferClick, GemOfferRewarded, CardPackPurchased,
    CardRewarded, PetEquip,
    CostumeGrantTok, CostumeEquip, EventTok_BOMB, EventTok_Quest, EventGrantPet, EventGrantAbility, InternalAdShown,
    InternalAdDownloadClicked, InternalAdDismissCountMax, FeaturedSidekickPurchase,
    FeaturedSidekickUpgrade, FeaturedSidekickMaxLevelPurchase, NewSidekickUnlocked, UpgradeCardAwarded, ClickedFeaturedPopupDojo,
    ClickedFeaturedPopupHud, CardPackPurchaseShop, CardPackPurchaseFeaturedWindow, FeaturedSidekickPopCount, PityPull,
    AdWelcomeBackBonus,
    Count
};
// clang-format on
enum class eMetricFtueStep : int { P1_StoryPanels, P1_RunSlide, P1_Combat, P1_Upgrade, P1_Ability, P1_Boss, P1_GearPerk };
enum class eMetricUIClick : int { PG, PS, PM, SH, MS, Count }; // gear bag, scroll bag, player menu, shop, mastery

using MetricParameters = std::vector<std::pair<std::string, std::string>>;

struct MetricDef : ZintObject {
    eMetricType Type{};
    std::string Name;
    MetricParameters Parameters; // of the event that is being sent

    std::string ToString() const { return Name; }
};

// Sends the events that the studio counts, without the player's name. Each event is sent at once, and none is kept.
class GameMetrics : public ZintObject {
public:
    static constexpr float UIClicks_SubmitInterval = 600;
    static constexpr int UIClicks_SubmitMinCount = 8;

    List<Ref<MetricDef>> DataList; // by eMetricType
    EnumArray<eMetricUIClick, int> UIClicks_Tracked;
    float UIClicks_SubmitTicker = 0;
    List<List<eTip>> TipParts; // the two groups that tips are reported in

    void Initialize();
    void Tick(float dt); // reports the presses of the menu buttons now and then

    void Submit(const std::string& metricName, const MetricParameters& parameters);
    void Submit(const MetricDef& metric);
    void Submit(eMetricType type);
    void Submit(eMetricType type, const std::string& paramName, std::string_view value);
    void Submit(eMetricType type, const std::string& paramName, int value);
    MetricDef& GetDefCleared(eMetricType type);

    // Learning the game
    void SubmitFtue(eMetricFtueStep step);
    void SubmitTipEvent(eTip tip, bool isStart);
    void SubmitUIClick(eMetricUIClick clickType);

    // Progress
    void SubmitPlayerLevel(int level);
    void SubmitBeltLevel(int belt);
    void SubmitWaveProgress(int highestWaveCleared);
    void SubmitLevel(eLevel level);
    void SubmitAbilityUnlock(eAbilityTier tier, eAbility ability);
    void SubmitAbilityEquip(eAbilityTier tier, eAbility ability);
    void SubmitMasteryPurchase(eAttrib attrib);
    void SubmitReviveOffer(std::string_view payment);
    void SubmitReviveDone(std::string_view payment);

    // Rewards
    void SubmitAchCollect(const AchDef& achievement);
    void SubmitAchComplete(const AchDef& achievement);
    void SubmitWR(const WaveRewardDef& reward);
    void SubmitQuest(const QuestDef& quest);
    void SubmitDR(eReward reward);
    void SubmitBossReward(int gearId);
    void SubmitMinibossReward(int gearId);
    void AdBox(const ChestInst& chest, eMetricType box, eMetricType reward);

    // The bags
    void SubmitScrollUse(eScroll scroll);
    void SubmitScrollPurchase(eScroll scroll);
    void SubmitGearSold(eRarity rarity);
    void SubmitGearUpgraded(eRarity rarity);
    void SubmitCostumeEquip(eCostume costume);
    void SubmitPetEquip(ePet pet);

    // The shop and its offers
    void SubmitConvertGold(std::string_view tier);
    void SubmitConvertMP(std::string_view tier);
    void SubmitGemOfferClick(const StoreItemDef& item);
    void SubmitGemOfferRewarded(const StoreItemDef& item);
    void SubmitCard(ePet pet);
    void SubmitCardPackPurchaseShop(ePet featured);
    void SubmitCardPackPurchaseFeaturedWindow(ePet featured);
    void SubmitInternalAdShown();
    void SubmitInternalAdDownloadClicked();

    // Special events
    void SubmitAbilityGrant(eAbility ability);
    void SubmitPetGrant(ePet pet);
    void SubmitCostumeGrant(eCostume costume);
    void SubmitEventTok_BOMB(int amount);
    void SubmitEventTok_Quest(int amount);

private:
    void SubmitAbilityEvent(eMetricType type, eAbilityTier tier, eAbility ability);
    void SubmitWithSuffix(eMetricType type, std::string_view suffix, const std::string& paramName, std::string_view value);
    void SubmitGearReward(eMetricType type, int gearId);
};
