/*
 * Builds the player's starting attributes and the enemy catalogue from constant tables. Each enemy
 * row becomes one definition object, stored in a list at the index given by its enum value, so
 * later steps can reach it without a search. The order of steps matters: the stat rows create the
 * objects, the sound rows and a few per-enemy overrides then write into them, and a last pass
 * reports empty slots and stamps identity fields taken from the index.
 */
#include "Data/GameData.h"

#include "Data/Defs/EnemyDef.h"
#include "Frame/Diagnostics.h"

namespace {

using Enemy = eEnemy;
using Sound = eAudio;

// Short names keep a table row on one aligned line. They remain typed constants, so a location put
// in the flags column fails to compile.
constexpr eEnemyLocation L = eEnemyLocation::Low;
constexpr eEnemyLocation M = eEnemyLocation::Middle;
constexpr eEnemyLocation H = eEnemyLocation::High;

// Rows join these with | inside a constexpr table, so the operator for eEnemyFlags has to be
// constexpr and has to yield eEnemyFlags.
constexpr eEnemyFlags Bs = eEnemyFlags::Boss;
constexpr eEnemyFlags Mb = eEnemyFlags::Miniboss;
// In EnemyRows this goes on exactly those rows that carry neither Bs nor Mb.
constexpr eEnemyFlags K = eEnemyFlags::CanGetKnocked;
constexpr eEnemyFlags G = eEnemyFlags::HasGibs;
constexpr eEnemyFlags F = eEnemyFlags::FlipColliderOnKO;
constexpr eEnemyFlags S = eEnemyFlags::StaticShadow;

struct PlayerAttribRow {
    eAttrib Type;
    float Base;
    float Cap;
};

// Describes a stat that can change with level: {18, 20, 1} is base 18, cap 20 and a step of 1.
// BuildEnemy passes the three numbers on unchanged and does no level arithmetic itself.
struct Growth {
    float Base;
    float Cap;
    float PerLevel;
};

// Rows fill this by position, so field order is the column order of EnemyRows. Most neighbours
// share a numeric type, so swapping two fields here would still compile and silently exchange
// their values in every row.
struct EnemyRow {
    eEnemy Type;
    eEnemyLocation Location;
    eEnemyFlags Flags;
    float MaxHP;
    float ATK;
    float ATKSpeed;
    Growth MoveSpeed;
    Growth XPGain;
    int AttackVariants;
    float HitAnimDelay;
    float PushBackDelay;
    int NameVariants;
};

// Kept apart from EnemyRow and matched to it by Type, not by row position, so the two tables may
// be ordered differently.
struct SoundRow {
    eEnemy Type;
    eAudio Death;
    eAudio Hit;
    eAudio Appear;
};

// clang-format off
// An attribute that is 0 here comes from the gear.
constexpr PlayerAttribRow PlayerAttribs[] = {
    {eAttrib::MoveSpeed,          64,   0},
    {eAttrib::CritChance,         0.1,  0.5},
    {eAttrib::CritPercent,        0.1,  0},
    {eAttrib::MaxHP,              0,    0},
    {eAttrib::ATK,                0,    0},
    {eAttrib::INT,                0,    0},
    {eAttrib::DEF,                0,    0.5},
    {eAttrib::GoldRateOnline,     1,    0},
    {eAttrib::AbilityCooldownMul, 1,    0},
    {eAttrib::DodgeChance,        0.01, 0.4},
    {eAttrib::GoldRateOffline,    0.05, 0},
    {eAttrib::MPRate,             1,    0},
};

// One row per enemy, in any order, because Type picks the slot. A second row with the same Type
// would replace the first. The XPGain cap of -1 appears just on the rows flagged K and reaches the
// definition as it stands.
constexpr EnemyRow EnemyRows[] = {
    // Location, Flags, MaxHP, ATK, ATKSpeed, MoveSpeed, XPGain, AttackVariants, HitAnimDelay, PushBackDelay, NameVariants
    {Enemy::Abobo,      M, Mb | G | F, 32.5, 0.32, 0.35, {25, 40, 0}, {50, 500, 1},   1, 0.65, 0.3,   4},
    {Enemy::DemonEye,   H, K,          2.5,  0.17, 1,    {18, 23, 0}, {4.2, -1, 0.3}, 1, 0.35, 0,     1},
    {Enemy::Rat,        L, K,          2.4,  0.15, 1,    {25, 30, 0}, {3, -1, 0.3},   1, 0.35, 0,     1},
    {Enemy::Zombie,     M, K | G | F,  2.6,  0.19, 1.4,  {18, 20, 1}, {4, -1, 0.3},   1, 0.35, 0,     1},
    {Enemy::UncleBarry, M, Bs,         47.5, 0.34, 0.4,  {25, 40, 0}, {100, 1000, 1}, 3, 0.75, 0.45,  7},
    {Enemy::JohnyBoy,   M, Mb,         42.5, 0.31, 0.35, {25, 40, 0}, {50, 500, 1},   2, 0.65, 0.02,  6},
    {Enemy::Skinny,     M, K | G | F,  2.6,  0.2,  1.5,  {22, 24, 0}, {6, -1, 0.3},   1, 0.35, 0,     1},
    {Enemy::Bob,        M, K | G | F,  3,    0.19, 1.35, {15, 18, 0}, {6, -1, 0.3},   1, 0.35, 0,     1},
    {Enemy::Sk8rBoi,    M, Bs | F,     45,   0.33, 0.6,  {22, 24, 0}, {100, 1000, 1}, 1, 0.75, 0.05,  6},
    {Enemy::EyeGut,     M, Bs,         52,   0.37, 0.32, {20, 22, 0}, {100, 1000, 1}, 2, 0.75, 0.012, 3},
    {Enemy::PaulBlart,  M, Mb | F,     37,   0.33, 0.5,  {27, 42, 0}, {50, 500, 1},   2, 0.75, 0.05,  3},
    {Enemy::GPZ,        M, Mb | F,     36.5, 0.36, 0.5,  {27, 42, 0}, {50, 500, 1},   2, 0.75, 0.013, 3},
    {Enemy::Toothy,     M, Bs | F | S, 43,   0.33, 0.35, {27, 42, 0}, {100, 1000, 1}, 2, 0.75, 0.05,  6},
    {Enemy::ArcadeBoss, M, Bs | F | S, 48,   0.38, 0.35, {17, 28, 0}, {50, 500, 1},   2, 0.75, 0.05,  6},
    {Enemy::ArcadeMini, M, Mb | F,     41,   0.27, 0.5,  {27, 42, 0}, {50, 500, 1},   2, 0.75, 0.05,  6},
    {Enemy::FemZomb,    M, K | F,      2.2,  0.23, 1.2,  {17, 17, 0}, {3.5, -1, 0.3}, 1, 0.35, 0,     1},
    {Enemy::Zombat,     H, K,          2.6,  0.18, 1,    {24, 28, 0}, {3, -1, 0.3},   1, 0.35, 0,     1},
    {Enemy::Snake,      M, K,          2.5,  0.18, 1,    {18, 22, 0}, {3, -1, 0.3},   1, 0.35, 0,     1},
    {Enemy::TANK,       M, Bs | F | S, 54,   0.3,  0.25, {17, 28, 0}, {100, 1000, 1}, 1, 0.75, 0.05,  6},
    {Enemy::Hazmat,     M, Mb | F | S, 32.5, 0.33, 0.5,  {27, 42, 0}, {50, 500, 1},   2, 0.75, 0.05,  6},
    {Enemy::CyberGator, M, Bs | F | S, 43,   0.39, 0.25, {15, 20, 0}, {100, 1000, 1}, 1, 0.75, 0.05,  6},
    {Enemy::Janitor,    M, Mb | F,     33.5, 0.3,  0.6,  {18, 25, 0}, {50, 500, 1},   2, 0.75, 0.05,  6},
    {Enemy::Horseman,   M, Bs | S,     50,   0.42, 0.4,  {22, 26, 0}, {100, 1000, 1}, 1, 0.75, 0.075, 6},
    {Enemy::Krampus,    M, Bs | F | S, 48,   0.38, 0.35, {17, 28, 0}, {50, 500, 1},   2, 0.75, 0.05,  6},
    {Enemy::Gingerdead, M, Mb | F,     33.5, 0.3,  0.6,  {18, 25, 0}, {50, 500, 1},   2, 0.75, 0.05,  6},
};

// Every Type named here needs a row in EnemyRows too, since the sounds are written into the object
// that row created. An enemy left out would keep the sound defaults of EnemyDef.
constexpr SoundRow SoundRows[] = {
    {Enemy::Abobo,      Sound::EnemyAboboDeath,        Sound::EnemyZombieDeath,       Sound::EnemyZombieAttack_1},
    {Enemy::DemonEye,   Sound::EnemyEyeDeath,          Sound::None,                   Sound::None},
    {Enemy::Rat,        Sound::EnemyRatDeath,          Sound::None,                   Sound::None},
    {Enemy::Zombie,     Sound::EnemyZombieDeath,       Sound::EnemyZombieDeath,       Sound::None},
    {Enemy::UncleBarry, Sound::EnemyZombieDeath,       Sound::BossVoiceHit,           Sound::BossVoiceLaugh},
    {Enemy::JohnyBoy,   Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::EnemyZombieAttack_1},
    {Enemy::Skinny,     Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::None},
    {Enemy::Bob,        Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::None},
    {Enemy::Sk8rBoi,    Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::EnemyZombieAttack_1},
    {Enemy::EyeGut,     Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::EnemyZombieAttack_1},
    {Enemy::PaulBlart,  Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::EnemyZombieAttack_1},
    {Enemy::GPZ,        Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::EnemyZombieAttack_1},
    {Enemy::Toothy,     Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::EnemyZombieAttack_1},
    {Enemy::ArcadeBoss, Sound::EnemyArcadeBossDeath,   Sound::EnemyArcadeBossHurt,    Sound::EnemyZombieAttack_1},
    {Enemy::ArcadeMini, Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::EnemyZombieAttack_1},
    {Enemy::FemZomb,    Sound::EnemyLadyZombieDeath_1, Sound::EnemyLadyZombieDeath_2, Sound::EnemyLadyZombieAttack_2},
    {Enemy::Zombat,     Sound::EnemyRatAttack,         Sound::EnemyZombieBite,        Sound::EnemyZombieAttack_1},
    {Enemy::Snake,      Sound::EnemySnakeDeath,        Sound::EnemyEyeBite,           Sound::EnemyZombieAttack_1},
    {Enemy::TANK,       Sound::EnemyZombieDeath_2,     Sound::BossCrateLand,          Sound::EnemyZombieAttack_1},
    {Enemy::Hazmat,     Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::EnemyZombieAttack_1},
    {Enemy::CyberGator, Sound::EnemyRoboGatorDeath,    Sound::EnemyRoboGatorHit,      Sound::EnemyRoboGatorAttack},
    {Enemy::Janitor,    Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::EnemyZombieAttack_1},
    {Enemy::Horseman,   Sound::BossHeadlessDeath,      Sound::BossHeadlessHurt,       Sound::BossHeadlessDeath},
    {Enemy::Krampus,    Sound::EnemyArcadeBossDeath,   Sound::EnemyArcadeBossHurt,    Sound::EnemyZombieAttack_1},
    {Enemy::Gingerdead, Sound::EnemyZombieDeath_2,     Sound::EnemyZombieDeath_1,     Sound::EnemyZombieAttack_1},
};
// clang-format on

Ref<EnemyDef> BuildEnemy(const EnemyRow& row)
{
    const Ref<EnemyDef> ref = New<EnemyDef>();
    EnemyDef& enemy = *ref;
    enemy.Location = row.Location;
    enemy.Flags = row.Flags;
    // MaxHP, ATK and ATKSpeed are given a base only, so their remaining fields keep the defaults
    // of the attribute type. MoveSpeed and XPGain also hand over cap and step: Zombie's speed
    // arrives as 18, 20, 1.
    enemy.Attribs = {
        {eAttrib::MaxHP, row.MaxHP},
        {eAttrib::ATK, row.ATK},
        {eAttrib::ATKSpeed, row.ATKSpeed},
        {eAttrib::MoveSpeed, row.MoveSpeed.Base, row.MoveSpeed.Cap, row.MoveSpeed.PerLevel},
        {eAttrib::XPGain, row.XPGain.Base, row.XPGain.Cap, row.XPGain.PerLevel},
    };
    enemy.AttackVariants = row.AttackVariants;
    enemy.HitAnimDelay = row.HitAnimDelay;
    enemy.PushBackDelay = row.PushBackDelay;
    enemy.NameVariants = row.NameVariants;
    return ref;
}

}

// Copies the table into a fresh PlayerDef, so a repeated call replaces the attributes and doesn't
// append a second set.
void GameData::InitPlayerData()
{
    Player = New<PlayerDef>();
    for (const PlayerAttribRow& row : PlayerAttribs)
        Player->Attribs.push_back({row.Type, row.Base, row.Cap});
}

// Works on a list sized to the whole enum, which lets the final loop tell an enemy without a row
// from one that was set up.
void GameData::InitEnemyData()
{
    Enemies = New<GameEnemyData>();
    List<Ref<EnemyDef>>& items = Enemies->Items;
    // Sizing comes first because the steps below assign by index. Slots no row fills stay null
    // until the check at the end.
    items.resize(size_t(eEnemy::Count));
    // Index 0 gets a disabled placeholder, so it passes the null check without needing a table
    // row. No row may use enum value 0, or it would overwrite this object.
    items[0] = New<EnemyDef>();
    items[0]->IsDisabled = true;
    for (const EnemyRow& row : EnemyRows)
        items[size_t(row.Type)] = BuildEnemy(row);
    // Has to follow the loop above: it dereferences the slot, which is null until BuildEnemy's
    // result is stored there.
    for (const SoundRow& row : SoundRows) {
        EnemyDef& enemy = *items[size_t(row.Type)];
        enemy.DeathSFX = row.Death;
        enemy.HitSFX = row.Hit;
        enemy.AppearSFX = row.Appear;
    }

    // These settings have no column in EnemyRow, so they are written straight into the finished
    // objects. Other enemies keep the EnemyDef defaults for them.
    EnemyDef& tank = *items[size_t(eEnemy::TANK)];
    tank.AttackFX = eSpawnable::TankTracer;
    tank.AttackRange = 85;
    tank.ChaseRange = 100;
    tank.AttackRecoil = 5;
    tank.BossEntrance = int(eBossEntrance::JumpDown);
    items[size_t(eEnemy::CyberGator)]->AttackFX = eSpawnable::ZillaRays;

    // Runs last so that it sees the final contents of every slot.
    for (int i = 0; i < items.Count(); ++i) {
        if (!items[i]) {
            // Names the enum value that lacks a row, which is what happens when an enemy is added
            // to eEnemy but not to EnemyRows. The continue keeps the lines below from touching a
            // null slot.
            GameCode::fatal("Enemy not set: " + EnumName(eEnemy(i)));
            continue;
        }
        // The placeholder keeps its default Type, Id and animation name.
        if (items[i]->IsDisabled)
            continue;
        // The animation name is built from the enum number, so index 5 gives "Enemy_5_Animations".
        // Reordering eEnemy would therefore point enemies at other animation files.
        items[i]->AnimFileName = fmt::format("Enemy_{}_Animations", i);
        items[i]->Type = eEnemy(i);
        items[i]->Id = i;
    }
}
