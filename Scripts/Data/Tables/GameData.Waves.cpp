/*
 * Two constant tables, one of enemy waves and one of rewards for waves cleared, are turned into
 * the definition objects that GameData keeps. InitBattleData and InitWRData each create a fresh
 * container first and then append one object per row, so the order of the rows becomes the order
 * of the list. The tables are only read, and neither function needs the other to have run.
 */
#include "Data/GameData.h"

#include "Data/Defs/WaveDef.h"
#include "Data/Defs/WaveRewardDef.h"

namespace {

using Type = eWaveType;

constexpr eWaveFlags None = eWaveFlags::None;
constexpr eWaveFlags Pickups = eWaveFlags::SpawnsNewPickups;

// The rows below are filled by position, so moving or inserting a field here shifts the values of
// every row.
struct WaveRow {
    int Id;
    eWaveType Type;
    // The Mastery row holds -1, so this has to stay a signed number.
    int SpawnCount;
    int SpawnAtOnce;
    float SpawnRate;
    // In every row the first number of this pair, and of the next one, is no greater than the
    // second. {255, 255} leaves a single value.
    Vec2 WaveRestDistance;
    Vec2 GroupRestDistance;
    eWaveFlags Flags;
    // Row 1 has {0.5, 1} and {0.5, 0}: one half comes from the left, the other never does. Nothing
    // here makes the shares add up to 1; in row 17 they make 1.06.
    std::vector<Vec2> SpawnGroups; // share, chance to come from the left
};

struct RewardRow {
    int Id;
    int ReqWavesCleared;
    eReward RewardType;
    // Usually an amount, such as 25 with eReward::Gems. With eReward::Level it is the number of an
    // eLevel value, which a float holds exactly as long as it is small.
    float RewardValue;
};

// clang-format off
const std::vector<WaveRow>& WaveRows()
{
    // Built on the first call and kept from then on, because the vectors in the rows need memory
    // at run time and cannot be constexpr like RewardRows. The position in the table is not the
    // Id: the row with Id 1 comes fourth, at index 3.
    static const std::vector<WaveRow> rows = {
        {1001, Type::Miniboss, 22,  10, 0.15, {60, 120},  {32, 48},     Pickups, {}},
        {1002, Type::Boss,     26,  10, 0.1,  {75, 120},  {32, 48},     Pickups, {{0.5, 0.5}, {0.5, 0.5}}},
        {1000, Type::Mastery,  -1,  32, 0.1,  {255, 255}, {32, 48},     None,    {{1, 0}}},
        {1,    Type::Normal,   8,   8,  0.1,  {75, 125},  {32, 48},     None,    {{0.5, 1}, {0.5, 0}}},
        {2,    Type::Normal,   4,   8,  0,    {75, 125},  {32, 48},     None,    {}},
        {3,    Type::Normal,   23,  8,  0.5,  {75, 125},  {32, 48},     None,    {{0.4, 0.5}, {0.3, 1}, {0.3, 0.62}}},
        {4,    Type::Normal,   25,  8,  0.55, {180, 220}, {32, 48},     None,    {{0.3, 0.7}, {0.7, 0.6}}},
        {5,    Type::Normal,   16,  10, 0.25, {25, 30},   {5, 15},      None,    {{1, 0}}},
        {6,    Type::Normal,   10,  5,  0.3,  {150, 200}, {50, 85},     None,    {{0.35, 0}, {0.45, 0}}},
        {7,    Type::Normal,   5,   5,  0.1,  {150, 200}, {32, 48},     None,    {}},
        {8,    Type::Normal,   23,  8,  0.35, {200, 220}, {32, 48},     None,    {{0.3, 0.35}, {0.175, 0.25}, {0.7, 0.75}}},
        {9,    Type::Subway,   666, 24, 0.55, {0, 0},     {0.25, 0.5},  None,    {{1, 0.45}}},
        {10,   Type::Boss,     15,  5,  0.1,  {250, 300}, {32, 48},     None,    {}},
        {11,   Type::Frenzy,   56,  16, 0.4,  {0, 0},     {0.25, 0.5},  Pickups, {{1, 0.5}}},
        {12,   Type::Normal,   21,  6,  0.5,  {150, 250}, {0.25, 0.35}, None,    {{0.45, 0.35}, {0.2, 1}, {0.35, 0.75}}},
        {13,   Type::Normal,   24,  8,  0.7,  {75, 120},  {5, 15},      None,    {{0.35, 0.35}, {0.4, 0.85}, {0.25, 0.25}}},
        {14,   Type::Normal,   26,  9,  0.7,  {135, 180}, {25, 55},     None,    {{0.35, 0.35}, {0.15, 0.85}, {0.25, 0.25}, {0.25, 0.65}}},
        {15,   Type::Normal,   30,  12, 0.7,  {55, 80},   {5, 15},      None,    {{0.2, 0}, {0.2, 0}, {0.2, 0.25}, {0.4, 0.65}}},
        {16,   Type::Normal,   28,  12, 0.7,  {150, 250}, {15, 65},     None,    {{0.26, 0}, {0.25, 0.45}, {0.27, 0.25}, {0.22, 0.35}}},
        {17,   Type::Normal,   35,  15, 0.7,  {150, 250}, {45, 65},     None,    {{0.33, 0}, {0.33, 0.45}, {0.4, 0.25}}},
    };
    return rows;
}

// The wave counts rise from row to row, and the Ids run from 1 without gaps, so keep both in step
// when adding a row.
constexpr RewardRow RewardRows[] = {
    {1,  10,  eReward::Scrolls, 1},
    {2,  20,  eReward::MP,      1},
    {3,  35,  eReward::Gems,    25},
    {4,  50,  eReward::Gems,    35},
    {5,  75,  eReward::Gems,    50},
    {6,  90,  eReward::Level,   float(eLevel::Arcade)},
    {7,  125, eReward::MP,      2},
    {8,  150, eReward::Level,   float(eLevel::Sewer)},
    {9,  200, eReward::Scrolls, 2},
    {10, 240, eReward::Level,   float(eLevel::Outpost)},
    {11, 300, eReward::MP,      2.4},
    {12, 350, eReward::Scrolls, 2},
    {13, 400, eReward::MP,      2.8},
    {14, 450, eReward::Gems,    150},
    {15, 500, eReward::Scrolls, 2},
    {16, 550, eReward::MP,      3.5},
    {17, 600, eReward::Gems,    150},
};
// clang-format on

}

void GameData::InitBattleData()
{
    // A new container means that a second call starts over instead of adding the same waves twice.
    Battle = New<GameBattleData>();
    for (const WaveRow& row : WaveRows()) {
        const Ref<WaveDef> ref = New<WaveDef>();
        WaveDef& wave = *ref;
        wave.Id = row.Id;
        wave.Type = row.Type;
        wave.SpawnCount = row.SpawnCount;
        wave.SpawnAtOnce = row.SpawnAtOnce;
        wave.SpawnRate = row.SpawnRate;
        wave.WaveRestDistance = row.WaveRestDistance;
        wave.GroupRestDistance = row.GroupRestDistance;
        // Copies the pairs, since the row is constant and stays in the static table. A row with {}
        // gives a wave without groups.
        wave.SpawnGroups.assign(row.SpawnGroups.begin(), row.SpawnGroups.end());
        wave.Flags = row.Flags;
        Battle->Waves.push_back(ref);
    }
}

void GameData::InitWRData()
{
    WRData = New<GameWRData>();
    for (const RewardRow& row : RewardRows)
        WRData->Items.push_back(New<WaveRewardDef>(row.Id, row.ReqWavesCleared, row.RewardType, row.RewardValue));
}
