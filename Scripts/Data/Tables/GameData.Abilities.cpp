/*
 * Builds the ability table from a constant array, making one AbilityDef for each row and adding it
 * in row order. The finished list is then indexed by eAbility, so the rows have to stand in the
 * order of the enum, with None first. A few values that do not come from the rows, such as the Id
 * and the voices of two abilities, are filled in by InitAbilititesData.
 */
#include "Data/GameData.h"

#include "Data/Defs/AbilityDef.h"

namespace {

using Ability = eAbility;

constexpr eAbilityTier Fist = eAbilityTier::Fist;
constexpr eAbilityTier Feet = eAbilityTier::Feet;
constexpr eAbilityTier Mind = eAbilityTier::Mind;
constexpr eAbilityTier Super = eAbilityTier::Super;

constexpr eAbilityUnlock NeverUnlock = eAbilityUnlock::NeverUnlock;
constexpr eAbilityUnlock AtPlayerLevel = eAbilityUnlock::AtPlayerLevel;
constexpr eAbilityUnlock AtBeltLevel = eAbilityUnlock::AtBeltLevel;
constexpr eAbilityUnlock Purchased = eAbilityUnlock::Purchased;

struct AbilityRow {
    eAbility Type;
    eAbilityTier Tier;
    float ValueBase;
    float ValueMul;
    eAbilityUnlock UnlockMethod;
    // Read according to UnlockMethod: a player level for AtPlayerLevel, a belt level for
    // AtBeltLevel. Fireball's 5 is thus a player level, while the 5 of PathOfTheTiger is a belt.
    // NeverUnlock and Purchased rows hold 0.
    int UnlockValue;
    // Above 0 just for the three belt abilities: 30, 60 and 90 for belts 3, 5 and 8.
    int UnlockAtEventWave;
};

// clang-format off
constexpr AbilityRow AbilityRows[] = {
    {Ability::None,            Fist,  0,   0,    NeverUnlock,   0,  0},
    {Ability::Fireball,        Mind,  200, 6.3,  AtPlayerLevel, 5,  0},
    {Ability::PowerSlide,      Fist,  210, 1,    AtPlayerLevel, 8,  0},
    {Ability::TornadoKick,     Feet,  60,  1.15, AtPlayerLevel, 4,  0},
    {Ability::Iceball,         Mind,  350, 5.35, AtPlayerLevel, 13, 0},
    {Ability::EarthShatter,    Feet,  200, 4.7,  AtPlayerLevel, 19, 0},
    {Ability::ShadowKick,      Feet,  200, 4.08, AtPlayerLevel, 10, 0},
    {Ability::PathOfTheTiger,  Super, 300, 0.6,  AtBeltLevel,   5,  60},
    {Ability::PathOfTheDragon, Super, 300, 0.7,  AtBeltLevel,   8,  90},
    {Ability::Mastery,         Super, 0,   0,    NeverUnlock,   0,  0},
    {Ability::PathOfTheSnake,  Super, 300, 0.6,  AtBeltLevel,   3,  30},
    {Ability::PoisonBomb,      Fist,  220, 1.6,  AtPlayerLevel, 16, 0},
    {Ability::Shurikens,       Fist,  200, 1.95, AtPlayerLevel, 2,  0},
    {Ability::Lightning,       Mind,  200, 6,    AtPlayerLevel, 22, 0},
    {Ability::DashForward,     Fist,  0,   0,    NeverUnlock,   0,  0},
    {Ability::ThrowBall,       Fist,  0,   0,    NeverUnlock,   0,  0},
    {Ability::BoomBox,         Fist,  0,   0,    NeverUnlock,   0,  0},
    {Ability::CandyShatter,    Feet,  200, 4.7,  Purchased,     0,  0},
    {Ability::PumpkinBomb,     Fist,  200, 1.2,  Purchased,     0,  0},
    {Ability::Spiderball,      Mind,  350, 5.35, Purchased,     0,  0},
    {Ability::PathOfTheBat,    Super, 300, 0.6,  Purchased,     0,  0},
    {Ability::PresentBomb,     Fist,  200, 1.2,  Purchased,     0,  0},
    {Ability::PathOfChristmas, Super, 300, 0.6,  Purchased,     0,  0},
    {Ability::CandyCane,       Feet,  200, 3,    Purchased,     0,  0},
    {Ability::IceStrike,       Mind,  200, 6,    Purchased,     0,  0},
    {Ability::ThrowCucumber,   Fist,  0,   0,    NeverUnlock,   0,  0},
};
// clang-format on

}

void GameData::InitAbilititesData()
{
    Abilities = New<GameAbilityData>();
    Abilities->TierSlotIndices = {0, 1, 2, 3};
    // Both lists have four entries, as many as the tiers that the rows use, so a new tier needs a
    // number in each.
    Abilities->TierCooldowns = {5, 15, 45, 240};
    List<Ref<AbilityDef>>& items = Abilities->Items;
    for (const AbilityRow& row : AbilityRows) {
        const Ref<AbilityDef> ref = New<AbilityDef>();
        AbilityDef& ability = *ref;
        ability.Type = row.Type;
        // Derived from the type and not kept in the row, so the two cannot disagree.
        ability.Id = GameAbilityData::GetAbilityId(row.Type);
        ability.Tier = row.Tier;
        ability.ValueBase = row.ValueBase;
        ability.ValueMul = row.ValueMul;
        ability.UnlockMethod = row.UnlockMethod;
        ability.UnlockValue = row.UnlockValue;
        ability.UnlockAtEventWave = row.UnlockAtEventWave;
        items.push_back(ref);
    }
    // Works by position and needs the full list: if a row were missing or out of place, another
    // ability would get the voice.
    items[size_t(eAbility::Fireball)]->ActivateSFX = eAudio::AbilityFireBallVoice;
    items[size_t(eAbility::Iceball)]->ActivateSFX = eAudio::AbilityIceBallVoice;
}
