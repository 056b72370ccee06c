/*
 * Defines the quests as one constant table and turns it into QuestDef objects. Small helper
 * functions let a row name its prize and its specific target in readable form, while storing both
 * as plain integers. InitQuestsData walks the table once and files each quest in two places, the
 * full list and a list for its difficulty, which share the same objects. A change made to a quest
 * through one list is therefore seen through the other.
 */
#include "Data/GameData.h"
#include "Data/eAbility.h"
#include "Data/ePickup.h"

#include "Data/Defs/QuestDef.h"

namespace {

using Ability = eAbility;
using Pickup = ePickup;
using Quest = eQuest;

constexpr eQuestDifficulty Easy = eQuestDifficulty::Easy;
constexpr eQuestDifficulty Medium = eQuestDifficulty::Medium;
constexpr eQuestDifficulty Hard = eQuestDifficulty::Hard;

// A prize before it is split into the RewardType and RewardValue of a QuestDef. Value has no
// meaning without Type, so the two must be changed together; the helpers below keep them matched.
struct Reward {
    eReward Type;
    int Value;
};

// The number is passed on unscaled: Gold(3) becomes {eReward::Gold, 3}.
constexpr Reward Gold(int upgrades)
{
    return {eReward::Gold, upgrades};
}
constexpr Reward MP(int upgrades)
{
    return {eReward::MP, upgrades};
}
constexpr Reward Gems(int count)
{
    return {eReward::Gems, count};
}
// The value says which scroll is given, not how many, so a quest row cannot express a scroll
// count. The store table differs here, as its scroll rewards keep the count in Value and the
// scroll type in a separate field.
constexpr Reward Scroll(eScroll type)
{
    return {eReward::Scrolls, int(type)};
}
// Value is the rarity of the gear, not a number of pieces.
constexpr Reward Gear(eRarity rarity)
{
    return {eReward::Gears, int(rarity)};
}

// Fills TargetSubValue where a quest accepts every target of its type, such as KillEnemy. An enum
// value used with Only must never be -1, or the two cases could not be told apart.
constexpr int Any = -1;
// Taking auto lets one helper serve both eAbility and ePickup. The enum type is lost in the cast,
// so the compiler does not notice a pickup placed in a UseAbility row; the row's Type has to agree
// with the enum used.
constexpr int Only(auto value)
{
    return int(value);
}

// One quest as written in the table. Rows are filled by position, and several neighbouring fields
// are plain ints, so swapping two numbers still compiles and silently changes the quest.
struct QuestRow {
    // Ids run from 1 to 79 without a gap or repeat. The name fallback in InitQuestsData uses this
    // number too.
    int Id;
    eQuest Type;
    // What the number means follows from Type: an ability for UseAbility, a pickup for UsePickup,
    // and the streak length for ReachHitStreak, where rows give it directly without Only.
    int TargetSubValue;
    eQuestDifficulty Difficulty;
    // For most types this is the amount to reach. ReachHitStreak rows hold 1 here and keep the
    // length in TargetSubValue, so quest 71 is a streak of 30 reached once. Achievements of the
    // same name put the length in TargetValue instead.
    int TargetValue;
    Reward Prize;
    // Rows of one family share this number and differ in Variant: quests 4, 5 and 6 all have 4,
    // with variants 1, 2 and 3. No two rows have both numbers in common.
    int NameTokenId;
    // Follows the quest type throughout the table: each UseAbility row has 17 and each ClearWaves
    // row has 14, for example. A new row of an existing type should take the number its siblings
    // use.
    int DescTokenId;
    int Variant;
    // The default lets a row leave out the last value. The UsePickup rows, 37 to 51, are the ones
    // that set it to true.
    bool IsDisabled = false;
};

// clang-format off
constexpr QuestRow QuestRows[] = {
    {1,  Quest::KillBoss,       Any,                            Easy,   1,   Gold(1),                 1,  6,  0},
    {2,  Quest::UseAbility,     Only(Ability::Shurikens),       Medium, 50,  Gems(3),                 2,  17, 0},
    {3,  Quest::ClearWaves,     Any,                            Hard,   15,  Gems(5),                 3,  14, 0},
    {4,  Quest::UseAbility,     Only(Ability::Shurikens),       Easy,   25,  Gold(1),                 4,  17, 1},
    {5,  Quest::UseAbility,     Only(Ability::Shurikens),       Medium, 75,  Gems(5),                 4,  17, 2},
    {6,  Quest::UseAbility,     Only(Ability::Shurikens),       Hard,   200, Scroll(eScroll::Fury),   4,  17, 3},
    {7,  Quest::UseAbility,     Only(Ability::PoisonBomb),      Easy,   25,  Gold(1),                 5,  17, 1},
    {8,  Quest::UseAbility,     Only(Ability::PoisonBomb),      Medium, 75,  Gems(5),                 5,  17, 2},
    {9,  Quest::UseAbility,     Only(Ability::PoisonBomb),      Hard,   200, Scroll(eScroll::Fury),   5,  17, 3},
    {10, Quest::UseAbility,     Only(Ability::PowerSlide),      Easy,   25,  Gold(1),                 6,  17, 1},
    {11, Quest::UseAbility,     Only(Ability::PowerSlide),      Medium, 75,  Gems(5),                 6,  17, 2},
    {12, Quest::UseAbility,     Only(Ability::PowerSlide),      Hard,   200, Scroll(eScroll::Fury),   6,  17, 3},
    {13, Quest::UseAbility,     Only(Ability::ShadowKick),      Easy,   10,  Gold(1),                 7,  17, 1},
    {14, Quest::UseAbility,     Only(Ability::ShadowKick),      Medium, 30,  Gems(5),                 7,  17, 2},
    {15, Quest::UseAbility,     Only(Ability::ShadowKick),      Hard,   80,  Scroll(eScroll::Fury),   7,  17, 3},
    {16, Quest::UseAbility,     Only(Ability::EarthShatter),    Easy,   10,  Gold(1),                 8,  17, 1},
    {17, Quest::UseAbility,     Only(Ability::EarthShatter),    Medium, 30,  Gems(5),                 8,  17, 2},
    {18, Quest::UseAbility,     Only(Ability::EarthShatter),    Hard,   80,  Scroll(eScroll::Fury),   8,  17, 3},
    {19, Quest::UseAbility,     Only(Ability::TornadoKick),     Easy,   10,  Gold(1),                 9,  17, 1},
    {20, Quest::UseAbility,     Only(Ability::TornadoKick),     Medium, 30,  Gems(5),                 9,  17, 2},
    {21, Quest::UseAbility,     Only(Ability::TornadoKick),     Hard,   80,  Scroll(eScroll::Fury),   9,  17, 3},
    {22, Quest::UseAbility,     Only(Ability::Lightning),       Easy,   5,   Gold(1),                 10, 17, 1},
    {23, Quest::UseAbility,     Only(Ability::Lightning),       Medium, 10,  Gems(5),                 10, 17, 2},
    {24, Quest::UseAbility,     Only(Ability::Lightning),       Hard,   25,  Scroll(eScroll::Fury),   10, 17, 3},
    {25, Quest::UseAbility,     Only(Ability::Iceball),         Easy,   5,   Gold(1),                 11, 17, 1},
    {26, Quest::UseAbility,     Only(Ability::Iceball),         Medium, 10,  Gems(5),                 11, 17, 2},
    {27, Quest::UseAbility,     Only(Ability::Iceball),         Hard,   25,  Scroll(eScroll::Fury),   11, 17, 3},
    {28, Quest::UseAbility,     Only(Ability::Fireball),        Easy,   3,   Gold(3),                 12, 17, 1},
    {29, Quest::UseAbility,     Only(Ability::Fireball),        Medium, 10,  Gems(5),                 12, 17, 2},
    {30, Quest::UseAbility,     Only(Ability::Fireball),        Hard,   25,  Scroll(eScroll::Fury),   12, 17, 3},
    {31, Quest::UseAbility,     Only(Ability::PathOfTheTiger),  Medium, 2,   Gear(eRarity::Rare),     13, 17, 1},
    {32, Quest::UseAbility,     Only(Ability::PathOfTheTiger),  Hard,   5,   Gems(10),                13, 17, 2},
    {33, Quest::UseAbility,     Only(Ability::PathOfTheSnake),  Medium, 2,   Gear(eRarity::Rare),     14, 17, 0},
    {34, Quest::UseAbility,     Only(Ability::PathOfTheSnake),  Hard,   5,   Gems(10),                14, 17, 1},
    {35, Quest::UseAbility,     Only(Ability::PathOfTheDragon), Medium, 2,   Gear(eRarity::Rare),     15, 17, 1},
    {36, Quest::UseAbility,     Only(Ability::PathOfTheDragon), Hard,   5,   Gems(10),                15, 17, 2},
    {37, Quest::UsePickup,      Only(Pickup::BoomBox),          Easy,   5,   Gear(eRarity::Common),   16, 12, 1, true},
    {38, Quest::UsePickup,      Only(Pickup::BoomBox),          Medium, 10,  Gold(3),                 16, 12, 2, true},
    {39, Quest::UsePickup,      Only(Pickup::BoomBox),          Hard,   15,  Gems(10),                16, 12, 3, true},
    {40, Quest::UsePickup,      Only(Pickup::Pepper),           Easy,   5,   Gear(eRarity::Common),   17, 12, 1, true},
    {41, Quest::UsePickup,      Only(Pickup::Pepper),           Medium, 10,  Gold(3),                 17, 12, 2, true},
    {42, Quest::UsePickup,      Only(Pickup::Pepper),           Hard,   15,  Gems(10),                17, 12, 3, true},
    {43, Quest::UsePickup,      Only(Pickup::Pizza),            Easy,   15,  Gear(eRarity::Common),   18, 12, 1, true},
    {44, Quest::UsePickup,      Only(Pickup::Pizza),            Medium, 30,  Gold(3),                 18, 12, 2, true},
    {45, Quest::UsePickup,      Only(Pickup::Pizza),            Hard,   75,  Gems(10),                18, 12, 3, true},
    {46, Quest::UsePickup,      Only(Pickup::Nuckles),          Easy,   5,   Gear(eRarity::Common),   19, 12, 1, true},
    {47, Quest::UsePickup,      Only(Pickup::Nuckles),          Medium, 10,  MP(1),                   19, 12, 2, true},
    {48, Quest::UsePickup,      Only(Pickup::Nuckles),          Hard,   15,  Gems(10),                19, 12, 3, true},
    {49, Quest::UsePickup,      Only(Pickup::BaseballBat),      Easy,   5,   Gear(eRarity::Common),   20, 12, 1, true},
    {50, Quest::UsePickup,      Only(Pickup::BaseballBat),      Medium, 10,  MP(1),                   20, 12, 2, true},
    {51, Quest::UsePickup,      Only(Pickup::BaseballBat),      Hard,   15,  Gems(10),                20, 12, 3, true},
    {52, Quest::KillEnemy,      Any,                            Easy,   125, Gear(eRarity::Common),   21, 1,  1},
    {53, Quest::KillEnemy,      Any,                            Easy,   150, Gold(1),                 21, 1,  2},
    {54, Quest::KillEnemy,      Any,                            Medium, 400, Gear(eRarity::Rare),     21, 1,  3},
    {55, Quest::KillEnemy,      Any,                            Medium, 500, Gear(eRarity::Rare),     21, 1,  4},
    {56, Quest::KillEnemy,      Any,                            Hard,   800, Gems(10),                21, 1,  5},
    {57, Quest::KillBoss,       Any,                            Medium, 2,   Gems(10),                22, 6,  1},
    {58, Quest::KillBoss,       Any,                            Hard,   5,   Gems(10),                22, 6,  2},
    {59, Quest::KillMiniboss,   Any,                            Easy,   2,   Gold(1),                 23, 4,  1},
    {60, Quest::KillMiniboss,   Any,                            Medium, 5,   MP(1),                   23, 4,  2},
    {61, Quest::KillMiniboss,   Any,                            Hard,   10,  Scroll(eScroll::Gold),   23, 4,  3},
    {62, Quest::ClearWaves,     Any,                            Easy,   15,  Gold(1),                 24, 14, 1},
    {63, Quest::ClearWaves,     Any,                            Easy,   30,  Gear(eRarity::Common),   24, 14, 2},
    {64, Quest::ClearWaves,     Any,                            Medium, 45,  Scroll(eScroll::Fury),   24, 14, 3},
    {65, Quest::ClearWaves,     Any,                            Medium, 60,  Scroll(eScroll::Fury),   24, 14, 4},
    {66, Quest::ClearWaves,     Any,                            Hard,   75,  MP(1),                   24, 14, 5},
    {67, Quest::ClearWaves,     Any,                            Hard,   100, Gems(10),                24, 14, 6},
    {68, Quest::Master,         Any,                            Easy,   5,   Gear(eRarity::Common),   25, 24, 0},
    {69, Quest::Master,         Any,                            Medium, 10,  Scroll(eScroll::Revive), 26, 24, 0},
    {70, Quest::Master,         Any,                            Hard,   15,  Gear(eRarity::Rare),     27, 24, 0},
    {71, Quest::ReachHitStreak, 30,                             Easy,   1,   Gold(1),                 28, 26, 0},
    {72, Quest::ReachHitStreak, 32,                             Easy,   1,   Gold(1),                 29, 26, 0},
    {73, Quest::ReachHitStreak, 35,                             Easy,   1,   Gold(2),                 30, 26, 0},
    {74, Quest::ReachHitStreak, 40,                             Easy,   1,   Gold(3),                 31, 26, 0},
    {75, Quest::ReachHitStreak, 42,                             Easy,   1,   Gear(eRarity::Common),   32, 26, 0},
    {76, Quest::ReachHitStreak, 66,                             Hard,   1,   Gear(eRarity::Epic),     33, 26, 0},
    {77, Quest::UseScroll,      Any,                            Easy,   2,   Gear(eRarity::Common),   34, 9,  1},
    {78, Quest::UseScroll,      Any,                            Medium, 5,   Gold(5),                 34, 9,  2},
    {79, Quest::UseScroll,      Any,                            Hard,   10,  Gear(eRarity::Rare),     34, 9,  3},
};
// clang-format on

}

void GameData::InitQuestsData()
{
    // A new container on each call means that a repeated call starts again, rather than adding
    // every quest a second time to the list and the lookup.
    Quests = New<GameQuestData>();
    for (const QuestRow& row : QuestRows) {
        // The constructor takes difficulty before type, whereas QuestRow has the type first. The
        // remaining fields are assigned one by one below.
        const Ref<QuestDef> ref = New<QuestDef>(row.Id, row.Difficulty, row.Type);
        QuestDef& quest = *ref;
        quest.TargetValue = row.TargetValue;
        quest.TargetSubValue = row.TargetSubValue;
        // Splits the prize into two fields. For quest 6, Scroll(eScroll::Fury) gives the type
        // Scrolls and the value int(eScroll::Fury).
        quest.RewardType = row.Prize.Type;
        quest.RewardValue = row.Prize.Value;
        // A name token of 0 or less means that the quest's own Id is used: a row with Id 80 and
        // token 0 would get 80. Tokens from 1 up are kept, so quest 5 gets 4.
        quest.NameTokenId = row.NameTokenId < 1 ? row.Id : row.NameTokenId;
        quest.DescTokenId = row.DescTokenId;
        quest.Variant = row.Variant;
        // Disabled quests are not skipped: they still enter both lists, so code that picks quests
        // from either one has to test this flag itself.
        quest.IsDisabled = row.IsDisabled;
        Quests->Items.push_back(ref);
        // The key is read back from the quest, not from the row, so it depends on the constructor
        // having stored the difficulty. Quests keep their table order within each difficulty.
        Quests->LookupByDifficulty[quest.Difficulty].push_back(ref);
    }
}
