/*
 * Turns constant tables into the gear, costume, perk and rarity definitions that GameData holds.
 * InitGearsData makes a new Gears object, fills its types and items through AddGears, and ends by
 * calling InitCostumesData, which adds to that same object and so can't run before it exists. The
 * tables point at each other by number only: a gear row names perks by Id, and a costume row names
 * three gear pieces by Id. Nothing here checks those numbers, so a new Id has to be entered in
 * both tables. InitPerksData and InitRarityData stand alone.
 */
#include "Data/GameData.h"

#include "Data/Defs/GameGearData.h"
#include "Data/Defs/PerkDef.h"
#include "Data/Defs/RarityDef.h"
#include "Frame/Diagnostics.h"

namespace {

using Look = eGearSubtype;

// These short names, with those of the events below, keep each row of the big tables on one line.
constexpr eRarity Common = eRarity::Common;
constexpr eRarity Rare = eRarity::Rare;
constexpr eRarity Epic = eRarity::Epic;

constexpr eSpecialEvent None = eSpecialEvent::None;
constexpr eSpecialEvent Halloween = eSpecialEvent::Halloween;
constexpr eSpecialEvent Christmas = eSpecialEvent::Christmas;

// Perks that a new piece may roll: on heads, shirts and pants.
constexpr std::array<int, 0> NoPerks;
// HA and HB differ in one entry: perk 24 (INT, 0.08 to 0.24) against perk 35 (INT, 0.12 to 0.4).
// Rarity doesn't decide between them for heads, since Common heads 2 and 3 already take different
// lists. Within each of the lists here every perk raises a different attribute, so one piece can't
// be offered two perks for the same one.
constexpr int HA[] = {21, 23, 24, 29, 30};
constexpr int HB[] = {21, 23, 35, 29, 30};
// For shirts the list follows the rarity: Common takes SC, Rare SR and Epic SE. Only the middle
// entry changes, and with it the upper end of the DEF range: 0.3 for perk 33, 0.4 for perk 34 and
// 0.5 for perk 18.
constexpr int SC[] = {15, 33, 19};
constexpr int SR[] = {15, 34, 19};
constexpr int SE[] = {15, 18, 19};
constexpr int PC[] = {31, 3, 10};
constexpr int PR[] = {32, 3, 10};
constexpr int PE[] = {1, 3, 10};

// AddGears turns this one value into two flags: Never sets IsDisabed, Costume sets IsCostume, and
// Random leaves both false. As a single value it also rules out a row that is disabled and a
// costume at once.
enum class Use { Random, Never, Costume }; // whether chests and rewards may give it

// The tables fill these fields by position, so the order of the fields is the order of the
// columns. The gear type is no column: AddGears gets it once for a whole table.
struct GearRow {
    // Heads count from 1, shirts from 1001 and pants from 2001, so Ids of different types don't
    // collide. No piece has Id 0.
    int Id;
    eGearSubtype Subtype;
    eRarity Rarity;
    // Tells ordinary pieces of one Subtype apart. The Headband rows, for example, use 2 to 8 for
    // Ids 1 to 7, and 9 and 10 for Ids 22 and 23.
    int PalleteIndex;
    // Ids from PerkRows, seen through a span. The lists have static storage, which lets the rows
    // be constexpr and keeps the spans valid. The first piece of each type and all costume pieces
    // have an empty span.
    std::span<const int> PossiblePerks;
    Use Kind;
    // Only costume rows carry an event here. The Tron and Fancy pieces are costumes too, but have
    // None.
    eSpecialEvent UnlockEvent;
};

// One row for each gear type. Each array has exactly one entry per rarity in the order given
// below, so a fourth rarity would need a fourth number in all of them.
struct GearTypeRow {
    eGearType Type;
    eAttrib Attrib;
    std::array<float, 3> ValueBase; // common, rare, epic
    // Common and Rare share their numbers in every row, and only Epic is higher: heads have a base
    // of 80, 80, 90 and a growth of 17, 17, 22.
    std::array<float, 3> ValueGrowth;
    // The costs don't depend on the type or the rarity at present: every entry is 100 here and 40
    // in CostGrowth.
    std::array<float, 3> CostBase;
    std::array<float, 3> CostGrowth;
};

// Joins one head, one shirt and one pair of pants by their Ids.
struct CostumeRow {
    eCostume Type;
    int HeadId;
    int ShirtId;
    // Holds an Id from PantsRows, in spite of the name: Pumpkin has 2029, the PumpkinLegs row.
    int FootId;
};

struct PerkRow {
    // The number that the perk lists above refer to. Changing it here without changing the lists
    // leaves gear that points to no perk.
    int Id;
    eAttrib Attrib;
    // Lower end first, then upper end.
    Vec2 ValueRange;
};

// Describes how one rarity looks and sounds, and how many perks it allows. The names are plain C
// strings so that the table can be constexpr.
struct RarityRow {
    eRarity Type;
    // Rises from 1 for Common to 3 for Epic. The shortest list that isn't empty has three perks,
    // so an Epic shirt can reach 3 without repeating one, but a list of two couldn't fill it.
    int MaxPerkCount;
    const char* FrameIconName1;
    const char* FrameIconName2;
    const char* MaterialName;
    const char* CardIcon;
    eAudio CardFlipSound;
};

// clang-format off
constexpr GearTypeRow TypeRows[] = {
    {eGearType::Head,  eAttrib::INT,   {80, 80, 90},    {17, 17, 22}, {100, 100, 100}, {40, 40, 40}},
    {eGearType::Shirt, eAttrib::MaxHP, {175, 175, 200}, {42, 42, 48}, {100, 100, 100}, {40, 40, 40}},
    {eGearType::Pants, eAttrib::ATK,   {84, 84, 94},    {25, 25, 30}, {100, 100, 100}, {40, 40, 40}},
};

// The pieces of the Fancy costume have the Ids of ordinary pieces, and stand behind them: a search by Id finds the ordinary piece.
constexpr GearRow HeadRows[] = {
    {1,  Look::Headband,        Common, 2,  NoPerks, Use::Random,  None},
    {2,  Look::Headband,        Common, 3,  HA,      Use::Random,  None},
    {3,  Look::Headband,        Common, 4,  HB,      Use::Random,  None},
    {4,  Look::Headband,        Common, 5,  HB,      Use::Random,  None},
    {5,  Look::Headband,        Common, 6,  HB,      Use::Random,  None},
    {6,  Look::Headband,        Common, 7,  HA,      Use::Random,  None},
    {7,  Look::Headband,        Common, 8,  HB,      Use::Random,  None},
    {8,  Look::TrackHelmet,     Rare,   2,  HA,      Use::Random,  None},
    {9,  Look::TrackHelmet,     Rare,   3,  HB,      Use::Random,  None},
    {10, Look::TrackHelmet,     Rare,   4,  HB,      Use::Random,  None},
    {11, Look::TrackHelmet,     Rare,   5,  HA,      Use::Random,  None},
    {12, Look::TrackHelmet,     Rare,   6,  HB,      Use::Random,  None},
    {13, Look::DemonHair,       Common, 2,  HA,      Use::Random,  None},
    {14, Look::DemonHair,       Common, 3,  HA,      Use::Random,  None},
    {15, Look::DemonHair,       Common, 4,  HA,      Use::Random,  None},
    {16, Look::DemonHair,       Common, 5,  HB,      Use::Random,  None},
    {17, Look::DemonHair,       Common, 6,  HB,      Use::Random,  None},
    {18, Look::MedicalMask,     Epic,   2,  HA,      Use::Random,  None},
    {19, Look::MedicalMask,     Epic,   3,  HA,      Use::Random,  None},
    {20, Look::MedicalMask,     Epic,   4,  HB,      Use::Random,  None},
    {21, Look::MedicalMask,     Epic,   5,  HB,      Use::Random,  None},
    {22, Look::Headband,        Common, 9,  HA,      Use::Never,   None},
    {23, Look::Headband,        Common, 10, HA,      Use::Never,   None},
    {24, Look::KombatMask,      Rare,   2,  HA,      Use::Random,  None},
    {25, Look::KombatMask,      Rare,   3,  HB,      Use::Random,  None},
    {26, Look::KombatMask,      Rare,   4,  HB,      Use::Random,  None},
    {27, Look::KombatMask,      Rare,   5,  HB,      Use::Random,  None},
    {28, Look::KombatMask,      Rare,   6,  HA,      Use::Random,  None},
    {29, Look::KombatMask,      Rare,   7,  HA,      Use::Random,  None},
    {30, Look::KombatMask,      Rare,   8,  HA,      Use::Random,  None},
    {31, Look::BaseballHat,     Common, 2,  HB,      Use::Random,  None},
    {32, Look::BaseballHat,     Common, 3,  HB,      Use::Random,  None},
    {33, Look::BaseballHat,     Common, 4,  HA,      Use::Random,  None},
    {34, Look::BaseballHat,     Common, 5,  HA,      Use::Random,  None},
    {35, Look::FancyHat,        Epic,   2,  HB,      Use::Random,  None},
    {36, Look::FancyHat,        Epic,   3,  HB,      Use::Random,  None},
    {37, Look::FancyHat,        Epic,   4,  HB,      Use::Random,  None},
    {38, Look::FancyHat,        Epic,   5,  HB,      Use::Random,  None},
    {39, Look::Xavier,          Epic,   2,  HB,      Use::Random,  None},
    {40, Look::Xavier,          Epic,   3,  HB,      Use::Random,  None},
    {41, Look::Xavier,          Epic,   4,  HB,      Use::Random,  None},
    {42, Look::Xavier,          Epic,   5,  HB,      Use::Random,  None},
    {43, Look::Xavier,          Epic,   6,  HB,      Use::Random,  None},
    {44, Look::Xavier,          Epic,   7,  HB,      Use::Random,  None},
    {45, Look::PumpkinHead,     Epic,   0,  NoPerks, Use::Costume, Halloween},
    {46, Look::VampireHead,     Epic,   0,  NoPerks, Use::Costume, Halloween},
    {47, Look::ThrillmanHead,   Rare,   3,  NoPerks, Use::Costume, Halloween},
    {48, Look::RobotHead,       Rare,   0,  NoPerks, Use::Costume, Halloween},
    {49, Look::AsianFarmerHead, Rare,   0,  NoPerks, Use::Costume, Halloween},
    {50, Look::KrampusHead,     Rare,   1,  NoPerks, Use::Costume, Christmas},
    {51, Look::ReindeerHead,    Rare,   1,  NoPerks, Use::Costume, Christmas},
    {52, Look::SantaHead,       Rare,   1,  NoPerks, Use::Costume, Christmas},
    {53, Look::ElfHead,         Rare,   1,  NoPerks, Use::Costume, Christmas},
    {54, Look::TronHead,        Rare,   2,  NoPerks, Use::Costume, None},
    {55, Look::GhostHead,       Rare,   2,  NoPerks, Use::Costume, Halloween},
    {56, Look::ReaperHead,      Rare,   2,  NoPerks, Use::Costume, Halloween},
    {35, Look::FancyHat,        Rare,   2,  NoPerks, Use::Costume, None},
};

// Id 1046 is an ordinary TankTop between the costume pieces, so the costume Ids have a gap there.
// The last row repeats Id 1033 as a Rare costume piece without perks, while the ordinary 1033 is
// Epic and rolls from SE.
constexpr GearRow ShirtRows[] = {
    {1001, Look::TankTop,          Common, 2,  NoPerks, Use::Random,  None},
    {1002, Look::TankTop,          Common, 3,  SC,      Use::Random,  None},
    {1003, Look::TankTop,          Common, 4,  SC,      Use::Random,  None},
    {1004, Look::TankTop,          Common, 5,  SC,      Use::Random,  None},
    {1005, Look::TankTop,          Common, 6,  SC,      Use::Random,  None},
    {1006, Look::TankTop,          Common, 7,  SC,      Use::Random,  None},
    {1007, Look::TankTop,          Common, 8,  SC,      Use::Random,  None},
    {1008, Look::TankTop,          Common, 9,  SC,      Use::Random,  None},
    {1009, Look::TankTop,          Common, 10, SC,      Use::Random,  None},
    {1010, Look::TankTop,          Common, 11, SC,      Use::Random,  None},
    {1011, Look::TankTop,          Common, 12, SC,      Use::Random,  None},
    {1012, Look::TankTop,          Common, 13, SC,      Use::Random,  None},
    {1013, Look::TrackShirt,       Rare,   2,  SR,      Use::Random,  None},
    {1014, Look::TrackShirt,       Rare,   3,  SR,      Use::Random,  None},
    {1015, Look::TrackShirt,       Rare,   4,  SR,      Use::Random,  None},
    {1016, Look::TrackShirt,       Rare,   5,  SR,      Use::Random,  None},
    {1017, Look::TrackShirt,       Rare,   6,  SR,      Use::Random,  None},
    {1018, Look::GiTop,            Common, 2,  SC,      Use::Random,  None},
    {1019, Look::GiTop,            Common, 3,  SC,      Use::Random,  None},
    {1020, Look::GiTop,            Common, 4,  SC,      Use::Random,  None},
    {1021, Look::GiTop,            Common, 5,  SC,      Use::Random,  None},
    {1022, Look::GiTop,            Common, 6,  SC,      Use::Random,  None},
    {1023, Look::ScrubTop,         Epic,   2,  SE,      Use::Random,  None},
    {1024, Look::ScrubTop,         Epic,   3,  SE,      Use::Random,  None},
    {1025, Look::TankTop,          Common, 14, SC,      Use::Never,   None},
    {1026, Look::KombatTop,        Rare,   2,  SR,      Use::Random,  None},
    {1027, Look::KombatTop,        Rare,   3,  SR,      Use::Random,  None},
    {1028, Look::KombatTop,        Rare,   4,  SR,      Use::Random,  None},
    {1029, Look::KombatTop,        Rare,   5,  SR,      Use::Random,  None},
    {1030, Look::KombatTop,        Rare,   6,  SR,      Use::Random,  None},
    {1031, Look::KombatTop,        Rare,   7,  SR,      Use::Random,  None},
    {1032, Look::KombatTop,        Rare,   8,  SR,      Use::Random,  None},
    {1033, Look::FancyTop,         Epic,   2,  SE,      Use::Random,  None},
    {1034, Look::FancyTop,         Epic,   3,  SE,      Use::Random,  None},
    {1035, Look::FancyTop,         Epic,   4,  SE,      Use::Random,  None},
    {1036, Look::FancyTop,         Epic,   5,  SE,      Use::Random,  None},
    {1037, Look::PumpkinChest,     Epic,   0,  NoPerks, Use::Costume, Halloween},
    {1038, Look::VampireChest,     Epic,   0,  NoPerks, Use::Costume, Halloween},
    {1039, Look::ThrillmanChest,   Rare,   3,  NoPerks, Use::Costume, Halloween},
    {1040, Look::RobotChest,       Rare,   0,  NoPerks, Use::Costume, Halloween},
    {1041, Look::AsianFarmerChest, Rare,   0,  NoPerks, Use::Costume, Halloween},
    {1042, Look::KrampusShirt,     Rare,   1,  NoPerks, Use::Costume, Christmas},
    {1043, Look::ReindeerShirt,    Rare,   1,  NoPerks, Use::Costume, Christmas},
    {1044, Look::SantaShirt,       Rare,   1,  NoPerks, Use::Costume, Christmas},
    {1045, Look::ElfTorso,         Rare,   1,  NoPerks, Use::Costume, Christmas},
    {1046, Look::TankTop,          Common, 15, SC,      Use::Random,  None},
    {1047, Look::TronShirt,        Rare,   2,  NoPerks, Use::Costume, None},
    {1048, Look::GhostShirt,       Rare,   2,  NoPerks, Use::Costume, Halloween},
    {1049, Look::ReaperShirt,      Rare,   2,  NoPerks, Use::Costume, Halloween},
    {1033, Look::FancyTop,         Rare,   2,  NoPerks, Use::Costume, None},
};

// Id 2038 is a disabled RippedJeans piece between the costumes, again a gap in their Ids. The
// costume twin at the end repeats 2026 and not 2025, because 2026 is the piece with PalleteIndex
// 2, the same as hat 35 and top 1033.
constexpr GearRow PantsRows[] = {
    {2001, Look::RippedJeans,      Common, 2, NoPerks, Use::Random,  None},
    {2002, Look::RippedJeans,      Common, 3, PC,      Use::Random,  None},
    {2003, Look::RippedJeans,      Common, 4, PC,      Use::Random,  None},
    {2004, Look::RippedJeans,      Common, 5, PC,      Use::Random,  None},
    {2005, Look::TrackPants,       Rare,   2, PR,      Use::Random,  None},
    {2006, Look::TrackPants,       Rare,   3, PR,      Use::Random,  None},
    {2007, Look::TrackPants,       Rare,   4, PR,      Use::Random,  None},
    {2008, Look::TrackPants,       Rare,   5, PR,      Use::Random,  None},
    {2009, Look::TrackPants,       Rare,   6, PR,      Use::Random,  None},
    {2010, Look::GiPants,          Common, 2, PC,      Use::Random,  None},
    {2011, Look::GiPants,          Common, 3, PC,      Use::Random,  None},
    {2012, Look::GiPants,          Common, 4, PC,      Use::Random,  None},
    {2013, Look::GiPants,          Common, 5, PC,      Use::Random,  None},
    {2014, Look::GiPants,          Common, 6, PC,      Use::Random,  None},
    {2015, Look::ScrubPants,       Epic,   2, PE,      Use::Random,  None},
    {2016, Look::ScrubPants,       Epic,   3, PE,      Use::Random,  None},
    {2017, Look::RippedJeans,      Common, 7, PC,      Use::Never,   None},
    {2018, Look::KombatPants,      Rare,   2, PR,      Use::Random,  None},
    {2019, Look::KombatPants,      Rare,   3, PR,      Use::Random,  None},
    {2020, Look::KombatPants,      Rare,   4, PR,      Use::Random,  None},
    {2021, Look::KombatPants,      Rare,   5, PR,      Use::Random,  None},
    {2022, Look::KombatPants,      Rare,   6, PR,      Use::Random,  None},
    {2023, Look::KombatPants,      Rare,   7, PR,      Use::Random,  None},
    {2024, Look::KombatPants,      Rare,   8, PR,      Use::Random,  None},
    {2025, Look::FancyPants,       Epic,   3, PE,      Use::Random,  None},
    {2026, Look::FancyPants,       Epic,   2, PE,      Use::Random,  None},
    {2027, Look::FancyPants,       Epic,   4, PE,      Use::Random,  None},
    {2028, Look::FancyPants,       Epic,   5, PE,      Use::Random,  None},
    {2029, Look::PumpkinLegs,      Epic,   0, NoPerks, Use::Costume, Halloween},
    {2030, Look::VampireLegs,      Epic,   0, NoPerks, Use::Costume, Halloween},
    {2031, Look::ThrillmanPants,   Rare,   0, NoPerks, Use::Costume, Halloween},
    {2032, Look::RobotPants,       Rare,   0, NoPerks, Use::Costume, Halloween},
    {2033, Look::AsianFarmerPants, Rare,   0, NoPerks, Use::Costume, Halloween},
    {2034, Look::KrampusPants,     Rare,   1, NoPerks, Use::Costume, Christmas},
    {2035, Look::ReindeerPants,    Rare,   1, NoPerks, Use::Costume, Christmas},
    {2036, Look::SantaPants,       Rare,   1, NoPerks, Use::Costume, Christmas},
    {2037, Look::ElfPants,         Rare,   1, NoPerks, Use::Costume, Christmas},
    {2038, Look::RippedJeans,      Common, 8, PC,      Use::Never,   None},
    {2039, Look::TronPants,        Rare,   2, NoPerks, Use::Costume, None},
    {2040, Look::GhostPants,       Rare,   2, NoPerks, Use::Costume, Halloween},
    {2041, Look::ReaperPants,      Rare,   2, NoPerks, Use::Costume, Halloween},
    {2026, Look::FancyPants,       Rare,   2, NoPerks, Use::Costume, None},
};

// All three Ids are written out because none follows from another. Pumpkin to Elf keep a fixed
// distance, 45 with 1037 and 53 with 1045, but Electron pairs 54 with 1047, since 1046 is an
// ordinary shirt. The pants shift in the same way, from 2037 to 2039. The None row uses 0, which
// matches no piece.
constexpr CostumeRow CostumeRows[] = {
    {eCostume::None,     0,  0,    0},
    {eCostume::Pumpkin,  45, 1037, 2029},
    {eCostume::Vampire,  46, 1038, 2030},
    {eCostume::Thriller, 47, 1039, 2031},
    {eCostume::Robot,    48, 1040, 2032},
    {eCostume::Rayden,   49, 1041, 2033},
    {eCostume::Krampus,  50, 1042, 2034},
    {eCostume::Reindeer, 51, 1043, 2035},
    {eCostume::Santa,    52, 1044, 2036},
    {eCostume::Elf,      53, 1045, 2037},
    {eCostume::Electron, 54, 1047, 2039},
    {eCostume::Spirit,   55, 1048, 2040},
    {eCostume::Reaper,   56, 1049, 2041},
    {eCostume::Fancy,    35, 1033, 2026},
};

// The Ids have gaps, so a position in this table is not an Id: perk 10 stands at index 2. Each Id
// that a perk list uses has its row here, and a new perk needs a row before a list may name it.
constexpr PerkRow PerkRows[] = {
    {1,  eAttrib::ATK,         {0.1, 0.5}},
    {3,  eAttrib::CritChance,  {0.02, 0.1}},
    {10, eAttrib::DodgeChance, {0.06, 0.12}},
    {15, eAttrib::DodgeChance, {0.03, 0.06}},
    {18, eAttrib::DEF,         {0.12, 0.5}},
    {19, eAttrib::INT,         {0.08, 0.19}},
    {21, eAttrib::ATK,         {0.12, 0.24}},
    {23, eAttrib::DodgeChance, {0.02, 0.05}},
    {24, eAttrib::INT,         {0.08, 0.24}},
    {29, eAttrib::DEF,         {0.08, 0.34}},
    {30, eAttrib::CritChance,  {0.02, 0.04}},
    {31, eAttrib::ATK,         {0.1, 0.3}},
    {32, eAttrib::ATK,         {0.1, 0.4}},
    {33, eAttrib::DEF,         {0.12, 0.3}},
    {34, eAttrib::DEF,         {0.12, 0.4}},
    {35, eAttrib::INT,         {0.12, 0.4}},
};

// The first column decides the slot in Rarities, so the order of these rows doesn't matter.
constexpr RarityRow RarityRows[] = {
    {eRarity::Common, 1, "Gear_Frame_Common", "Gear_Frame_Common_Ad", "UpheavalPro_SDF_Common", "cardpack_front_0", eAudio::UICardFlipCommon},
    {eRarity::Rare,   2, "Gear_Frame_Rare",   "Gear_Frame_Rare_Ad",   "UpheavalPro_SDF_Rare",   "cardpack_front_1", eAudio::UICardFlipRare},
    {eRarity::Epic,   3, "Gear_Frame_Epic",   "Gear_Frame_Epic_Ad",   "UpheavalPro_SDF_Epic",   "cardpack_front_2", eAudio::UICardFlipEpic},
};
// clang-format on

void AddGears(List<Ref<GearDef>>& items, eGearType type, std::span<const GearRow> rows)
{
    // Items keep the order of the table. A search from the front therefore meets an ordinary piece
    // before the costume piece that repeats its Id.
    for (const GearRow& row : rows) {
        const Ref<GearDef> ref = New<GearDef>();
        GearDef& gear = *ref;
        gear.Id = row.Id;
        gear.Type = type;
        gear.Subtype = row.Subtype;
        // Disabled pieces are still added with all their data, so their Ids stay in the list and
        // are only marked.
        gear.IsDisabed = row.Kind == Use::Never;
        gear.IsCostume = row.Kind == Use::Costume;
        gear.PalleteIndex = row.PalleteIndex;
        gear.Rarity = row.Rarity;
        // Copies the perk Ids into the definition. An empty span gives an empty list. No perk is
        // looked up here, so gears and perks may be built in either order.
        gear.PossiblePerks.assign(row.PossiblePerks.begin(), row.PossiblePerks.end());
        gear.UnlockEvent = row.UnlockEvent;
        items.push_back(ref);
    }
}

}

void GameData::InitGearsData()
{
    // Starting from a new object means that a second call replaces the old lists and doesn't
    // append to them.
    Gears = New<GameGearData>();
    // Common gets only a base and the other two only a growth. The entries not named here keep
    // what GameGearData gives them.
    Gears->RarityOddsBase[eRarity::Common] = 1;
    Gears->RarityOddsGrowth[eRarity::Rare] = 0.007f;
    Gears->RarityOddsGrowth[eRarity::Epic] = 0.006f;
    for (const GearTypeRow& row : TypeRows) {
        const Ref<GearTypeDef> type = New<GearTypeDef>();
        type->Type = row.Type;
        type->Attrib = row.Attrib;
        // The numbers go over in table order, so index 0 is Common, 1 is Rare and 2 is Epic in all
        // four lists.
        type->ValueBase.assign(row.ValueBase.begin(), row.ValueBase.end());
        type->ValueGrowth.assign(row.ValueGrowth.begin(), row.ValueGrowth.end());
        type->CostBase.assign(row.CostBase.begin(), row.CostBase.end());
        type->CostGrowth.assign(row.CostGrowth.begin(), row.CostGrowth.end());
        Gears->Types.push_back(type);
    }
    // The three tables end up in one list: 57 heads, then 50 shirts, then 42 pants. Shirt 1001 is
    // thus at index 57 and pants 2001 at index 107. An index is no Id, and adding a head moves all
    // shirts and pants.
    AddGears(Gears->Items, eGearType::Head, HeadRows);
    AddGears(Gears->Items, eGearType::Shirt, ShirtRows);
    AddGears(Gears->Items, eGearType::Pants, PantsRows);
    // Comes last, as it writes into the Gears object made above.
    InitCostumesData();
}

void GameData::InitCostumesData()
{
    // Appends to the present Gears, so running it again on the same object would list every
    // costume twice.
    for (const CostumeRow& row : CostumeRows) {
        const Ref<CostumeDef> costume = New<CostumeDef>();
        costume->Type = row.Type;
        // The Id is the enum value itself, so reordering eCostume changes the Ids of costumes.
        costume->Id = int(row.Type);
        costume->HeadId = row.HeadId;
        costume->ShirtId = row.ShirtId;
        costume->FootId = row.FootId;
        Gears->Costumes.push_back(costume);
    }
}

void GameData::InitPerksData()
{
    // A new object again, so a repeated call doesn't double the perks.
    Perks = New<GamePerkData>();
    for (const PerkRow& row : PerkRows) {
        const Ref<PerkDef> perk = New<PerkDef>();
        perk->Id = row.Id;
        perk->Attrib = row.Attrib;
        perk->ValueRange = row.ValueRange;
        Perks->Items.push_back(perk);
    }
}

void GameData::InitRarityData()
{
    // Gives every enum value an empty slot first. The loop below can then tell which ones no row
    // has filled.
    Rarities.assign(size_t(eRarity::Count), nullptr);
    for (const RarityRow& row : RarityRows) {
        const Ref<RarityDef> rarity = New<RarityDef>();
        rarity->MaxPerkCount = row.MaxPerkCount;
        rarity->FrameIconName1 = row.FrameIconName1;
        rarity->FrameIconName2 = row.FrameIconName2;
        rarity->MaterialName = row.MaterialName;
        rarity->CardIcon = row.CardIcon;
        rarity->CardFlipSound = row.CardFlipSound;
        // Placed by enum value and not appended. If two rows had the same Type, the later one
        // would win.
        Rarities[size_t(row.Type)] = rarity;
    }
    // A second pass over the slots, not the rows, because only this way does a rarity without a
    // row show up.
    for (int i = 0; i < Rarities.Count(); ++i) {
        if (!Rarities[i]) {
            GameCode::fatal("Rarity not set: " + EnumName(eRarity(i)));
            // Skips the empty slot, which the lines below would otherwise dereference if the call
            // above returns.
            continue;
        }
        // Type comes from the slot, so it always agrees with the index by which the rarity is
        // found.
        Rarities[i]->Type = eRarity(i);
        // Counted from 1, unlike the index: slot 0 gets Id 1. Code that holds an Id must subtract
        // 1 to reach the slot.
        Rarities[i]->Id = i + 1;
    }
}
