/*
 * Fills the mastery, action slot, chest and miscellaneous parts of GameData from literal tables.
 * The tables hold plain rows with short enum aliases, and each Init method allocates fresh
 * definition objects and copies the rows into them, so the tables stay unchanged. Action slots are
 * stored by enum value and checked for gaps, while chests are appended in row order. The four Init
 * methods share no state with one another, so nothing here depends on which of them runs first.
 */
#include "Data/GameData.h"

#include "Data/Defs/ChestDef.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/SlotItemDef.h"
#include "Data/GameMisc.h"
#include "Frame/Diagnostics.h"

namespace {

using Chest = eChestType;
using Item = eActionItem;
using Reward = eReward;

constexpr eSlotFlags None = eSlotFlags::Nothing;
constexpr eSlotFlags Offer = eSlotFlags::NoDuplicates | eSlotFlags::Sticky;
constexpr eSlotFlags Kept = eSlotFlags::NoDuplicates | eSlotFlags::Saved;

// Type decides where the item lands in SlotItems, so rows can be listed in any order. SlotIndex is
// separate from that position and may repeat: four of the six rows use 0.
struct SlotRow {
    eActionItem Type;
    int SlotIndex;
    int Priority;
    eSlotFlags Flags;
    const char* IconName;
    const char* BGAnimation;
};

// Keeps a reward's type, value and weight side by side for editing. InitChestsData splits them
// into three parallel lists.
struct Candidate {
    eReward Type;
    float Value;
    int Weight;
};

// The vectors keep this row from being a constexpr table, which is why the rows sit behind
// ChestRows(). Either weight list may be left empty, as the Boss and Generic rows show.
struct ChestRow {
    eChestType Type;
    int UpfrontGold;
    int CountNormal;
    int CountEvent;
    std::vector<int> ScrollWeights;     // by eScroll
    std::vector<int> GearRarityWeights; // by eRarity
    std::vector<Candidate> Candidates;
};

// clang-format off
constexpr MilestoneDef Milestones[] = {
    {15,  eMasteryReward::Chest,  1},
    {25,  eMasteryReward::Scroll, 1.2},
    {35,  eMasteryReward::Chest,  1.5},
    {45,  eMasteryReward::Scroll, 1.7},
    {65,  eMasteryReward::Chest,  2},
    {85,  eMasteryReward::Scroll, 2.2},
    {125, eMasteryReward::Chest,  2.5},
    {175, eMasteryReward::Scroll, 3},
    {235, eMasteryReward::Chest,  3.5},
    {300, eMasteryReward::Scroll, 4},
    {350, eMasteryReward::Chest,  4.5},
    {400, eMasteryReward::Scroll, 5},
};

// Values fill the fields of MasteryUpgradeDef by position, so swapping two numbers in a row still
// compiles but changes their meaning.
constexpr MasteryUpgradeDef Upgrades[] = {
    {eAttrib::ATK,             0, 0.25, 0.05, 65,  135},
    {eAttrib::INT,             0, 0.25, 0.05, 40,  150},
    {eAttrib::MaxHP,           0, 0.25, 0.1,  35,  160},
    {eAttrib::GoldRateOnline,  0, 0.2,  0.05, 150, 170},
    {eAttrib::GoldRateOffline, 3, 0.2,  0.05, 350, 1250},
    {eAttrib::MPRate,          5, 0.2,  0.1,  200, 750},
};

// Each eActionItem value below Count needs a row here, including None. InitActionSlots stops on
// the first gap through GameCode::fatal.
constexpr SlotRow SlotRows[] = {
    {Item::None,          0, 0,   None,  "",                          ""},
    {Item::SpecialOffer,  0, 0,   Offer, "",                          "BundleGlow"},
    {Item::ChestAdNormal, 2, 0,   Kept,  "Ad_Chest_Mini",             ""},
    {Item::ChestAdSuper,  1, 0,   Kept,  "Ad_Chest_Mega",             ""},
    {Item::EventBundle,   0, 100, Offer, "",                          "BundleGlow_2"},
    {Item::TieredBundle,  0, 100, Offer, "Special_Offer_Chest_Small", "BundleGlow_2"},
};

const std::vector<ChestRow>& ChestRows()
{
    // Built on the first call and reused afterwards. The returned reference therefore stays valid
    // for callers.
    static const std::vector<ChestRow> rows = {
        {Chest::Mastery,  0, 1, 1, {3, 2, 2, 3, 4, 2, 4}, {9, 11, 1}, {{Reward::Gold, 2, 3}, {Reward::Scrolls, 1, 1}, {Reward::Gears, 1, 2}}},
        {Chest::Miniboss, 0, 2, 3, {3, 2, 2, 3, 4, 2, 4}, {8, 12, 2}, {{Reward::Gears, 1, 10}, {Reward::Gold, 2, 1}, {Reward::Tokens, 40, 1}}},
        {Chest::Boss,     0, 2, 3, {},                    {8, 10, 3}, {{Reward::Gears, 1, 10}, {Reward::Gold, 5, 1}, {Reward::Tokens, 120, 1}}},
        {Chest::AdNormal, 1, 1, 1, {4, 3, 3, 4, 5, 2, 4}, {8, 13, 3}, {{Reward::Gold, 3, 4}, {Reward::Gems, 5, 1}, {Reward::Scrolls, 1, 2}, {Reward::Gears, 1, 3}, {Reward::MP, 0.1, 1}, {Reward::Tokens, 75, 5}}},
        {Chest::AdSuper,  1, 3, 3, {4, 4, 3, 4, 4, 2, 4}, {8, 13, 4}, {{Reward::Gold, 5, 4}, {Reward::Gems, 10, 2}, {Reward::Scrolls, 1, 2}, {Reward::Gears, 1, 3}, {Reward::MP, 0.25, 1}, {Reward::Tokens, 75, 5}}},
        {Chest::Generic,  0, 0, 0, {},                    {},         {}},
    };
    return rows;
}
// clang-format on

}

void GameData::InitMasteryData()
{
    Mastery = New<GameMasteryData>();
    // Weights go by position. The first five equal those of the Mastery chest row, but the last
    // two are 0 here, where that chest has 2 and 4.
    Mastery->ScrollRewardWeights = {3, 2, 2, 3, 4, 0, 0};
    Mastery->Milestones.assign(std::begin(Milestones), std::end(Milestones));
    Mastery->Upgrades.assign(std::begin(Upgrades), std::end(Upgrades));
}

void GameData::InitActionSlots()
{
    // Starting from nulls clears earlier items and lets the second loop recognise a value that no
    // row has filled.
    SlotItems.assign(size_t(eActionItem::Count), nullptr);
    for (const SlotRow& row : SlotRows) {
        const Ref<SlotItemDef> item = New<SlotItemDef>();
        item->SlotIndex = row.SlotIndex;
        item->Priority = row.Priority;
        item->Flags = row.Flags;
        item->IconName = row.IconName;
        item->BGAnimation = row.BGAnimation;
        // Two rows with the same Type would not be reported: the later one replaces the earlier.
        SlotItems[size_t(row.Type)] = item;
    }
    // Type is taken from the index instead of the row, so an item's Type and its position in
    // SlotItems cannot disagree.
    for (int i = 0; i < SlotItems.Count(); ++i) {
        if (SlotItems[i])
            SlotItems[i]->Type = eActionItem(i);
        else
            GameCode::fatal("Null slot item: " + EnumName(eActionItem(i)));
    }
}

void GameData::InitChestsData()
{
    Chests = New<GameChestData>();
    for (const ChestRow& row : ChestRows()) {
        const Ref<ChestDef> ref = New<ChestDef>();
        ChestDef& chest = *ref;
        chest.Type = row.Type;
        chest.UpfrontGold = row.UpfrontGold;
        chest.RewardCount_Normal = row.CountNormal;
        chest.RewardCount_Event = row.CountEvent;
        // Entry i of the three lists must describe the same reward, so all three grow together.
        // The Miniboss row gives types Gears, Gold, Tokens, values 1, 2, 40 and weights 10, 1, 1.
        for (const Candidate& candidate : row.Candidates) {
            chest.RewardTypes.push_back(candidate.Type);
            chest.RewardValues.push_back(candidate.Value);
            chest.RewardWeights.push_back(candidate.Weight);
        }
        chest.ScrollWeights.assign(row.ScrollWeights.begin(), row.ScrollWeights.end());
        chest.GearRarityWeights.assign(row.GearRarityWeights.begin(), row.GearRarityWeights.end());
        // Position follows the order of ChestRows(), not the value of eChestType, so Type is what
        // identifies a chest in this list.
        Chests->Items.push_back(ref);
    }
}

void GameData::InitMiscData()
{
    // No table feeds this object; it keeps whatever values GameMisc gives itself on construction.
    Misc = New<GameMisc>();
}
