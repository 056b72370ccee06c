/*
 * Builds the attack table from two constant arrays, one for the move and one for its hit, joined
 * by attack type. BuildAttack makes the AttackDef, AddHit writes the hit into its DamageParams,
 * and AddSpecialities sets what few attacks have. A last loop then numbers the attacks, splits
 * them into special and normal ones, and fills in a bounce and a knockout force where none was
 * given. The steps depend on this order: the later ones write to objects that BuildAttack made,
 * and the defaults must not come before the values they stand in for.
 */
#include "Data/GameData.h"
#include "Data/ePickup.h"

#include "Data/Defs/AttackDef.h"
#include "Data/GameParams.h"
#include "Frame/Diagnostics.h"

namespace {

using Attack = eAttackType;
using Shake = eCameraShake;
using Sound = eAudio;
using Spawn = eSpawnable;
using Tag = eAnimTag;

constexpr eAttackFlags None = eAttackFlags::None;
constexpr eAttackFlags Sp = eAttackFlags::SpecialAttack;
constexpr eAttackFlags Th = eAttackFlags::CausesThrust;

// Directions are bits that a row can join: T | M covers top and mid, T | M | L all three.
constexpr eDirection T = eDirection::Top;
constexpr eDirection M = eDirection::Mid;
constexpr eDirection L = eDirection::Low;

// A short name that keeps the columns narrow; a change of AttackPushback reaches all the rows that
// use it.
constexpr float Push = GameParams::AttackPushback;
constexpr Vec2 Default; // InitAttackData replaces it by KOForceInitial
// Bounces in x and dies at the bounce. As it is not None, the last loop of InitAttackData leaves
// it alone.
constexpr eBounceFlags BounceOnce = eBounceFlags::BounceX | eBounceFlags::DeathOnBounce;

// The move itself: how it looks and sounds, where it strikes and what it needs. What it does to
// the target is in HitRow. A new attack needs a row in both arrays, because the check in
// InitAttackData reports just a missing AttackRow.
struct AttackRow {
    eAttackType Type;
    eAttackFlags Flags;
    float DamageMul;
    eAnimTag AttackAnim;
    eAnimTag EffectAnim;
    eDirection Direction;
    eAudio AttackSFX;
    // The Sp rows ask for levels from 7 (Uppercut_1) to 24 (Headbutt); the others have 1.
    int ReqPlayerLevel;
};

// What happens when the attack lands. AddHit copies these values into the attack's DamageParams,
// except Contact, which goes into the AttackDef.
struct HitRow {
    eAttackType Type;
    eAudio HitSFX;
    eSpawnable HitFX;
    // From 0 to 1, so 0.04 is one hit in 25 before any other factor. Each Sp attack has 1.
    float KOChance;
    // A negative y points down, as GameParams::Gravity does: HighKickBack and SupermanPunch drive
    // the target to the ground, while Uppercut_1 with 325 lifts it.
    Vec2 KOForce;
    Vec2 KOVariance;
    eCameraShake Shake;
    // 0 for each of the Sp attacks.
    float PushBackAmount;
    float GibsChance;
    // Left as {} for NuclearKnuckles, FireBreath and the two ElectrixKick attacks.
    Vec2 Contact;
};

// clang-format off
constexpr AttackRow AttackRows[] = {
    // Type, Flags, DamageMul, AttackAnim, EffectAnim, Direction, AttackSFX, ReqPlayerLevel
    {Attack::LowKickRight,      Th,   0.75, Tag::LowKick_1,                         Tag::Nothing,                            M | L,     Sound::None,                1},
    {Attack::LowKickLeft,       Th,   0.75, Tag::LowKick_2,                         Tag::Nothing,                            M | L,     Sound::PlayerVoiceAttack_3, 1},
    {Attack::LowKickSweep,      Th,   1,    Tag::LowSweep,                          Tag::Nothing,                            M | L,     Sound::None,                1},
    {Attack::MidPunchLeft,      Th,   1,    Tag::LeftPunch,                         Tag::Nothing,                            M,         Sound::PlayerVoiceAttack_4, 1},
    {Attack::MidPunchRight,     Th,   1,    Tag::RightPunch,                        Tag::Nothing,                            M,         Sound::None,                1},
    {Attack::MidKick,           Th,   1.2,  Tag::BackKick,                          Tag::Nothing,                            M,         Sound::PlayerVoiceAttack_1, 1},
    {Attack::HighKickJump,      Th,   1.25, Tag::JumpKick,                          Tag::Nothing,                            T | M,     Sound::PlayerVoiceAttack_2, 1},
    {Attack::HighKickHurricane, Sp,   1.75, Tag::HurricaneKick_Normal,              Tag::Nothing,                            T | M,     Sound::None,                21},
    {Attack::Uppercut_1,        Sp,   2,    Tag::Uppercut_1,                        Tag::Uppercut_1 | Tag::Effect,           T | M | L, Sound::PlayerVoiceAttack_1, 7},
    {Attack::Uppercut_2,        Sp,   1.5,  Tag::Uppercut_2,                        Tag::Nothing,                            M | L,     Sound::PlayerVoiceYell,     9},
    {Attack::HighKickBack,      None, 1.25, Tag::Kick | Tag::High | Tag::Variant_3, Tag::Nothing,                            T,         Sound::PlayerVoiceAttack_2, 1},
    {Attack::Headbutt,          Sp,   4.1,  Tag::Special_1,                         Tag::Nothing,                            M,         Sound::None,                24},
    {Attack::PalmStrikes,       Sp,   2.55, Tag::Special_2,                         Tag::Nothing,                            T | M | L, Sound::None,                11},
    {Attack::TripleKick,        Sp,   3.55, Tag::Special_3,                         Tag::Nothing,                            T | M | L, Sound::None,                18},
    {Attack::SupermanPunch,     Sp,   3.7,  Tag::Special_4,                         Tag::Nothing,                            T | M,     Sound::None,                14},
    {Attack::BaseballBat,       None, 1.8,  Tag::Pickup_1,                          Tag::Pickup_1 | Tag::Attack,             T | M | L, Sound::None,                1},
    {Attack::NuclearKnuckles,   None, 2.5,  Tag::Pickup_2,                          Tag::Pickup_2,                           T | M | L, Sound::None,                1},
    {Attack::FireBreath,        None, 1.5,  Tag::FireBreath,                        Tag::Nothing,                            T | M | L, Sound::PickupPepper,        1},
    {Attack::ElectrixKick_1,    Th,   1,    Tag::BackKick,                          Tag::Pickup_5 | Tag::Kick | Tag::High,   T | M | L, Sound::None,                1},
    {Attack::ElectrixKick_2,    Th,   1,    Tag::JumpKick,                          Tag::Pickup_5 | Tag::Kick | Tag::Middle, T | M | L, Sound::None,                1},
    {Attack::CandyCaneBat,      None, 1.5,  Tag::Pickup_1,                          Tag::Pickup_7,                           T | M | L, Sound::None,                1},
};

// Rows may stand in any order, since each finds its attack by Type. Literals such as 0.666 are
// doubles; the braces accept them for float fields because they are constants within the range of
// float.
constexpr HitRow HitRows[] = {
    // Type, HitSFX, HitFX, KOChance, KOForce, KOVariance, Shake, PushBackAmount, GibsChance, Contact
    {Attack::LowKickRight,      Sound::PlayerKick_2,           Spawn::HitSpark_2,      0,     Default,    {1, 1},      Shake::None,     Push, 0,    {24, 9}},
    {Attack::LowKickLeft,       Sound::PlayerKick_2,           Spawn::HitSpark_2,      0,     Default,    {1, 1},      Shake::None,     Push, 0,    {27, 10}},
    {Attack::LowKickSweep,      Sound::PlayerKick_2,           Spawn::HitSpark_2,      0,     Default,    {1, 1},      Shake::None,     Push, 0,    {30, 8}},
    {Attack::MidPunchLeft,      Sound::PlayerPunch_1,          Spawn::HitSpark_2,      0.04,  Default,    {1, 1},      Shake::None,     Push, 0,    {31, 26}},
    {Attack::MidPunchRight,     Sound::PlayerPunch_2,          Spawn::HitSpark_2,      0.04,  Default,    {1, 1},      Shake::None,     Push, 0,    {31, 21}},
    {Attack::MidKick,           Sound::PlayerKick_1,           Spawn::HitSpark_2,      0.666, Default,    {1, 1},      Shake::None,     Push, 0,    {29, 25}},
    {Attack::HighKickJump,      Sound::PlayerKick_1,           Spawn::HitSpark_2,      0.5,   Default,    {1, 1},      Shake::None,     Push, 0,    {26, 39}},
    {Attack::HighKickHurricane, Sound::PlayerKick_1,           Spawn::HitSpark_2,      1,     Default,    {1, 1},      Shake::None,     0,    0,    {26, 36}},
    {Attack::Uppercut_1,        Sound::PlayerPunch_3,          Spawn::HitSpark_3,      1,     {20, 325},  {1, 1},      Shake::None,     0,    0.15, {28, 44}},
    {Attack::Uppercut_2,        Sound::PlayerPunch_4,          Spawn::HitSpark_3,      1,     {10, 275},  {1, 1},      Shake::Standard, 0,    0.15, {29, 48}},
    {Attack::HighKickBack,      Sound::PlayerKick_1,           Spawn::HitSpark_2,      1,     {15, -200}, {1, 0.8},    Shake::None,     Push, 0,    {18, 38}},
    {Attack::Headbutt,          Sound::PlayerPunch_2,          Spawn::HitSpark_2,      1,     {275, 20},  {1, 1},      Shake::None,     0,    0,    {24, 26}},
    {Attack::PalmStrikes,       Sound::PlayerPunch_1,          Spawn::HitSpark_3,      1,     {145, 10},  {1, 1},      Shake::None,     0,    0,    {28, 27}},
    {Attack::TripleKick,        Sound::PlayerPunch_3,          Spawn::HitSpark_3,      1,     Default,    {1, 1},      Shake::None,     0,    0,    {29, 25}},
    {Attack::SupermanPunch,     Sound::AbilitySonicStrikesHit, Spawn::HitSpark_2,      1,     {10, -275}, {1, 1},      Shake::None,     0,    0,    {34, 33}},
    {Attack::BaseballBat,       Sound::PickupBaseballBat,      Spawn::HitSpark_2,      0.3,   {100, 400}, {0.05, 0.1}, Shake::Standard, 2,    0.8,  {38, 26}},
    {Attack::NuclearKnuckles,   Sound::PickupKnucklesBoom,     Spawn::Explosion,       0.9,   {325, 300}, {0.8, 0.75}, Shake::Standard, 28,   0.25, {}},
    {Attack::FireBreath,        Sound::None,                   Spawn::None,            0,     {75, 125},  {1, 1},      Shake::Slight,   35,   0.25, {}},
    {Attack::ElectrixKick_1,    Sound::None,                   Spawn::ElectricSpark_1, 0.1,   {180, 210}, {0.8, 0.75}, Shake::Powerful, 20,   0,    {}},
    {Attack::ElectrixKick_2,    Sound::None,                   Spawn::ElectricSpark_1, 0.1,   {150, 250}, {0.9, 0.85}, Shake::Powerful, 20,   0,    {}},
    {Attack::CandyCaneBat,      Sound::PickupBaseballBat,      Spawn::HitSpark_2,      0.75,  {400, 500}, {0.85, 0.9}, Shake::Powerful, Push, 0.5,  {38, 26}},
};
// clang-format on

Ref<AttackDef> BuildAttack(const AttackRow& row)
{
    // Type and Id are not set here: the last loop of InitAttackData takes them from the slot in
    // the list.
    const Ref<AttackDef> ref = New<AttackDef>();
    AttackDef& attack = *ref;
    attack.DataFlags = row.Flags;
    attack.DamageMul = row.DamageMul;
    attack.AttackAnim = row.AttackAnim;
    attack.EffectAnim = row.EffectAnim;
    attack.Direction = row.Direction;
    attack.AttackSFX = row.AttackSFX;
    attack.ReqPlayerLevel = row.ReqPlayerLevel;
    // Starts from fresh damage values. AddHit and AddSpecialities write over some of them, and the
    // rest keep what this constructor gives.
    attack.dp = DamageParams(0);
    return ref;
}

// Changes an attack that BuildAttack has already made. It sets single fields and does not replace
// dp, so the values that HitRow has no column for survive.
void AddHit(AttackDef& attack, const HitRow& row)
{
    attack.Contact = row.Contact;
    DamageParams& dp = attack.dp;
    dp.HitSFX = row.HitSFX;
    dp.HitFX = row.HitFX;
    dp.KOChance = row.KOChance;
    dp.KOForce = row.KOForce;
    dp.KOVariance = row.KOVariance;
    dp.Shake = row.Shake;
    dp.PushBackAmount = row.PushBackAmount;
    dp.GibsChance = row.GibsChance;
}

// Sets the values that only a few attacks have, most of them those with a weapon from the street.
void AddSpecialities(List<Ref<AttackDef>>& items)
{
    // Does not check for an empty slot, so each type named below needs its AttackRow. The
    // reference is to the AttackDef and not to the slot in the list.
    const auto attack = [&](eAttackType type) -> AttackDef& { return *items[size_t(type)]; };

    // Goes with the downward force of {15, -200} in this attack's HitRow.
    attack(Attack::HighKickBack).dp.Flags = eDamageFlags::AlignKOForce;

    AttackDef& bat = attack(Attack::BaseballBat);
    bat.PickupId = int(ePickup::BaseballBat);
    bat.dp.GibsSlowmoRate = 20;

    AttackDef& knuckles = attack(Attack::NuclearKnuckles);
    knuckles.PickupId = int(ePickup::Nuckles);
    knuckles.Range = {50, 80, 150};
    // Set before the defaults are filled in; otherwise the knuckles would end up with DeathOnKO.
    knuckles.dp.Bounce = BounceOnce;

    AttackDef& fire = attack(Attack::FireBreath);
    fire.PickupId = int(ePickup::Pepper);
    fire.Range = {50, 80, 150};
    fire.dp.PushBackVariance = 0.5f;
    fire.dp.DamageRate = 0.42f;
    fire.dp.Version = -1;

    // The two kicks differ in their rows, in animation and force for example, but share all the
    // values set here.
    for (const eAttackType type : {Attack::ElectrixKick_1, Attack::ElectrixKick_2}) {
        AttackDef& kick = attack(type);
        kick.PickupId = int(ePickup::Electrix);
        kick.AttackColSize = {1, 16};
        // The rows give ElectricSpark_1 as HitFX, so the effects run from there to
        // ElectricSpark_3. If the first is changed, this end has to be looked at too.
        kick.dp.HitFXEndRange = Spawn::ElectricSpark_3;
        kick.dp.PushBackVariance = 0.5f;
    }

    AttackDef& cane = attack(Attack::CandyCaneBat);
    cane.SEDamageMul = 0.6f;
    cane.dp.Bounce = BounceOnce;
    // The one attack in this table that is given a status effect: it freezes, with a duration of
    // 4.
    cane.dp.SEType = eStatusEffect::Freeze;
    cane.dp.SEDuration = 4;
    cane.dp.SETickRate = 0.2f;
    cane.dp.GibsSlowmoRate = 20;
}

}

void GameData::InitAttackData()
{
    Attacks = New<GameAttackData>();
    List<Ref<AttackDef>>& items = Attacks->Items;
    // Makes one empty slot for each attack type. Filling by type and not by push_back is what
    // leaves the order of the rows free, and a slot that no row fills stays null and is found
    // below.
    items.resize(size_t(eAttackType::Count));
    // Slot 0 has no row, so it gets a plain AttackDef; without it the loop below would report it
    // as not set.
    items[0] = New<AttackDef>();
    // If two rows had the same type, the later would replace the earlier without a message.
    for (const AttackRow& row : AttackRows)
        items[size_t(row.Type)] = BuildAttack(row);
    // Has to follow the loop above, because it dereferences the slots which that loop fills. A
    // HitRow whose type has no AttackRow would hit an empty slot.
    for (const HitRow& row : HitRows)
        AddHit(*items[size_t(row.Type)], row);
    AddSpecialities(items);

    // Slot 0 passes through here as well, so it gets Id 0, a place in one of the two lists and the
    // same defaults.
    for (int i = 0; i < items.Count(); ++i) {
        if (!items[i]) {
            GameCode::fatal("Attack not set: " + EnumName(eAttackType(i)));
            continue;
        }
        AttackDef& attack = *items[i];
        // The slot decides the type, so an attack's Id, its Type and its index in Items are the
        // same number.
        attack.Type = eAttackType(i);
        attack.Id = i;
        (attack.IsSpecial() ? Attacks->SpecialAttacks : Attacks->NormalAttacks).push_back(items[i]);
        // After this no attack is left with None. The attacks that were given BounceOnce keep it.
        if (attack.dp.Bounce == eBounceFlags::None)
            attack.dp.Bounce = eBounceFlags::DeathOnKO;
        // The squared length is compared with a tiny number, so just a force shorter than 0.00001
        // counts as not given. Default is zero and becomes {95, 90}; {10, -275} has 75725 and
        // stays. A row therefore cannot ask for an attack without any force.
        if (attack.dp.KOForce.SqrLength() < 1e-10f)
            attack.dp.KOForce = GameParams::KOForceInitial;
    }
}
