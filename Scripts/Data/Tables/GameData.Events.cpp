/*
 * Builds the list of special events and gives the Halloween and Christmas events their quest
 * chains. Event rows are turned into definition objects first, in table order; the quest rows are
 * then expanded and appended to the event they belong to. The second step finds an event by using
 * its enum value as a list index, so the order of the event rows and the order of the enum have to
 * agree. Quest rows hold just what varies, while reward type, condition, difficulty and
 * description are filled in during the expansion.
 */
#include "Data/GameData.h"
#include "Data/eAbility.h"
#include "Data/eEnemy.h"

#include "Data/Defs/QuestDef.h"
#include "Data/Defs/SpecialEventDef.h"

namespace {

using Ability = eAbility;
using Enemy = eEnemy;
using Level = eLevel;

// Aliases for the five quest types used in the tables. DescTokenFor has an explicit case for four
// of them and serves Use through its default.
constexpr eQuest Kill = eQuest::KillEnemy;
constexpr eQuest Miniboss = eQuest::KillMiniboss;
constexpr eQuest Boss = eQuest::KillBoss;
constexpr eQuest Waves = eQuest::ClearWaves;
constexpr eQuest Use = eQuest::UseAbility;

// Marks a quest that accepts every target of its type. It shares a column with enum numbers, so no
// enemy or ability used as a target may have the value -1.
constexpr int Any = -1;
// Turns an enum value into the plain int of the target column. The auto parameter lets one helper
// take both eEnemy and eAbility, and constexpr lets it run inside the constant tables.
constexpr int Only(auto value)
{
    return int(value);
}

// Filled by position from the quest tables. Five of the six fields are plain ints, so reordering
// them would still compile and would shift values into the wrong quest fields.
struct EventQuestRow {
    int Id;
    eQuest Type;
    int TargetValue;
    // Its meaning depends on Type: an eEnemy number for Kill rows, an eAbility number for Use
    // rows, or Any. Miniboss, Boss and Waves rows always hold Any. The same number can therefore
    // mean an enemy in one row and an ability in another.
    int TargetSubValue;
    int Tokens;
    int NameTokenId;
};

// The vectors let events differ in length, for example five Halloween levels against four
// Christmas ones, but they also mean that the rows can't be constexpr like the quest rows.
struct EventRow {
    eSpecialEvent Type;
    std::vector<eLevel> Levels;
    std::vector<int> StartingGear;
    // The name fields point at string literals, which live as long as the program, so the row owns
    // no text and has nothing to free.
    const char* HudEventIcon;
    const char* HudBundleIcon;
    const char* EventPopupWelcomeName;
    const char* EventPopupName;
    const char* EventPopupSummaryName;
    const char* EventPopupBundleName;
};

// clang-format off
const std::vector<EventRow>& EventRows()
{
    // Built on the first call and then kept, so the returned reference stays valid for later
    // calls. Row position matters: InitSpecialEventData pushes events in this order and then
    // indexes them by enum value, so a new event has to be inserted at the position equal to its
    // eSpecialEvent number.
    static const std::vector<EventRow> rows = {
        {eSpecialEvent::None, {Level::Midtown, Level::Mall, Level::Park, Level::Hospital, Level::Arcade, Level::Sewer, Level::Outpost}, {},
            "", "", "", "", "", ""},
        {eSpecialEvent::Halloween, {Level::Halloween_5, Level::Halloween_3, Level::Halloween_4, Level::Halloween_1, Level::Halloween_2}, {22, 1025, 2017},
            "Icon_Tab_Event_Halloween", "Chest_Bundle_Halloween",
            "PopupEventWelcome_Halloween", "PopupEventWindow_Halloween", "PopupEventSummary_Halloween", "PopupEventBundle_Halloween"},
        {eSpecialEvent::Christmas, {Level::Christmas_1, Level::Christmas_2, Level::Christmas_3, Level::Christmas_4}, {23, 1046, 2038},
            "Icon_Tab_Event_Christmas", "Chest_Bundle_Christmas",
            "PopupEventWelcome_Holiday", "PopupEventWindow_Holiday", "PopupEventSummary_Holiday", "PopupEventBundle_Holiday"},
    };
    return rows;
}

// Ids run from 1 to 90 without gaps, and rows are added to the event in this order. Name tokens
// are shared between quests here (47 serves quests 8 and 26, among others), so a name token
// doesn't identify a quest and can't be worked out from the Id.
constexpr EventQuestRow HalloweenQuests[] = {
    {1,  Use,      30,  Only(Ability::Shurikens),       350, 40},
    {2,  Waves,    20,  Any,                            350, 41},
    {3,  Miniboss, 2,   Any,                            350, 42},
    {4,  Use,      15,  Only(Ability::TornadoKick),     350, 43},
    {5,  Kill,     300, Any,                            350, 44},
    {6,  Kill,     1,   Only(Enemy::Horseman),          600, 45},
    {7,  Use,      10,  Only(Ability::Fireball),        350, 46},
    {8,  Kill,     200, Any,                            350, 47},
    {9,  Waves,    20,  Any,                            350, 48},
    {10, Use,      2,   Only(Ability::PathOfTheSnake),  350, 49},
    {11, Waves,    20,  Any,                            350, 50},
    {12, Miniboss, 3,   Any,                            600, 51},
    {13, Use,      30,  Only(Ability::PoisonBomb),      350, 52},
    {14, Miniboss, 2,   Any,                            350, 53},
    {15, Boss,     1,   Any,                            350, 54},
    {16, Use,      30,  Only(Ability::PowerSlide),      350, 55},
    {17, Use,      10,  Only(Ability::Fireball),        350, 56},
    {18, Kill,     350, Any,                            600, 57},
    {19, Use,      2,   Only(Ability::PathOfTheTiger),  350, 58},
    {20, Waves,    20,  Any,                            350, 59},
    {21, Miniboss, 2,   Any,                            350, 60},
    {22, Use,      30,  Only(Ability::PowerSlide),      350, 62},
    {23, Use,      15,  Only(Ability::ShadowKick),      350, 62},
    {24, Kill,     200, Any,                            350, 63},
    {25, Use,      15,  Only(Ability::EarthShatter),    350, 64},
    {26, Kill,     400, Any,                            600, 47},
    {27, Waves,    20,  Any,                            350, 45},
    {28, Use,      30,  Only(Ability::PoisonBomb),      350, 46},
    {29, Use,      15,  Only(Ability::EarthShatter),    350, 43},
    {30, Kill,     1,   Only(Enemy::Horseman),          600, 54},
    {31, Waves,    20,  Any,                            350, 50},
    {32, Use,      10,  Only(Ability::Iceball),         350, 36},
    {33, Use,      2,   Only(Ability::PathOfTheTiger),  350, 52},
    {34, Use,      15,  Only(Ability::ShadowKick),      350, 58},
    {35, Use,      10,  Only(Ability::Fireball),        350, 56},
    {36, Use,      2,   Only(Ability::PathOfTheDragon), 600, 35},
    {37, Use,      30,  Only(Ability::Shurikens),       350, 40},
    {38, Waves,    20,  Any,                            350, 50},
    {39, Miniboss, 2,   Any,                            350, 47},
    {40, Use,      15,  Only(Ability::TornadoKick),     350, 60},
    {41, Kill,     400, Any,                            600, 42},
    {42, Kill,     1,   Only(Enemy::Horseman),          600, 51},
    {43, Use,      10,  Only(Ability::Fireball),        350, 56},
    {44, Kill,     200, Any,                            350, 38},
    {45, Waves,    20,  Any,                            350, 48},
    {46, Use,      2,   Only(Ability::PathOfTheSnake),  350, 58},
    {47, Waves,    20,  Any,                            350, 41},
    {48, Miniboss, 2,   Any,                            600, 57},
    {49, Use,      30,  Only(Ability::PoisonBomb),      350, 36},
    {50, Miniboss, 2,   Any,                            350, 47},
    {51, Boss,     1,   Any,                            350, 52},
    {52, Use,      30,  Only(Ability::PowerSlide),      350, 60},
    {53, Use,      10,  Only(Ability::Lightning),       56,  12},
    {54, Kill,     200, Any,                            350, 59},
    {55, Use,      2,   Only(Ability::PathOfTheTiger),  350, 42},
    {56, Waves,    20,  Any,                            350, 53},
    {57, Miniboss, 2,   Any,                            350, 45},
    {58, Use,      30,  Only(Ability::EarthShatter),    350, 64},
    {59, Kill,     200, Any,                            350, 47},
    {60, Waves,    35,  Any,                            350, 45},
    {61, Use,      30,  Only(Ability::PoisonBomb),      350, 46},
    {62, Use,      15,  Only(Ability::EarthShatter),    350, 43},
    {63, Kill,     1,   Only(Enemy::Horseman),          600, 54},
    {64, Waves,    20,  Any,                            350, 50},
    {65, Use,      10,  Only(Ability::Iceball),         350, 36},
    {66, Use,      2,   Only(Ability::PathOfTheTiger),  350, 52},
    {67, Use,      25,  Only(Ability::ShadowKick),      350, 58},
    {68, Use,      10,  Only(Ability::Fireball),        350, 56},
    {69, Use,      2,   Only(Ability::PathOfTheDragon), 600, 35},
    {70, Use,      30,  Only(Ability::Shurikens),       350, 40},
    {71, Waves,    20,  Any,                            350, 50},
    {72, Miniboss, 2,   Any,                            350, 47},
    {73, Use,      15,  Only(Ability::TornadoKick),     350, 60},
    {74, Kill,     200, Any,                            350, 42},
    {75, Kill,     1,   Only(Enemy::Horseman),          600, 51},
    {76, Use,      10,  Only(Ability::Lightning),       350, 56},
    {77, Kill,     200, Any,                            350, 38},
    {78, Waves,    20,  Any,                            350, 48},
    {79, Use,      2,   Only(Ability::PathOfTheSnake),  350, 58},
    {80, Waves,    20,  Any,                            350, 41},
    {81, Miniboss, 2,   Any,                            350, 57},
    {82, Use,      30,  Only(Ability::PoisonBomb),      350, 36},
    {83, Miniboss, 2,   Any,                            350, 47},
    {84, Boss,     2,   Any,                            600, 52},
    {85, Use,      30,  Only(Ability::PowerSlide),      350, 60},
    {86, Use,      10,  Only(Ability::Iceball),         350, 12},
    {87, Kill,     400, Any,                            600, 59},
    {88, Use,      3,   Only(Ability::PathOfTheTiger),  600, 42},
    {89, Waves,    40,  Any,                            600, 53},
    {90, Miniboss, 4,   Any,                            600, 45},
};

// Ids start at 1 again, so an Id is unique only within its event; quest 6 exists in both tables.
// In this table the name token is always Id + 64, from 1 giving 65 up to 99 giving 163, so
// inserting a row in the middle means renumbering both columns to keep that pattern.
constexpr EventQuestRow ChristmasQuests[] = {
    {1,  Use,      30,  Only(Ability::Shurikens),       350, 65},
    {2,  Waves,    20,  Any,                            350, 66},
    {3,  Miniboss, 2,   Any,                            350, 67},
    {4,  Use,      25,  Only(Ability::PresentBomb),     350, 68},
    {5,  Kill,     300, Any,                            350, 69},
    {6,  Kill,     1,   Only(Enemy::Krampus),           600, 70},
    {7,  Use,      25,  Only(Ability::PresentBomb),     350, 71},
    {8,  Kill,     300, Any,                            350, 72},
    {9,  Waves,    20,  Any,                            350, 73},
    {10, Use,      15,  Only(Ability::CandyCane),       350, 74},
    {11, Waves,    20,  Any,                            350, 75},
    {12, Miniboss, 2,   Any,                            600, 76},
    {13, Use,      15,  Only(Ability::CandyCane),       350, 77},
    {14, Miniboss, 2,   Any,                            350, 78},
    {15, Boss,     2,   Any,                            350, 79},
    {16, Use,      5,   Only(Ability::IceStrike),       350, 80},
    {17, Use,      15,  Only(Ability::CandyCane),       350, 81},
    {18, Kill,     300, Any,                            600, 82},
    {19, Use,      2,   Only(Ability::PathOfChristmas), 350, 83},
    {20, Waves,    20,  Any,                            350, 84},
    {21, Miniboss, 2,   Any,                            350, 85},
    {22, Use,      75,  Any,                            350, 86},
    {23, Waves,    35,  Any,                            350, 87},
    {24, Miniboss, 4,   Any,                            350, 88},
    {25, Use,      25,  Only(Ability::PresentBomb),     350, 89},
    {26, Kill,     400, Any,                            350, 90},
    {27, Kill,     1,   Only(Enemy::Krampus),           600, 91},
    {28, Use,      25,  Only(Ability::PresentBomb),     350, 92},
    {29, Kill,     400, Any,                            350, 93},
    {30, Waves,    35,  Any,                            350, 94},
    {31, Use,      15,  Only(Ability::CandyCane),       350, 95},
    {32, Waves,    35,  Any,                            350, 96},
    {33, Miniboss, 4,   Any,                            600, 97},
    {34, Use,      25,  Only(Ability::CandyCane),       350, 98},
    {35, Miniboss, 4,   Any,                            350, 99},
    {36, Boss,     2,   Any,                            350, 100},
    {37, Use,      10,  Only(Ability::IceStrike),       350, 101},
    {38, Use,      25,  Only(Ability::CandyCane),       350, 102},
    {39, Kill,     400, Any,                            600, 103},
    {40, Use,      3,   Only(Ability::PathOfChristmas), 350, 104},
    {41, Waves,    35,  Any,                            350, 105},
    {42, Miniboss, 4,   Any,                            350, 106},
    {43, Use,      75,  Any,                            350, 107},
    {44, Waves,    35,  Any,                            350, 108},
    {45, Miniboss, 4,   Any,                            350, 109},
    {46, Use,      25,  Only(Ability::PresentBomb),     350, 110},
    {47, Kill,     400, Any,                            350, 111},
    {48, Kill,     1,   Only(Enemy::Krampus),           600, 112},
    {49, Use,      25,  Only(Ability::PresentBomb),     350, 113},
    {50, Kill,     400, Any,                            350, 114},
    {51, Waves,    35,  Any,                            350, 115},
    {52, Use,      15,  Only(Ability::CandyCane),       350, 116},
    {53, Waves,    35,  Any,                            350, 117},
    {54, Miniboss, 4,   Any,                            600, 118},
    {55, Use,      75,  Only(Ability::CandyCane),       350, 119},
    {56, Miniboss, 4,   Any,                            350, 120},
    {57, Boss,     2,   Any,                            350, 121},
    {58, Use,      10,  Only(Ability::IceStrike),       350, 122},
    {59, Use,      15,  Only(Ability::CandyCane),       350, 123},
    {60, Kill,     400, Any,                            600, 124},
    {61, Use,      3,   Only(Ability::PathOfChristmas), 350, 125},
    {62, Waves,    35,  Any,                            350, 126},
    {63, Miniboss, 4,   Any,                            350, 127},
    {64, Use,      25,  Only(Ability::PresentBomb),     350, 128},
    {65, Waves,    35,  Any,                            350, 129},
    {66, Miniboss, 4,   Any,                            350, 130},
    {67, Use,      25,  Only(Ability::PresentBomb),     350, 131},
    {68, Kill,     400, Any,                            350, 132},
    {69, Kill,     1,   Only(Enemy::Krampus),           600, 133},
    {70, Use,      25,  Only(Ability::PresentBomb),     350, 134},
    {71, Kill,     400, Any,                            350, 135},
    {72, Waves,    35,  Any,                            350, 136},
    {73, Use,      15,  Only(Ability::CandyCane),       350, 137},
    {74, Waves,    35,  Any,                            350, 138},
    {75, Miniboss, 4,   Any,                            600, 139},
    {76, Use,      15,  Only(Ability::CandyCane),       350, 140},
    {77, Miniboss, 4,   Any,                            350, 141},
    {78, Boss,     2,   Any,                            350, 142},
    {79, Use,      10,  Only(Ability::IceStrike),       350, 143},
    {80, Use,      15,  Only(Ability::CandyCane),       350, 144},
    {81, Kill,     400, Any,                            600, 145},
    {82, Use,      3,   Only(Ability::PathOfChristmas), 350, 146},
    {83, Waves,    35,  Any,                            350, 147},
    {84, Miniboss, 4,   Any,                            350, 148},
    {85, Use,      100, Only(Ability::PresentBomb),     500, 149},
    {86, Waves,    40,  Any,                            400, 150},
    {87, Miniboss, 4,   Any,                            350, 151},
    {88, Use,      40,  Only(Ability::PresentBomb),     500, 152},
    {89, Kill,     450, Any,                            500, 153},
    {90, Kill,     1,   Only(Enemy::Krampus),           600, 154},
    {91, Use,      100, Only(Ability::PresentBomb),     500, 155},
    {92, Kill,     500, Any,                            500, 156},
    {93, Waves,    50,  Any,                            500, 157},
    {94, Use,      50,  Only(Ability::CandyCane),       500, 158},
    {95, Waves,    50,  Any,                            500, 159},
    {96, Miniboss, 4,   Any,                            600, 160},
    {97, Use,      50,  Only(Ability::CandyCane),       700, 161},
    {98, Miniboss, 8,   Any,                            700, 162},
    {99, Boss,     2,   Any,                            700, 163},
};
// clang-format on

int DescTokenFor(const EventQuestRow& row)
{
    // Picks the description from the quest type, so many quests share one text id while
    // NameTokenId comes from each row.
    switch (row.Type) {
    case eQuest::KillEnemy:
        // Kill quests need two descriptions, one for any enemy and one for a named enemy.
        // Halloween quest 5 (300 kills, Any) gets 1, while quest 6 (one Horseman) gets 3.
        return row.TargetSubValue == Any ? 1 : 3;
    case eQuest::KillMiniboss:
        return 4;
    case eQuest::KillBoss:
        return 6;
    case eQuest::ClearWaves:
        return 14;
    // Reached by Use rows, whether they name an ability or hold Any: Christmas quests 21 + 1 = 22
    // and 43, which accept any ability, get 17 just like those for CandyCane. A quest type newly
    // added to the tables would also land here unless it gets its own case.
    default:
        return 17;
    }
}

// Expands rows into quests and appends them to the event, leaving quests already there in place.
// The span takes both tables, 90 and 99 rows long, without a separate length argument. For
// example, Halloween row {6, Kill, 1, Horseman, 600, 45} becomes an Easy KillEnemy quest with
// target 1, a reward of 600 tokens, name token 45 and description token 3.
void AddQuests(SpecialEventDef& event, std::span<const EventQuestRow> rows)
{
    for (const EventQuestRow& row : rows) {
        const Ref<QuestDef> ref = New<QuestDef>(row.Id, eQuestDifficulty::Easy, row.Type);
        // The reference and ref share one object, so the fields set below are also seen through
        // the pointer stored in the event.
        QuestDef& quest = *ref;
        quest.TargetValue = row.TargetValue;
        quest.TargetSubValue = row.TargetSubValue;
        // Condition and ConditionValue work as a pair that ties the quest to its own event. The
        // value is read from event.Type, so the caller must have set Type before calling.
        quest.Condition = eQuestCondition::InEvent;
        quest.ConditionValue = int(event.Type);
        quest.RewardType = eReward::Tokens;
        quest.RewardValue = row.Tokens;
        quest.NameTokenId = row.NameTokenId;
        // Worked out from the row's type and target rather than stored in the table, so changing a
        // Kill row from Any to a named enemy switches its description as well.
        quest.DescTokenId = DescTokenFor(row);
        quest.Variant = 1;
        event.Quests.push_back(ref);
    }
}

}

// Rebuilds the whole list in two passes: every event object is created first, then quests are
// attached to the two seasonal ones. The None event receives levels but no quests.
void GameData::InitSpecialEventData()
{
    // Emptying the list keeps a repeated call from appending after the old events, which would
    // leave the index lookups below pointing at the previous objects and add their quests twice.
    SpecialEvents.clear();
    for (const EventRow& row : EventRows()) {
        const Ref<SpecialEventDef> ref = New<SpecialEventDef>();
        SpecialEventDef& event = *ref;
        // Type and Id hold the same number. Type also feeds the quest conditions set later by
        // AddQuests.
        event.Type = row.Type;
        event.Id = int(row.Type);
        // Copies the elements out of the shared static rows, so changing an event's levels or gear
        // later leaves the table untouched. Assigning by iterators doesn't require the two
        // containers to be the same type.
        event.Levels.assign(row.Levels.begin(), row.Levels.end());
        event.StartingGear.assign(row.StartingGear.begin(), row.StartingGear.end());
        event.HudEventIcon = row.HudEventIcon;
        event.HudBundleIcon = row.HudBundleIcon;
        event.EventPopupWelcomeName = row.EventPopupWelcomeName;
        event.EventPopupName = row.EventPopupName;
        event.EventPopupSummaryName = row.EventPopupSummaryName;
        event.EventPopupBundleName = row.EventPopupBundleName;
        // The position an event gets here is the index used after the loop, so skipping a row or
        // pushing in another order would attach quests to the wrong event.
        SpecialEvents.push_back(ref);
    }
    // Runs once the loop has filled the list, because both lookups index it directly. Each event
    // was newly created above, so its quest list receives just the rows passed here.
    AddQuests(*SpecialEvents[size_t(eSpecialEvent::Halloween)], HalloweenQuests);
    AddQuests(*SpecialEvents[size_t(eSpecialEvent::Christmas)], ChristmasQuests);
}
