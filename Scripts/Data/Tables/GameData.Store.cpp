/*
 * Turns a fixed table of shop rows into the StoreItemDef objects held in StoreItems. Small helpers
 * pack each kind of reward into the same three fields, and BuildItem copies one row into a new
 * definition along with its rewards. InitStoreItemData drives the work: it empties the list, adds
 * the rows in table order, adjusts a few items found by subtype, and then runs CheckStoreItems.
 * The adjustments need the items to be in the list already, and the check comes last so that it
 * sees the finished data.
 */
#include "Data/GameData.h"
#include "Data/eCostume.h"
#include "Data/ePet.h"

#include "Data/Defs/StoreItemDef.h"
#include "Data/StoreReward.h"

namespace {

using Item = eStoreItemSubtype;
using Kind = eStoreItemType;

constexpr eStorePrice Dollars = eStorePrice::Money; // less a cent: 5 is $4.99
// This name is a way to pay, not a reward, which is why the helper that grants gems is called
// GemsOf.
constexpr eStorePrice Gems = eStorePrice::Gems;
constexpr eStorePrice Ad = eStorePrice::Ads;

// One reward of a store item in a form common to all reward types. What the two numbers mean
// depends on Type, so rows are written through the helpers below instead of filling the fields by
// hand.
struct RewardRow {
    eReward Type;
    // An amount for Gold, MP, Gems, Tokens and Scrolls, but the identity of the thing granted for
    // Pet and Costume.
    int Value;
    // A scroll type or -1 for Scrolls, a number of levels for Pet, and 0 for the other helpers,
    // which have nothing more to say.
    int SubValue;
};

// The number is stored as given, with no conversion to coins: Gold(30) becomes {eReward::Gold, 30,
// 0}.
constexpr RewardRow Gold(int upgrades)
{
    return {eReward::Gold, upgrades, 0};
}
constexpr RewardRow MP(int upgrades)
{
    return {eReward::MP, upgrades, 0};
}
constexpr RewardRow GemsOf(int count)
{
    return {eReward::Gems, count, 0};
}
constexpr RewardRow Tokens(int count)
{
    return {eReward::Tokens, count, 0};
}
// The -1 takes the place of a scroll type and marks the count as applying to each type, so
// ScrollsOfEach(2) becomes {eReward::Scrolls, 2, -1}. No eScroll value may be -1, or a single-type
// reward would look the same as this one.
constexpr RewardRow ScrollsOfEach(int count)
{
    return {eReward::Scrolls, count, -1};
}
// The count goes in Value and the type in SubValue. Scrolls(10, eScroll::Fury) therefore stores 10
// first, while a quest prize stores the scroll type in its only value.
constexpr RewardRow Scrolls(int count, eScroll type)
{
    return {eReward::Scrolls, count, int(type)};
}
// Value holds which pet it is, so the level number has to go in SubValue. Zero is a level number
// that the table does use, as in Pet(ePet::Ginger, 0), so it must not be taken as a sign of a
// missing value.
constexpr RewardRow Pet(ePet pet, int levels)
{
    return {eReward::Pet, int(pet), levels};
}
// A costume is granted whole, so there is no amount: Value only identifies it.
constexpr RewardRow Costume(eCostume costume)
{
    return {eReward::Costume, int(costume), 0};
}

// One store item as written in the table. Rows are filled by position, so a change in field order
// means changing every row. Neighbouring fields of the same type, such as PriceValue and DealValue
// or IconBig and ProductId, can be swapped by mistake without a compile error.
struct StoreRow {
    // Acts as the key by which InitStoreItemData finds items again through GetStoreItem, so a
    // subtype should occur in one row only.
    eStoreItemSubtype Subtype;
    eStoreItemType Type;
    eStorePrice PriceType;
    // The unit comes from PriceType: the 10 of GoldConvert_1 is ten gems, while the 10 of
    // GoldConvert_6 is a dollar price. The number in a subtype's name is no guide, since
    // TierBundle_Deluxe_Pup_20 has a price of 12.
    int PriceValue;
    int DealValue;
    bool HideDecorations;
    const char* IconBig;
    // Written out for each item because it does not always follow from the subtype:
    // TierBundle_IronDude_12 uses "vqr_tierbundle_steely_12", and GoldConvert_5 uses
    // "vqr_goldbundle_5". Building it from the enum name would give wrong ids for such rows.
    const char* ProductId;
    // Holds as many rewards as the item needs, up to four in SpecialBundle_4. The vector is also
    // the reason why this table, unlike the quest and scroll tables, is not a constexpr array.
    std::vector<RewardRow> Rewards;
};

// clang-format off
const std::vector<StoreRow>& StoreRows()
{
    // Built on the first call and kept until the program ends, so later calls cost nothing extra.
    // Being local to the function, it also does not depend on the order in which globals in
    // different source files are initialised.
    static const std::vector<StoreRow> rows = {
        {Item::SpecialBundle_1,               Kind::SpecialBundle,  Dollars, 5,    10, false, "Special_Offer_Chest", "vqr_specialbundle_1",              {Gold(30), GemsOf(150), ScrollsOfEach(2)}},
        {Item::SpecialBundle_2,               Kind::SpecialBundle,  Dollars, 5,    10, false, "Special_Offer_Chest", "vqr_specialbundle_2",              {GemsOf(75), MP(9)}},
        {Item::SpecialBundle_3,               Kind::SpecialBundle,  Dollars, 10,   20, true,  "Special_Offer_Chest", "vqr_specialbundle_3",              {ScrollsOfEach(4), GemsOf(250), MP(15)}},
        {Item::SpecialBundle_4,               Kind::SpecialBundle,  Dollars, 20,   20, true,  "Special_Offer_Chest", "vqr_specialbundle_4",              {ScrollsOfEach(5), GemsOf(350), Gold(100), MP(25)}},
        {Item::SpecialBundle_5,               Kind::SpecialBundle,  Dollars, 20,   30, true,  "Special_Offer_Chest", "vqr_specialbundle_5",              {Scrolls(2, eScroll::Revive), Scrolls(2, eScroll::Fury)}},
        {Item::SpecialBundle_6,               Kind::SpecialBundle,  Dollars, 5,    40, true,  "Sidekick_Portrait_1", "vqr_specialbundle_6",              {Gold(50), GemsOf(500), Pet(ePet::Pup, 5), Costume(eCostume::Fancy)}},
        {Item::GoldConvert_1,                 Kind::GoldConvert,    Gems,    10,   0,  false, "CashBundle_Icon_1",   "",                                 {Gold(200)}},
        {Item::GoldConvert_2,                 Kind::GoldConvert,    Gems,    100,  0,  false, "CashBundle_Icon_4",   "",                                 {Gold(2200)}},
        {Item::GoldConvert_3,                 Kind::GoldConvert,    Gems,    500,  0,  false, "CashBundle_Icon_5",   "",                                 {Gold(12000)}},
        {Item::GoldConvert_4,                 Kind::GoldConvert,    Dollars, 1,    0,  false, "CashBundle_Icon_1",   "vqr_goldbundle_1",                 {Gold(10)}},
        {Item::GoldConvert_5,                 Kind::GoldConvert,    Dollars, 5,    0,  false, "CashBundle_Icon_2",   "vqr_goldbundle_5",                 {Gold(50)}},
        {Item::GoldConvert_6,                 Kind::GoldConvert,    Dollars, 10,   0,  false, "CashBundle_Icon_3",   "vqr_goldbundle_10",                {Gold(100)}},
        {Item::GoldConvert_7,                 Kind::GoldConvert,    Dollars, 20,   0,  false, "CashBundle_Icon_4",   "vqr_goldbundle_20",                {Gold(200)}},
        {Item::GoldConvert_8,                 Kind::GoldConvert,    Dollars, 50,   0,  false, "CashBundle_Icon_5",   "vqr_goldbundle_50",                {Gold(500)}},
        {Item::GoldConvert_9,                 Kind::GoldConvert,    Dollars, 100,  0,  false, "CashBundle_Icon_6",   "vqr_goldbundle_100",               {Gold(1000)}},
        {Item::GoldAds,                       Kind::GoldAds,        Ad,      0,    0,  false, "CashBundle_Icon_4",   "",                                 {Gold(4)}},
        {Item::GemBundle_1,                   Kind::GemBundle,      Dollars, 1,    0,  false, "GemBundle_Icon_1",    "vqr_gembundle_1",                  {GemsOf(100)}},
        {Item::GemBundle_5,                   Kind::GemBundle,      Dollars, 5,    0,  false, "GemBundle_Icon_2",    "vqr_gembundle_5",                  {GemsOf(550)}},
        {Item::GemBundle_10,                  Kind::GemBundle,      Dollars, 10,   0,  false, "GemBundle_Icon_3",    "vqr_gembundle_10",                 {GemsOf(1200)}},
        {Item::GemBundle_20,                  Kind::GemBundle,      Dollars, 20,   0,  false, "GemBundle_Icon_4",    "vqr_gembundle_20",                 {GemsOf(2500)}},
        {Item::GemBundle_35,                  Kind::GemBundle,      Dollars, 35,   0,  false, "GemBundle_Icon_4",    "vqr_gembundle_35",                 {GemsOf(5000)}},
        {Item::GemBundle_50,                  Kind::GemBundle,      Dollars, 50,   0,  false, "GemBundle_Icon_5",    "vqr_gembundle_50",                 {GemsOf(7500)}},
        {Item::GemBundle_100,                 Kind::GemBundle,      Dollars, 100,  0,  false, "GemBundle_Icon_6",    "vqr_gembundle_100",                {GemsOf(20000)}},
        {Item::MasteryConvert_1,              Kind::MasteryConvert, Gems,    50,   0,  false, "JadeBundle_Icon_1",   "",                                 {MP(1)}},
        {Item::MasteryConvert_2,              Kind::MasteryConvert, Gems,    500,  0,  false, "JadeBundle_Icon_2",   "",                                 {MP(11)}},
        {Item::MasteryConvert_3,              Kind::MasteryConvert, Gems,    2500, 0,  false, "JadeBundle_Icon_4",   "",                                 {MP(60)}},
        {Item::MasteryConvert_4,              Kind::MasteryConvert, Dollars, 1,    0,  false, "JadeBundle_Icon_1",   "vqr_jadebundle_1",                 {MP(2)}},
        {Item::MasteryConvert_5,              Kind::MasteryConvert, Dollars, 5,    0,  false, "JadeBundle_Icon_2",   "vqr_jadebundle_5",                 {MP(10)}},
        {Item::MasteryConvert_6,              Kind::MasteryConvert, Dollars, 10,   0,  false, "JadeBundle_Icon_3",   "vqr_jadebundle_10",                {MP(20)}},
        {Item::MasteryConvert_7,              Kind::MasteryConvert, Dollars, 20,   0,  false, "JadeBundle_Icon_4",   "vqr_jadebundle_20",                {MP(40)}},
        {Item::MasteryConvert_8,              Kind::MasteryConvert, Dollars, 50,   0,  false, "JadeBundle_Icon_5",   "vqr_jadebundle_50",                {MP(100)}},
        {Item::MasteryConvert_9,              Kind::MasteryConvert, Dollars, 100,  0,  false, "JadeBundle_Icon_6",   "vqr_jadebundle_100",               {MP(200)}},
        {Item::CardPack_1,                    Kind::CardPack,       Gems,    300,  0,  false, "",                    "",                                 {}},
        {Item::TokenBundle_5,                 Kind::TokenBundle,    Dollars, 5,    0,  false, "TokenBundle_Icon_1",  "vqr_tokenbundle_5",                {Tokens(20000)}},
        {Item::TokenBundle_10,                Kind::TokenBundle,    Dollars, 10,   5,  false, "TokenBundle_Icon_2",  "vqr_tokenbundle_10",               {Tokens(42000)}},
        {Item::TokenBundle_20,                Kind::TokenBundle,    Dollars, 20,   10, false, "TokenBundle_Icon_3",  "vqr_tokenbundle_20",               {Tokens(88000)}},
        {Item::HalloweenBundle_2,             Kind::EventBundle,    Dollars, 2,    20, false, "",                    "vqr_halloweenbundle_2",            {Costume(eCostume::Rayden), Tokens(4000)}},
        {Item::HalloweenBundle_3,             Kind::EventBundle,    Dollars, 3,    20, false, "",                    "vqr_halloweenbundle_3",            {Costume(eCostume::Robot), Tokens(6500)}},
        {Item::HalloweenBundle_4,             Kind::EventBundle,    Dollars, 4,    20, false, "",                    "vqr_halloweenbundle_4",            {Costume(eCostume::Thriller), Tokens(8000)}},
        {Item::Halloween2019Bundle_2,         Kind::EventBundle,    Dollars, 2,    20, false, "",                    "vqr_halloween2019bundle_2",        {Costume(eCostume::Spirit), Tokens(4000)}},
        {Item::Halloween2019Bundle_3,         Kind::EventBundle,    Dollars, 3,    20, false, "",                    "vqr_halloween2019bundle_3",        {Costume(eCostume::Reaper), Tokens(5000)}},
        {Item::HalloweenBundle_8,             Kind::EventBundle,    Dollars, 8,    20, false, "",                    "vqr_halloweenbundle_8",            {Pet(ePet::Skeleton, 1), Tokens(10000)}},
        {Item::HalloweenBundle_12,            Kind::EventBundle,    Dollars, 12,   20, false, "",                    "vqr_halloweenbundle_12",           {Pet(ePet::Skeleton, 1), Tokens(20000)}},
        {Item::HalloweenBundle_15,            Kind::EventBundle,    Dollars, 15,   20, false, "",                    "vqr_halloweenbundle_15",           {Pet(ePet::Skeleton, 1), Tokens(28000)}},
        {Item::HalloweenBundle_20,            Kind::EventBundle,    Dollars, 20,   75, false, "",                    "vqr_halloweenbundle_20",           {Pet(ePet::Skeleton, 24), Costume(eCostume::Vampire), Tokens(20000)}},
        {Item::HalloweenBundle_30,            Kind::EventBundle,    Dollars, 30,   75, false, "",                    "vqr_halloweenbundle_30",           {Pet(ePet::Skeleton, 49), Costume(eCostume::Vampire), Tokens(20000)}},
        {Item::HalloweenBundle_50,            Kind::EventBundle,    Dollars, 50,   75, false, "",                    "vqr_halloweenbundle_50",           {Pet(ePet::Skeleton, 74), Costume(eCostume::Vampire), Tokens(20000)}},
        {Item::ChristmasBundle_2,             Kind::EventBundle,    Dollars, 2,    55, false, "",                    "vqr_christmasbundle_2",            {Costume(eCostume::Elf), Tokens(9000)}},
        {Item::ChristmasBundle_3,             Kind::EventBundle,    Dollars, 3,    60, false, "",                    "vqr_christmasbundle_3",            {Costume(eCostume::Reindeer), Tokens(15000)}},
        {Item::ChristmasBundle_4,             Kind::EventBundle,    Dollars, 4,    60, false, "",                    "vqr_christmasbundle_4",            {Costume(eCostume::Santa), Tokens(20000)}},
        {Item::ChristmasBundle_8,             Kind::EventBundle,    Dollars, 8,    65, false, "",                    "vqr_christmasbundle_8",            {Pet(ePet::Ginger, 0), Tokens(65000)}},
        {Item::ChristmasBundle_12,            Kind::EventBundle,    Dollars, 12,   65, false, "",                    "vqr_christmasbundle_12",           {Pet(ePet::Ginger, 0), Tokens(120000)}},
        {Item::ChristmasBundle_15,            Kind::EventBundle,    Dollars, 15,   70, false, "",                    "vqr_christmasbundle_15",           {Pet(ePet::Ginger, 0), Tokens(170000)}},
        {Item::ChristmasBundle_20,            Kind::EventBundle,    Dollars, 20,   75, false, "",                    "vqr_christmasbundle_20",           {Pet(ePet::Ginger, 24), Costume(eCostume::Krampus), Tokens(120000)}},
        {Item::ChristmasBundle_30,            Kind::EventBundle,    Dollars, 30,   75, false, "",                    "vqr_christmasbundle_30",           {Pet(ePet::Ginger, 49), Costume(eCostume::Krampus), Tokens(180000)}},
        {Item::ChristmasBundle_50,            Kind::EventBundle,    Dollars, 50,   75, false, "",                    "vqr_christmasbundle_50",           {Pet(ePet::Ginger, 74), Costume(eCostume::Krampus), Tokens(350000)}},
        {Item::TierBundle_Deluxe_Pup_20,      Kind::EventBundle,    Dollars, 12,   95, false, "",                    "vqr_tierbundle_deluxe_pup_20",     {Pet(ePet::Pup, 9), Gold(354), ScrollsOfEach(5)}},
        {Item::TierBundle_Deluxe_Dragon_20,   Kind::EventBundle,    Dollars, 15,   95, false, "",                    "vqr_tierbundle_deluxe_dragon_20",  {Pet(ePet::Dragon, 4), Gold(267), ScrollsOfEach(5)}},
        {Item::TierBundle_Deluxe_Robot_20,    Kind::EventBundle,    Dollars, 12,   95, false, "",                    "vqr_tierbundle_deluxe_robot_20",   {Pet(ePet::Robot, 9), Gold(354), ScrollsOfEach(5)}},
        {Item::TierBundle_Deluxe_Zhuli_20,    Kind::EventBundle,    Dollars, 10,   95, false, "",                    "vqr_tierbundle_deluxe_zhuli_20",   {Pet(ePet::Chicka, 14), Gold(398), ScrollsOfEach(5)}},
        {Item::TierBundle_Deluxe_Brawler_20,  Kind::EventBundle,    Dollars, 10,   95, false, "",                    "vqr_tierbundle_deluxe_brawler_20", {Pet(ePet::Brawler, 14), Gold(398), ScrollsOfEach(5)}},
        {Item::TierBundle_Deluxe_Morty_20,    Kind::EventBundle,    Dollars, 10,   95, false, "",                    "vqr_tierbundle_deluxe_morty_20",   {Pet(ePet::Morty, 14), Gold(398), ScrollsOfEach(5)}},
        {Item::TierBundle_Deluxe_IronDude_20, Kind::EventBundle,    Dollars, 15,   95, false, "",                    "vqr_tierbundle_deluxe_steely_20",  {Pet(ePet::IronDude, 4), Gold(398), ScrollsOfEach(5)}},
        {Item::TierBundle_Deluxe_MechaMan_20, Kind::EventBundle,    Dollars, 12,   95, false, "",                    "vqr_tierbundle_deluxe_mecha_20",   {Pet(ePet::MechaMan, 9), Gold(398), ScrollsOfEach(5)}},
        {Item::TierBundle_Deluxe_Artemis_20,  Kind::EventBundle,    Dollars, 10,   95, false, "",                    "vqr_tierbundle_deluxe_artemis_20", {Pet(ePet::Artemis, 14), Gold(398), ScrollsOfEach(5)}},
        {Item::TierBundle_Electron_1,         Kind::EventBundle,    Dollars, 3,    90, false, "",                    "vqr_tierbundle_electron_1",        {Costume(eCostume::Electron), Gold(89)}},
        {Item::TierBundle_Pup_12,             Kind::EventBundle,    Dollars, 6,    70, false, "",                    "vqr_tierbundle_pup_12",            {Pet(ePet::Pup, 0), Gold(221)}},
        {Item::TierBundle_Dragon_12,          Kind::EventBundle,    Dollars, 7,    65, false, "",                    "vqr_tierbundle_dragon_12",         {Pet(ePet::Dragon, 0), Gold(177)}},
        {Item::TierBundle_Robot_12,           Kind::EventBundle,    Dollars, 6,    70, false, "",                    "vqr_tierbundle_robot_12",          {Pet(ePet::Robot, 0), Gold(221)}},
        {Item::TierBundle_Zhuli_12,           Kind::EventBundle,    Dollars, 5,    75, false, "",                    "vqr_tierbundle_zhuli_12",          {Pet(ePet::Chicka, 0), Gold(267)}},
        {Item::TierBundle_Brawler_12,         Kind::EventBundle,    Dollars, 5,    75, false, "",                    "vqr_tierbundle_brawler_12",        {Pet(ePet::Brawler, 0), Gold(267)}},
        {Item::TierBundle_IronDude_12,        Kind::EventBundle,    Dollars, 7,    65, false, "",                    "vqr_tierbundle_steely_12",         {Pet(ePet::IronDude, 0), Gold(267)}},
        {Item::TierBundle_MechaMan_12,        Kind::EventBundle,    Dollars, 6,    70, false, "",                    "vqr_tierbundle_mecha_12",          {Pet(ePet::MechaMan, 0), Gold(267)}},
        {Item::TierBundle_Artemis_12,         Kind::EventBundle,    Dollars, 5,    75, false, "",                    "vqr_tierbundle_artemis_12",        {Pet(ePet::Artemis, 0), Gold(267)}},
        {Item::TierBundle_Morty_12,           Kind::EventBundle,    Dollars, 5,    75, false, "",                    "vqr_tierbundle_morty_12",          {Pet(ePet::Morty, 0), Gold(267)}},
        {Item::TierBundle_Ability_1,          Kind::SpecialBundle,  Dollars, 1,    50, true,  "",                    "vqr_tierbundle_ability_1",         {Gold(9), Scrolls(10, eScroll::AbCooldown)}},
        {Item::TierBundle_Health_1,           Kind::SpecialBundle,  Dollars, 1,    50, true,  "",                    "vqr_tierbundle_health_1",          {Gold(9), Scrolls(10, eScroll::RegenHP)}},
        {Item::TierBundle_Fury_1,             Kind::SpecialBundle,  Dollars, 1,    50, true,  "",                    "vqr_tierbundle_fury_1",            {Gold(9), Scrolls(10, eScroll::Fury)}},
        {Item::CostumePurchase_Fancy,         Kind::Costume,        Gems,    800,  0,  false, "",                    "",                                 {Costume(eCostume::Fancy)}},
        {Item::CostumePurchase_Tron,          Kind::Costume,        Gems,    800,  0,  false, "",                    "",                                 {Costume(eCostume::Electron)}},
    };
    // Returning a reference avoids copying the rows and their reward vectors. It stays valid after
    // the call because the table is static.
    return rows;
}
// clang-format on

Ref<StoreItemDef> BuildItem(const StoreRow& row)
{
    // A new definition is made for each call, so later changes to a store item never write back
    // into the shared table. Fields without a column, such as IconSmall, CardCount and Flag, are
    // not set in this function.
    const Ref<StoreItemDef> ref = New<StoreItemDef>();
    StoreItemDef& item = *ref;
    item.Subtype = row.Subtype;
    item.Type = row.Type;
    item.PriceType = row.PriceType;
    item.PriceValue = row.PriceValue;
    item.DealValue = row.DealValue;
    item.HideDecorations = row.HideDecorations;
    item.IconBig = row.IconBig;
    item.ProductId = row.ProductId;
    // Each reward row gets its own StoreReward object, in the order written. SpecialBundle_2, for
    // example, ends up with two: 75 gems, then 9 MP. An empty list simply adds none.
    for (const RewardRow& reward : row.Rewards)
        item.Rewards.push_back(New<StoreReward>(reward.Type, reward.Value, reward.SubValue));
    return ref;
}

}

void GameData::InitStoreItemData()
{
    // StoreItems is filled in place, so without this a second call would add every item again, and
    // a lookup by subtype would have two candidates.
    StoreItems.clear();
    // Items keep the order of the table, which means that moving a row changes its index in
    // StoreItems and the index shown in some messages of CheckStoreItems.
    for (const StoreRow& row : StoreRows())
        StoreItems.push_back(BuildItem(row));

    // The table has no column for the small icon, so it is set afterwards for the five bundles
    // that share the chest picture. Each result of GetStoreItem is used at once without a test, so
    // the rows for these subtypes have to stay in the table as long as this loop names them.
    for (const eStoreItemSubtype chest :
        {Item::SpecialBundle_1, Item::SpecialBundle_2, Item::SpecialBundle_3, Item::SpecialBundle_4, Item::SpecialBundle_5})
        GetStoreItem(chest)->IconSmall = "Special_Offer_Chest_Small";
    // The sixth bundle is kept out of the loop because it shows a pet, in line with its different
    // big icon in the table.
    GetStoreItem(Item::SpecialBundle_6)->IconSmall = "Special_Offer_Pup_Small";
    // The pack's row lists no rewards; its contents are described by a card count and rarity
    // weights instead. As these two settings matter to this one item, they are set here and not
    // given columns that the other rows would have to fill.
    GetStoreItem(Item::CardPack_1)->CardCount = 3;
    // The weights add up to 30000, so as shares of the total they are about 66.7%, 26.7% and 6.7%.
    // Changing one of them shifts the share of the other two as well.
    GetStoreItem(Item::CardPack_1)->CardRarityWeights = {20000, 8000, 2000};
    CheckStoreItems();
}

// Tells developers of mistakes in the table. It changes nothing.
void GameData::CheckStoreItems()
{
    // With no items there is nothing to go through, so one message is enough and the method ends
    // here.
    if (!CheckIt(!StoreItems.empty(), "Store items is null/empty"))
        return;
    for (int i = 0; i < StoreItems.Count(); ++i) {
        // A missing entry is reported by its index, as it has no name to show, and then skipped
        // because the lines below read through the pointer. The remaining items are still checked.
        if (!CheckIt(bool(StoreItems[i]), fmt::format("Store item is null. Index: {}", i)))
            continue;
        const StoreItemDef& item = *StoreItems[i];
        // Used in most of the messages below, so that a report can be traced to its table row by
        // subtype. The results of those checks are ignored on purpose of the flow: one item can
        // produce several reports in a single run.
        const std::string name = EnumName(item.Subtype);
        CheckIt(!item.IconBig.empty(), "Store item icon is null/empty: " + name);
        CheckIt(!item.Rewards.empty(), "store item has no rewards set: " + name);
        CheckIt(item.PriceValue > 0, "Store item price is not set: " + name);
        // Nothing in BuildItem or InitStoreItemData assigns Flag, so this tests the value that a
        // StoreItemDef starts with. It would also catch a later change that sets the flag while
        // the table is being loaded.
        CheckIt(item.Flag != eStoreItemFlag::Sale,
            "Store item should not have the 'Sale' flag. This is a special flag that's used dynamically in code: " + name);
        // The cast lets one comparison cover both ends of the range. A value of -1 turns into a
        // very large unsigned number, 4294967295 with 32 bits, and fails just as a value equal to
        // Count does.
        CheckIt(unsigned(item.Type) < unsigned(eStoreItemType::Count),
            fmt::format("Store item type doesn't fall within the valid enum range. Index: {}", i));
        CheckIt(unsigned(item.Subtype) < unsigned(eStoreItemSubtype::Count),
            fmt::format("Store item subtype doesn't fall within the valid enum range. Index: {}", i));

        const std::string type = EnumName(item.Type);
        const bool isGemBundle = item.Type == eStoreItemType::GemBundle;
        // These three types are limited to a single reward. The test is "at most one", so an empty
        // list passes here; that case belongs to the separate check for missing rewards above.
        if (isGemBundle || item.Type == eStoreItemType::GoldConvert || item.Type == eStoreItemType::MasteryConvert)
            CheckIt(item.Rewards.size() <= 1, type + " has more than one reward. This is not supported: " + name);
        // Gem bundles are the one type required to cost real money. The gold and mastery types are
        // left out because some of their rows are priced in gems, such as GoldConvert_1 and
        // MasteryConvert_1.
        if (isGemBundle)
            CheckIt(item.IsSoldForMoney(), "GemBundle is not sold for money: " + name);
        // GoldConvert and MasteryConvert items are not tested for a product id, even those sold
        // for dollars, so a missing id in one of those rows has to be found by hand.
        if (isGemBundle || item.IsSpecialBundle())
            CheckIt(!item.ProductId.empty(), type + " product id is not set: " + name);
    }
}
