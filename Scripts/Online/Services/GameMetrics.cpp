/*
 * Turns events of the game into named analytics metrics with a few text parameters. Initialize
 * must run first: it fills DataList with one MetricDef for each type. Most reports take the shared
 * def of their type through GetDefCleared, which drops the parameters of the report before, then
 * add their own and send it at once. Button presses go another way: SubmitUIClick only counts
 * them, and Tick sends the counts together from time to time.
 */
#include "Online/Services/GameMetrics.h"
#include "Data/Defs/AchDef.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Data/GameData.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Phone/Analytics.h"

#include <numeric>

constexpr int LevelsToAGroup = 10;
constexpr int BeltsToAGroup = 5;

void GameMetrics::Initialize()
{
    DataList.clear();
    // GetDefCleared uses the type as an index, so the enum has to count from 0 without gaps up to
    // Count.
    for (int type = 0; type < int(eMetricType::Count); ++type) {
        const Ref<MetricDef> metric = New<MetricDef>();
        metric->Type = eMetricType(type);
        metric->Name = EnumName(metric->Type);
        DataList.push_back(metric);
    }
    UIClicks_Tracked = {};
    using enum eTip;
    // The first list is group 1 in SubmitTipEvent and the second is group 2. A tip in neither list
    // fails the check there and is not sent.
    TipParts = {
        {GearUpgrades, Abilities, Mastery_1, Mastery_2, Scrolls, DrZIntro, DrZBigBoss, DrZFrenzy, BossBegin, GearPerks},
        {SpecialAttacks, Pickups, WaveRewards, SidekickPromo, GearUpgradesReminder},
    };
}

void GameMetrics::Tick(float dt)
{
    UIClicks_SubmitTicker -= dt;
    if (UIClicks_SubmitTicker > 0)
        return;
    // Restarted even if there are too few presses; they stay counted and add to the next interval.
    // If the minimum were 5, then 3 presses now and 2 later would be sent together.
    UIClicks_SubmitTicker = UIClicks_SubmitInterval;
    if (std::accumulate(UIClicks_Tracked.begin(), UIClicks_Tracked.end(), 0) < UIClicks_SubmitMinCount)
        return;
    MetricDef& report = GetDefCleared(eMetricType::UIClicks);
    // exchange reads and clears a count in one step. Buttons without presses are left out of the
    // report.
    for (int button = 0; button < int(eMetricUIClick::Count); ++button)
        if (const int presses = std::exchange(UIClicks_Tracked[eMetricUIClick(button)], 0); presses > 0)
            report.Parameters.emplace_back(EnumName(eMetricUIClick(button)), std::to_string(presses));
    Submit(report);
}

// Sending

void GameMetrics::Submit(const std::string& metricName, const MetricParameters& parameters)
{
    if (const Analytics::Result result = Analytics::Send(metricName, parameters); result != Analytics::Result::Ok)
        GameCode::fatal(fmt::format("Error updating metric type {} with result {}", metricName, EnumName(result)));
}

void GameMetrics::Submit(const MetricDef& metric)
{
    Submit(metric.Name, metric.Parameters);
}

void GameMetrics::Submit(eMetricType type)
{
    Submit(GetDefCleared(type));
}

void GameMetrics::Submit(eMetricType type, const std::string& paramName, std::string_view value)
{
    MetricDef& metric = GetDefCleared(type);
    metric.Parameters.emplace_back(paramName, value);
    Submit(metric);
}

void GameMetrics::Submit(eMetricType type, const std::string& paramName, int value)
{
    Submit(type, paramName, std::to_string(value));
}

// The def is shared by all reports of its type. Fill it and submit it before the next call for
// that type, which empties it again. Count itself would lie past the end of the list.
MetricDef& GameMetrics::GetDefCleared(eMetricType type)
{
    MetricDef& metric = *DataList[size_t(type)];
    metric.Parameters.clear();
    return metric;
}

void GameMetrics::SubmitWithSuffix(
    eMetricType type, std::string_view suffix, const std::string& paramName, std::string_view value)
{
    MetricDef& metric = GetDefCleared(type);
    metric.Parameters.emplace_back(paramName, value);
    // The suffix goes into the name that is sent, not into the def: suffix 2 on TipStart is sent
    // as "TipStart_2", and the def keeps its plain name.
    Submit(fmt::format("{}_{}", metric.Name, suffix), metric.Parameters);
}

// Learning the game

void GameMetrics::SubmitFtue(eMetricFtueStep step)
{
    const std::string name(EnumName(step));
    // Splits at the first underscore: "P2_Open_Bag" would be sent as metric "FTUE_P2" with the
    // Step "Open_Bag".
    if (const size_t gap = name.find('_'); gap != name.npos)
        SubmitWithSuffix(eMetricType::FTUE, name.substr(0, gap), "Step", name.substr(gap + 1));
    else
        GameCode::fatal("Tut step " + name + " should start with the prefix P<number>_");
}

void GameMetrics::SubmitTipEvent(eTip tip, bool isStart)
{
    const int group = TipParts[0].Has(tip) ? 1 : TipParts[1].Has(tip) ? 2 : 0;
    if (GameCode::SanityCheck(group > 0, "The tip is in no group"))
        SubmitWithSuffix(isStart ? eMetricType::TipStart : eMetricType::TipEnd, std::to_string(group), "Type", EnumName(tip));
}

// Sends nothing itself; Tick collects the counts.
void GameMetrics::SubmitUIClick(eMetricUIClick clickType)
{
    ++UIClicks_Tracked[clickType];
}

// Progress

void GameMetrics::SubmitPlayerLevel(int level)
{
    // Levels 1 to 10 are group 0 and 11 to 20 are group 1. max puts a level of 0 or less in group
    // 0 too.
    Submit(eMetricType::PlayerLevel, "LevelGroup", std::max(level - 1, 0) / LevelsToAGroup);
}

void GameMetrics::SubmitBeltLevel(int belt)
{
    // Belts 1 to 5 are group 0, and belt 6 begins group 1.
    Submit(eMetricType::BeltLevel, "LevelGroup", std::max(belt - 1, 0) / BeltsToAGroup);
}

void GameMetrics::SubmitWaveProgress(int highestWaveCleared)
{
    Submit(eMetricType::WaveProgress, "HiWvClr", highestWaveCleared);
}

void GameMetrics::SubmitLevel(eLevel level)
{
    Submit(eMetricType::LevelEnter, "Type", EnumName(level));
}

void GameMetrics::SubmitAbilityEvent(eMetricType type, eAbilityTier tier, eAbility ability)
{
    // Tiers count from 0 in the enum but from 1 in the metric's name: tier value 0 of
    // AbilityEquipped is sent as "AbilityEquipped_1".
    SubmitWithSuffix(type, std::to_string(int(tier) + 1), "Type", EnumName(ability));
}

void GameMetrics::SubmitAbilityUnlock(eAbilityTier tier, eAbility ability)
{
    SubmitAbilityEvent(eMetricType::AbilityUnlocked, tier, ability);
}

void GameMetrics::SubmitAbilityEquip(eAbilityTier tier, eAbility ability)
{
    SubmitAbilityEvent(eMetricType::AbilityEquipped, tier, ability);
}

void GameMetrics::SubmitMasteryPurchase(eAttrib attrib)
{
    Submit(eMetricType::MasteryUpgradePurchase, "Type", EnumName(attrib));
}

void GameMetrics::SubmitReviveOffer(std::string_view payment)
{
    Submit(eMetricType::ReviveOffer, "Type", payment);
}

void GameMetrics::SubmitReviveDone(std::string_view payment)
{
    Submit(eMetricType::ReviveDone, "Type", payment);
}

// Rewards

void GameMetrics::SubmitAchCollect(const AchDef& achievement)
{
    // Sent as a number, where SubmitQuest and SubmitDR send a name, so a change to the order of
    // the enum changes what the reports mean. SubmitAchComplete does the same with the type.
    Submit(eMetricType::AchCollect, "Reward", int(achievement.RewardType));
}

void GameMetrics::SubmitAchComplete(const AchDef& achievement)
{
    Submit(eMetricType::AchComplete, "Type", int(achievement.Type));
}

void GameMetrics::SubmitWR(const WaveRewardDef& reward)
{
    Submit(eMetricType::WRCollect, "Id", reward.Id);
}

void GameMetrics::SubmitQuest(const QuestDef& quest)
{
    // Fills the def itself, because the Submit that takes a parameter clears the def first and
    // holds just one; three calls would make three reports.
    MetricDef& metric = GetDefCleared(eMetricType::QuestCollect);
    metric.Parameters.emplace_back("Type", EnumName(quest.Type));
    metric.Parameters.emplace_back("Diff", EnumName(quest.Difficulty));
    metric.Parameters.emplace_back("Reward", EnumName(quest.RewardType));
    Submit(metric);
}

void GameMetrics::SubmitDR(eReward reward)
{
    Submit(eMetricType::DRCollect, "Reward", EnumName(reward));
}

void GameMetrics::SubmitGearReward(eMetricType type, int gearId)
{
    // An id that is not in the gear data sends nothing.
    if (const Ref<GearDef> gear = GameCode::Datas->Gears->GetById(gearId))
        Submit(type, "Rarity", EnumName(gear->Rarity));
}

void GameMetrics::SubmitBossReward(int gearId)
{
    SubmitGearReward(eMetricType::BossChestReward, gearId);
}

void GameMetrics::SubmitMinibossReward(int gearId)
{
    SubmitGearReward(eMetricType::MinibossChestReward, gearId);
}

// Sends one report for the box, then one for each reward: three rewards make four reports in all.
// An empty chest sends none, not even for the box.
void GameMetrics::AdBox(const ChestInst& chest, eMetricType box, eMetricType reward)
{
    if (!GameCode::SanityCheck(!chest.RewardTypes.empty(), "The chest is empty"))
        return;
    Submit(box, "Box", EnumName(chest.Type));
    for (const eReward type : chest.RewardTypes)
        Submit(reward, "Reward", EnumName(type));
}

// The bags

void GameMetrics::SubmitScrollUse(eScroll scroll)
{
    Submit(eMetricType::ScrollUse, "Type", EnumName(scroll));
}

void GameMetrics::SubmitScrollPurchase(eScroll scroll)
{
    Submit(eMetricType::ScrollPurchase, "Type", EnumName(scroll));
}

void GameMetrics::SubmitGearSold(eRarity rarity)
{
    Submit(eMetricType::GearSold, "Rarity", EnumName(rarity));
}

void GameMetrics::SubmitGearUpgraded(eRarity rarity)
{
    Submit(eMetricType::GearUpgraded, "Rarity", EnumName(rarity));
}

void GameMetrics::SubmitCostumeEquip(eCostume costume)
{
    // A costume value of 0 or less stands for none and is not sent.
    if (GameCode::SanityCheck(int(costume) > 0, "No costume"))
        Submit(eMetricType::CostumeEquip, "Type", EnumName(costume));
}

void GameMetrics::SubmitPetEquip(ePet pet)
{
    Submit(eMetricType::PetEquip, "Type", EnumName(pet));
}

// The shop and its offers

void GameMetrics::SubmitConvertGold(std::string_view tier)
{
    Submit(eMetricType::ConvertGold, "Tier", tier);
}

void GameMetrics::SubmitConvertMP(std::string_view tier)
{
    Submit(eMetricType::ConvertMP, "Tier", tier);
}

// The item is not named in the report, so this metric counts the clicks on all offers together.
void GameMetrics::SubmitGemOfferClick(const StoreItemDef&)
{
    Submit(eMetricType::GemOfferClick);
}

void GameMetrics::SubmitGemOfferRewarded(const StoreItemDef&)
{
    Submit(eMetricType::GemOfferRewarded);
}

void GameMetrics::SubmitCard(ePet pet)
{
    Submit(eMetricType::CardRewarded, "Type", EnumName(pet));
}

void GameMetrics::SubmitCardPackPurchaseShop(ePet featured)
{
    // Purchases in the featured window go to a metric of their own, so a total needs both.
    Submit(eMetricType::CardPackPurchaseShop, "Type", EnumName(featured));
}

void GameMetrics::SubmitCardPackPurchaseFeaturedWindow(ePet featured)
{
    Submit(eMetricType::CardPackPurchaseFeaturedWindow, "Type", EnumName(featured));
}

void GameMetrics::SubmitInternalAdShown()
{
    Submit(eMetricType::InternalAdShown);
}

void GameMetrics::SubmitInternalAdDownloadClicked()
{
    Submit(eMetricType::InternalAdDownloadClicked);
}

// Special events

void GameMetrics::SubmitAbilityGrant(eAbility ability)
{
    Submit(eMetricType::EventGrantAbility, "Type", EnumName(ability));
}

void GameMetrics::SubmitPetGrant(ePet pet)
{
    Submit(eMetricType::EventGrantPet, "Type", EnumName(pet));
}

void GameMetrics::SubmitCostumeGrant(eCostume costume)
{
    if (GameCode::SanityCheck(int(costume) > 0, "No costume"))
        Submit(eMetricType::CostumeGrantTok, "Type", EnumName(costume));
}

void GameMetrics::SubmitEventTok_BOMB(int amount)
{
    // Only a real gain is reported; an amount of 0 or less fails the check.
    if (GameCode::SanityCheck(amount > 0, "No tokens"))
        Submit(eMetricType::EventTok_BOMB, "Amount", amount);
}

void GameMetrics::SubmitEventTok_Quest(int amount)
{
    if (GameCode::SanityCheck(amount > 0, "No tokens"))
        Submit(eMetricType::EventTok_Quest, "Amount", amount);
}
