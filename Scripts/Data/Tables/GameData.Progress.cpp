/*
 * Builds the achievement, daily reward, secret, character and stat definitions that GameData holds
 * at run time. Achievements and daily rewards come from constant tables in the anonymous
 * namespace, with each row copied into a newly made definition object, while the other three are
 * set up directly in code. Every method here replaces or clears its own container before filling
 * it, and none reads what another one built, so the order in which they run among themselves does
 * not matter.
 */
#include "Data/GameData.h"

#include "Data/Defs/AchDef.h"
#include "Data/Defs/CharacterDef.h"
#include "Data/Defs/DailyRewardDef.h"
#include "Data/Defs/GameStatData.h"
#include "Data/Defs/SecretDef.h"

namespace {

constexpr int GemsForNoReward = 888; // for an achievement whose value is NoReward

using Sound = eAudio;

constexpr eReward Gems = eReward::Gems;
// Short name for the table rows. Inside GameData's methods the bare name Scrolls means the scroll
// container that InitScrollsData fills, so code there has to write eReward::Scrolls in full.
constexpr eReward Scrolls = eReward::Scrolls;

struct AchRow {
    int Id;
    eAchType Type;
    uint64_t TargetValue;
    eReward RewardType;
    // Its meaning depends on RewardType: a number of gems for Gems, but an eScroll cast to int for
    // Scrolls.
    int RewardValue;
};

struct DailyRow {
    int Id;
    eReward Type;
    int Value;
    int Weight;
};

constexpr int Scroll(eScroll type)
{
    return int(type);
}

// clang-format off
constexpr AchRow AchRows[] = {
    {1,  eAchType::ReachWave,      25,         Scrolls, Scroll(eScroll::RegenHP)},
    {2,  eAchType::ReachWave,      75,         Scrolls, Scroll(eScroll::Teleport)},
    {3,  eAchType::ReachWave,      125,        Scrolls, Scroll(eScroll::SpeedUp)},
    {4,  eAchType::ReachWave,      175,        Scrolls, Scroll(eScroll::Fury)},
    {5,  eAchType::ReachWave,      225,        Gems,    5},
    {6,  eAchType::ReachWave,      275,        Gems,    5},
    {7,  eAchType::ReachWave,      300,        Gems,    10},
    {8,  eAchType::ReachWave,      350,        Gems,    10},
    {9,  eAchType::ReachWave,      400,        Gems,    20},
    {10, eAchType::KillBoss,       1,          Scrolls, Scroll(eScroll::Teleport)},
    {11, eAchType::KillBoss,       5,          Gems,    5},
    {12, eAchType::KillBoss,       100,        Gems,    10},
    {13, eAchType::ReachHitStreak, 15,         Scrolls, Scroll(eScroll::AbCooldown)},
    {14, eAchType::ReachHitStreak, 45,         Scrolls, Scroll(eScroll::RegenHP)},
    {15, eAchType::ReachHitStreak, 75,         Gems,    5},
    {16, eAchType::ReachHitStreak, 125,        Gems,    5},
    {17, eAchType::ReachHitStreak, 200,        Gems,    10},
    {18, eAchType::ReachHitStreak, 275,        Gems,    10},
    {19, eAchType::Master,         5,          Scrolls, Scroll(eScroll::Gold)},
    {20, eAchType::Master,         100,        Gems,    10},
    {21, eAchType::Master,         500,        Gems,    20},
    {22, eAchType::CollectGold,    1000000,    Gems,    5},
    {23, eAchType::CollectGold,    10000000,   Gems,    10},
    {24, eAchType::CollectGold,    1000000000, Gems,    10},
    {25, eAchType::UpgradeGear,    10,         Scrolls, Scroll(eScroll::Fury)},
    {26, eAchType::UpgradeGear,    100,        Scrolls, Scroll(eScroll::AbCooldown)},
    {27, eAchType::UpgradeGear,    1000,       Gems,    10},
    {28, eAchType::JuggleEnemy,    5,          Scrolls, Scroll(eScroll::RegenHP)},
    {29, eAchType::JuggleEnemy,    10,         Scrolls, Scroll(eScroll::Teleport)},
    {30, eAchType::JuggleEnemy,    15,         Scrolls, Scroll(eScroll::Fury)},
};

// Ids jump from 8 to 12, so an Id cannot be used as a position in this table. Value is also read
// by type: for Gears it is an eRarity, for Scrolls an eScroll.
constexpr DailyRow DailyRows[] = {
    {1,  eReward::Gold,    1,                           6},
    {2,  eReward::Gold,    2,                           4},
    {3,  eReward::Gold,    3,                           2},
    {4,  eReward::Gold,    4,                           1},
    {5,  eReward::Gems,    10,                          4},
    {6,  eReward::Gems,    15,                          3},
    {7,  eReward::Gems,    30,                          1},
    {8,  eReward::MP,      1,                           1},
    {12, eReward::Gears,   int(eRarity::Common),        6},
    {13, eReward::Gears,   int(eRarity::Rare),          3},
    {14, eReward::Gears,   int(eRarity::Epic),          1},
    {15, eReward::Scrolls, Scroll(eScroll::Teleport),   1},
    {16, eReward::Scrolls, Scroll(eScroll::Revive),     1},
    {17, eReward::Scrolls, Scroll(eScroll::Fury),       1},
    {18, eReward::Scrolls, Scroll(eScroll::Gold),       1},
    {19, eReward::Scrolls, Scroll(eScroll::AbCooldown), 1},
    {20, eReward::Scrolls, Scroll(eScroll::SpeedUp),    1},
};
// clang-format on

}

void GameData::InitAchData()
{
    Ach = New<GameAchData>();
    for (const AchRow& row : AchRows) {
        const Ref<AchDef> ref = New<AchDef>();
        AchDef& ach = *ref;
        ach.Id = row.Id;
        ach.Type = row.Type;
        ach.TargetValue = row.TargetValue;
        // Both platform ids come from the row's Id, so row 7 gives "vqr_ach_7" twice. Renumbering
        // a row therefore ties it to a different achievement on the platforms.
        ach.Id_Google = ach.Id_IOS = fmt::format("vqr_ach_{}", row.Id);
        ach.RewardType = row.RewardType;
        ach.RewardValue = row.RewardValue;
        // Only the value is compared, so a match discards the row's reward type too. A Scrolls row
        // whose scroll number equals NoReward would also become a gem reward.
        if (ach.RewardValue == AchDef::NoReward) {
            ach.RewardType = eReward::Gems;
            ach.RewardValue = GemsForNoReward;
        }
        Ach->Items.push_back(ref);
    }
}

void GameData::InitDRData()
{
    DR = New<GameDRData>();
    // The list is indexed by eReward, so it must reach full size before the writes below. Types
    // that get no weight, such as eReward::Tokens, stay at 0.
    DR->RewardTypeWeights.assign(size_t(eReward::Count), 0);
    DR->RewardTypeWeights[size_t(eReward::Gems)] = 2;
    DR->RewardTypeWeights[size_t(eReward::Gold)] = 5;
    DR->RewardTypeWeights[size_t(eReward::Scrolls)] = 3;
    DR->RewardTypeWeights[size_t(eReward::MP)] = 1;
    DR->RewardTypeWeights[size_t(eReward::Gears)] = 3;
    for (const DailyRow& row : DailyRows)
        DR->Items.push_back(New<DailyRewardDef>(row.Id, row.Type, row.Value, row.Weight));
}

void GameData::InitSecretsData()
{
    Secrets.clear();
    // Adding one entry per enum value in rising order makes a secret's position equal to its
    // eSecret value, which the lookup after the loop relies on.
    for (int i = 0; i < int(eSecret::Count); ++i) {
        const Ref<SecretDef> secret = New<SecretDef>();
        secret->Type = eSecret(i);
        secret->IsDisabled = true;
        Secrets.push_back(secret);
    }
    // The Ref points to the object already in the list, so these changes reach Secrets without
    // storing it again. HeroFace ends up as the one enabled secret.
    const Ref<SecretDef> heroFace = Secrets[size_t(eSecret::HeroFace)];
    heroFace->TickCount = SecretDef::HERO_FACE_666;
    heroFace->IsDisabled = false;
}

void GameData::InitCharactersData()
{
    const Ref<CharacterDef> sensei = New<CharacterDef>();
    sensei->Type = eCharacter::Sensei;
    sensei->ClipName = "Sensei";
    sensei->VoiceClips = {Sound::Sensei_1, Sound::Sensei_2, Sound::Sensei_3, Sound::Sensei_4};

    const Ref<CharacterDef> villain = New<CharacterDef>();
    villain->Type = eCharacter::DrZ;
    villain->ClipName = "DrZ";
    villain->VoiceClips = {Sound::DrZVoice_1, Sound::DrZVoice_2, Sound::DrZVoice_4, Sound::DrZVoice_5, Sound::DrZVoice_6};

    Characters = {sensei, villain};
}

void GameData::InitStatsData()
{
    Stats = New<GameStatData>();
    // The order is written by hand, and a new eStat value does not appear until it is added here.
    Stats->SortedList = {eStat::HighestWave, eStat::WavesCleared, eStat::EnemiesKilled, eStat::MinibossesKilled,
        eStat::BossesKilled, eStat::GoldEarned, eStat::AbilitiesUsed, eStat::ScrollsUsed, eStat::HighestStreak, eStat::CombosDone,
        eStat::TotalUpgrades, eStat::TotalDeaths, eStat::PlayTime, eStat::SessionCount};
}
