/*
 * Builds the list of level definitions, with one slot for each eLevel value. InitLevelsData makes
 * the list and sizes it, fills the None slot, and then has three groups built: ordinary, Halloween
 * and Christmas levels. For each group BuildLevels first makes the definitions from LevelRows,
 * where the position is the enum value, then adds enemies and waves from FightRows, which is
 * matched by Type, and last the chunk patterns of the group's main street. The groups write to
 * separate slots, but all need the sized list.
 */
#include "Data/GameData.h"

#include "Data/Defs/LevelDef.h"

namespace {

using Enemy = eEnemy;
using Event = eSpecialEvent;
using Level = eLevel;
using Sound = eAudio;

// Shared by Tutorial and Mastery, and part of Station below.
constexpr eLevelFlags Closed = eLevelFlags::NoPickupsAllowed | eLevelFlags::NoMapTransitionAllowed;
// Used by Subway alone. It includes both flags of Closed, so a flag added there reaches the Subway
// as well.
constexpr eLevelFlags Station = Closed | eLevelFlags::SpawnInOrder | eLevelFlags::IgnoreParalax;

// One row of LevelRows, filled by position. Neighbours of the same type, such as Music and Callout
// or BossType and MinibossType, can be swapped without any complaint from the compiler, so a new
// field must go into the same place in every row.
struct LevelRow {
    const char* PrefabName;
    eAudio Music;
    eAudio Callout;
    eLevelFlags Flags;
    // Grows along the ordinary levels from 0 for Midtown to 240 for Outpost, and starts again from
    // 0 in each event group.
    int ReqWavesCleared;
    const char* IconName;
    ePickup PickupFound;
    float FrenzyChance;
    // Goes together with FrenzyChance: rows have either chance 1 with wave 11, or 0 in both.
    int FrenzyWaveId;
    int WaveCount;
    eEnemy BossType;
    eEnemy MinibossType;
    // No row asks for more kinds than its fight row lists. Hospital has 3 here and five kinds to
    // draw from, Tutorial 2 and exactly two.
    int EnemyTypeCount;
    bool RandomWaves;
    // Only marks the level. The event levels are built at any time of the year.
    eSpecialEvent EventType;
};

struct EnemyShare {
    eEnemy Type;
    // Relative to the other enemies of the level and not a percentage: the weights add up to 90 in
    // Tutorial, 100 in Midtown and 140 in Mall.
    int Weight;
};

// From and to in shares of a visit, wave ids, and which of the level's enemies come (empty: the level chooses).
struct BandRow {
    // The bands of a level start at 0, end at 1 and leave no gap, each beginning where the one
    // before it ends. Midtown is cut at 0.45 and 0.85. When moving a cut, change both bands.
    float RangeMin;
    float RangeMax;
    // A single number in braces is a list with that one id, so {1000} for Mastery means wave 1000
    // and not a thousand entries.
    std::vector<int> WaveIds;
    // Positions in the EnemyTypes of the same row, counted from 0. In Mall {0, 2} stands for
    // Zombie and Skinny. Reordering the enemies of a level or removing one changes what these
    // numbers mean, so they have to be adjusted too.
    std::vector<int> EnemyIndices;
};

// The part of a level whose lists vary in length. It is kept apart from LevelRow because vectors
// like these can't be stored in a constexpr table.
struct FightRow {
    eLevel Type;
    std::vector<EnemyShare> EnemyTypes;
    std::vector<BandRow> ProgressData;
};

// clang-format off
constexpr LevelRow LevelRows[] = {
    // PrefabName, Music, Callout, Flags, ReqWavesCleared, IconName, PickupFound, FrenzyChance, FrenzyWaveId, WaveCount,
    // BossType, MinibossType, EnemyTypeCount, RandomWaves, EventType
    {"",                  Sound::None,     Sound::None,                  eLevelFlags::None, 0,   "",                           ePickup::None,        0, 0,  0,  Enemy::None,       Enemy::None,       0, true,  Event::None}, // None
    {"Level_Tutorial",    Sound::Music_4,  Sound::None,                  Closed,            0,   "",                           ePickup::None,        0, 0,  4,  Enemy::JohnyBoy,   Enemy::None,       2, false, Event::None}, // Tutorial
    {"Level_Mastery",     Sound::None,     Sound::None,                  Closed,            0,   "",                           ePickup::None,        0, 0,  1,  Enemy::None,       Enemy::None,       0, false, Event::None}, // Mastery
    {"Level_Midtown",     Sound::Music_1,  Sound::CalloutZtown,          eLevelFlags::None, 0,   "Map_ZTownIcon",              ePickup::BaseballBat, 1, 11, 15, Enemy::UncleBarry, Enemy::Abobo,      3, true,  Event::None}, // Midtown
    {"Level_Subway",      Sound::Music_6,  Sound::None,                  Station,           0,   "",                           ePickup::None,        0, 0,  1,  Enemy::None,       Enemy::None,       3, true,  Event::None}, // Subway
    {"Level_Mall",        Sound::Music_4,  Sound::CalloutShoppingMall,   eLevelFlags::None, 15,  "Map_MallIcon",               ePickup::None,        1, 11, 15, Enemy::EyeGut,     Enemy::PaulBlart,  3, true,  Event::None}, // Mall
    {"Level_Park",        Sound::Music_3,  Sound::CalloutPark,           eLevelFlags::None, 30,  "Map_ParkIcon",               ePickup::Nuckles,     1, 11, 15, Enemy::Sk8rBoi,    Enemy::JohnyBoy,   3, true,  Event::None}, // Park
    {"Level_Hospital",    Sound::Music_2,  Sound::CalloutHospital,       eLevelFlags::None, 45,  "Map_HospitalIcon",           ePickup::None,        1, 11, 15, Enemy::Toothy,     Enemy::GPZ,        3, true,  Event::None}, // Hospital
    {"Level_Arcade",      Sound::Music_3,  Sound::CalloutArcade,         eLevelFlags::None, 90,  "Map_ArcadeIcon",             ePickup::Pepper,      1, 11, 15, Enemy::ArcadeBoss, Enemy::ArcadeMini, 3, true,  Event::None}, // Arcade
    {"Level_Sewer",       Sound::Music_2,  Sound::CalloutSewer,          eLevelFlags::None, 150, "Map_SewerIcon",              ePickup::None,        1, 11, 15, Enemy::CyberGator, Enemy::Janitor,    3, true,  Event::None}, // Sewer
    {"Level_Outpost",     Sound::Music_9,  Sound::CalloutOutpost,        eLevelFlags::None, 240, "Map_MilitaryCheckpointIcon", ePickup::None,        1, 11, 15, Enemy::TANK,       Enemy::Hazmat,     3, true,  Event::None}, // Outpost
    {"Level_Halloween_1", Sound::Music_1,  Sound::CalloutEvilVoice,      eLevelFlags::None, 0,   "Map_ZTownIcon",              ePickup::None,        0, 0,  15, Enemy::UncleBarry, Enemy::Abobo,      3, true,  Event::Halloween}, // Halloween_1
    {"Level_Halloween_2", Sound::Music_4,  Sound::CalloutEvilVoice,      eLevelFlags::None, 15,  "Map_MallIcon",               ePickup::None,        0, 0,  15, Enemy::EyeGut,     Enemy::Janitor,    3, true,  Event::Halloween}, // Halloween_2
    {"Level_Halloween_3", Sound::Music_9,  Sound::CalloutEvilVoice,      eLevelFlags::None, 30,  "Map_ParkIcon",               ePickup::None,        0, 0,  15, Enemy::Sk8rBoi,    Enemy::ArcadeMini, 3, true,  Event::Halloween}, // Halloween_3
    {"Level_Halloween_4", Sound::Music_2,  Sound::CalloutEvilVoice,      eLevelFlags::None, 45,  "Map_HospitalIcon",           ePickup::None,        0, 0,  15, Enemy::Toothy,     Enemy::GPZ,        3, true,  Event::Halloween}, // Halloween_4
    {"Level_Halloween_5", Sound::Music_10, Sound::CalloutEvilVoice,      eLevelFlags::None, 0,   "",                           ePickup::None,        0, 0,  15, Enemy::Horseman,   Enemy::JohnyBoy,   3, true,  Event::Halloween}, // Halloween_5
    {"Level_Christmas_1", Sound::Music_11, Sound::CalloutSantasWorkshop, eLevelFlags::None, 0,   "Map_ZTownIcon",              ePickup::None,        0, 0,  15, Enemy::Krampus,    Enemy::Gingerdead, 3, true,  Event::Christmas}, // Christmas_1
    {"Level_Christmas_2", Sound::Music_4,  Sound::CalloutShoppingMall,   eLevelFlags::None, 15,  "Map_MallIcon",               ePickup::None,        0, 0,  15, Enemy::EyeGut,     Enemy::PaulBlart,  3, true,  Event::Christmas}, // Christmas_2
    {"Level_Christmas_3", Sound::Music_3,  Sound::CalloutPark,           eLevelFlags::None, 30,  "Map_ParkIcon",               ePickup::None,        0, 0,  15, Enemy::Sk8rBoi,    Enemy::JohnyBoy,   3, true,  Event::Christmas}, // Christmas_3
    {"Level_Christmas_4", Sound::Music_1,  Sound::CalloutZtown,          eLevelFlags::None, 30,  "Map_ParkIcon",               ePickup::None,        0, 0,  15, Enemy::Sk8rBoi,    Enemy::JohnyBoy,   3, true,  Event::Christmas}, // Christmas_4
};
// BuildLevels uses the enum value as the index into this table. The check catches a missing or
// extra row, but not two rows in the wrong order, so a new level must go to the same place in both
// the enum and the table.
static_assert(std::size(LevelRows) == size_t(eLevel::Count));
// clang-format on

// clang-format off
const std::vector<FightRow>& FightRows()
{
    // Built on the first call and then shared by all three groups. The order of the rows is free,
    // as each is matched by its Type. None is the one level without a row.
    static const std::vector<FightRow> rows = {
        // Type, EnemyTypes, ProgressData
        {Level::Tutorial, {{Enemy::Rat, 10}, {Enemy::Zombie, 80}},
            {{0, 1, {5, 6, 7, 10}, {}}}},
        {Level::Mastery, {},
            {{0, 1, {1000}, {}}}},
        {Level::Midtown, {{Enemy::Rat, 30}, {Enemy::Zombie, 40}, {Enemy::Skinny, 30}},
            {{0, 0.45, {3, 4, 8}, {0, 1}}, {0.45, 0.85, {4, 8}, {0, 1, 2}}, {0.85, 1, {4, 8}, {1, 2}}}},
        {Level::Subway, {{Enemy::Rat, 20}, {Enemy::Zombie, 50}, {Enemy::Skinny, 30}},
            {{0, 1, {9}, {}}}},
        {Level::Mall, {{Enemy::Zombie, 40}, {Enemy::Rat, 20}, {Enemy::Skinny, 40}, {Enemy::Bob, 40}},
            {{0, 0.35, {16}, {0, 2}}, {0.35, 0.55, {15, 3}, {0, 1}}, {0.55, 1, {4}, {0, 2, 3}}}},
        {Level::Park, {{Enemy::Snake, 20}, {Enemy::Zombie, 40}, {Enemy::Zombat, 20}, {Enemy::Skinny, 40}},
            {{0, 1, {4, 8, 14}, {}}}},
        {Level::Hospital, {{Enemy::Rat, 20}, {Enemy::Zombie, 40}, {Enemy::Zombat, 20}, {Enemy::Skinny, 40}, {Enemy::FemZomb, 40}},
            {{0, 1, {4, 8, 12, 15}, {}}}},
        {Level::Arcade, {{Enemy::Rat, 20}, {Enemy::Zombie, 40}, {Enemy::Snake, 20}, {Enemy::Bob, 40}, {Enemy::FemZomb, 40}},
            {{0, 1, {12, 13, 16}, {}}}},
        {Level::Sewer, {{Enemy::Rat, 20}, {Enemy::DemonEye, 20}, {Enemy::Skinny, 40}, {Enemy::Snake, 40}},
            {{0, 1, {3, 4, 8, 12}, {}}}},
        {Level::Outpost, {{Enemy::Bob, 20}, {Enemy::Zombie, 40}, {Enemy::DemonEye, 20}, {Enemy::Skinny, 40}, {Enemy::FemZomb, 40}},
            {{0, 1, {15, 16, 14, 17}, {}}}},
        {Level::Halloween_1, {{Enemy::Rat, 30}, {Enemy::DemonEye, 40}, {Enemy::Skinny, 30}, {Enemy::Zombat, 20}},
            {{0, 0.45, {3, 4, 8}, {0, 1, 3}}, {0.45, 0.85, {4, 8}, {0, 1, 2}}, {0.85, 1, {4, 8}, {1, 2, 3}}}},
        {Level::Halloween_2, {{Enemy::Zombie, 40}, {Enemy::Rat, 20}, {Enemy::Skinny, 40}, {Enemy::Bob, 40}, {Enemy::Zombat, 20}},
            {{0, 0.35, {16}, {0, 1}}, {0.35, 0.55, {15, 3}, {0, 2, 4}}, {0.55, 1, {4}, {0, 2, 3, 4}}}},
        {Level::Halloween_3, {{Enemy::Snake, 20}, {Enemy::Zombie, 40}, {Enemy::Zombat, 20}, {Enemy::Skinny, 40}},
            {{0, 0.5, {4, 8, 14}, {0, 1, 3}}, {0.5, 1, {4, 8}, {1, 2, 3}}}},
        {Level::Halloween_4, {{Enemy::Rat, 20}, {Enemy::Zombie, 40}, {Enemy::Zombat, 20}, {Enemy::Skinny, 40}, {Enemy::FemZomb, 40}, {Enemy::DemonEye, 10}},
            {{0, 0.35, {4, 8, 12, 15}, {0, 1, 4}}, {0.35, 0.75, {8, 12, 15}, {1, 2, 3}}, {0.75, 1, {12, 15}, {2, 3, 5}}}},
        {Level::Halloween_5, {{Enemy::Rat, 20}, {Enemy::Snake, 20}, {Enemy::DemonEye, 20}, {Enemy::Zombie, 40}, {Enemy::Zombat, 20}, {Enemy::Skinny, 40}, {Enemy::FemZomb, 40}},
            {{0, 0.35, {16}, {0, 1, 4, 5}}, {0.35, 0.55, {15, 3, 16}, {0, 2, 3}}, {0.55, 1, {4, 12}, {2, 3, 4, 6}}}},
        {Level::Christmas_1, {{Enemy::Rat, 30}, {Enemy::Zombie, 40}, {Enemy::Skinny, 30}},
            {{0, 0.45, {3, 4, 8}, {0, 1}}, {0.45, 0.85, {4, 8}, {0, 1, 2}}, {0.85, 1, {4, 8}, {1, 2}}}},
        {Level::Christmas_2, {{Enemy::Zombie, 40}, {Enemy::Rat, 20}, {Enemy::Skinny, 40}, {Enemy::Bob, 40}},
            {{0, 0.35, {16}, {0, 2}}, {0.35, 0.55, {15, 3}, {0, 1}}, {0.55, 1, {4}, {0, 2, 3}}}},
        {Level::Christmas_3, {{Enemy::Snake, 20}, {Enemy::Zombie, 40}, {Enemy::Zombat, 20}, {Enemy::Skinny, 40}},
            {{0, 0.5, {4, 8, 14}, {0, 1, 3}}, {0.5, 1, {4, 8}, {1, 2, 3}}}},
        {Level::Christmas_4, {{Enemy::Bob, 20}, {Enemy::Zombie, 40}, {Enemy::Zombat, 20}, {Enemy::Skinny, 40}},
            {{0, 0.5, {4, 8, 14}, {0, 1, 3}}, {0.5, 1, {4, 8}, {1, 2, 3}}}},
    };
    return rows;
}
// clang-format on

const std::vector<int> MainStreetPatterns[] = {{0, 1, 2, 3, 4, 5, 6, 7, 8}, {0, 2, 1, 6}, {5, 2, 3, 7}, {1, 0, 6, 4, 8}};

Ref<LevelDef> BuildLevel(const LevelRow& row)
{
    // Each call makes a new definition, whose enemies and bands are still to be added by
    // AddFights.
    const Ref<LevelDef> ref = New<LevelDef>();
    LevelDef& level = *ref;
    level.PrefabName = row.PrefabName;
    level.Music = row.Music;
    level.Callout = row.Callout;
    level.Flags = row.Flags;
    level.ReqWavesCleared = row.ReqWavesCleared;
    level.IconName = row.IconName;
    level.PickupFound = row.PickupFound;
    level.FrenzyChance = row.FrenzyChance;
    level.FrenzyWaveId = row.FrenzyWaveId;
    level.WaveCount = row.WaveCount;
    level.BossType = row.BossType;
    level.MinibossType = row.MinibossType;
    level.EnemyTypeCount = row.EnemyTypeCount;
    level.RandomWaves = row.RandomWaves;
    level.EventType = row.EventType;
    return ref;
}

// Appends to the lists, so it must run once for each new definition. A second run would double the
// enemies, and the indices in the bands would still point to the first set.
void AddFights(LevelDef& level, const FightRow& row)
{
    for (const EnemyShare& share : row.EnemyTypes)
        level.EnemyTypes.push_back({int(share.Type), share.Weight});
    for (const BandRow& band : row.ProgressData)
        level.ProgressData.push_back({band.RangeMin, band.RangeMax, {band.WaveIds.begin(), band.WaveIds.end()},
            {band.EnemyIndices.begin(), band.EnemyIndices.end()}});
}

// Builds the levels from first to last, both included. The chunks of the main street come in patterns.
void BuildLevels(List<Ref<LevelDef>>& items, eLevel first, eLevel last, eLevel mainStreet)
{
    // Writes by index, so the list must already have its full size. Since the slots get new
    // definitions, building a group again starts from fresh lists.
    for (size_t i = size_t(first); i <= size_t(last); ++i)
        items[i] = BuildLevel(LevelRows[i]);
    // Goes through the rows of all groups and keeps those in range. Without the range test the
    // first group would reach for Halloween_1 while its slot is still empty, and later groups
    // would add enemies to finished levels a second time.
    for (const FightRow& row : FightRows())
        if (first <= row.Type && row.Type <= last)
            AddFights(*items[size_t(row.Type)], row);
    // Only the main street gets patterns here, all four of them. It must lie between first and
    // last, or its slot might not be filled yet.
    for (const std::vector<int>& chunks : MainStreetPatterns)
        items[size_t(mainStreet)]->ChunkPatterns.push_back({{chunks.begin(), chunks.end()}});
}

}

void GameData::InitLevelsData()
{
    Levels = New<GameLevelData>();
    // Makes all slots at once, as the three groups store their levels by index and never append.
    Levels->Items.resize(size_t(eLevel::Count));
    // None lies outside the three ranges below, so its slot is filled here. It gets no enemies,
    // bands or patterns.
    Levels->Items[size_t(eLevel::None)] = BuildLevel(LevelRows[size_t(eLevel::None)]);
    InitNormalLevels();
    InitHalloweenLevels();
    InitChristmasLevels();
}

void GameData::InitNormalLevels()
{
    // Covers everything from Tutorial to Outpost, including Mastery and Subway. A level put
    // between these two in the enum joins the group by itself.
    BuildLevels(Levels->Items, Level::Tutorial, Level::Outpost, Level::Midtown);
}

void GameData::InitHalloweenLevels()
{
    // The first Halloween level is also the main street of its group, so it gets the same chunk
    // patterns as Midtown.
    BuildLevels(Levels->Items, Level::Halloween_1, Level::Halloween_5, Level::Halloween_1);
}

void GameData::InitChristmasLevels()
{
    // Christmas_4 is the last row of the table. A fifth level would need this upper end moved as
    // well as its rows in both tables.
    BuildLevels(Levels->Items, Level::Christmas_1, Level::Christmas_4, Level::Christmas_1);
}
