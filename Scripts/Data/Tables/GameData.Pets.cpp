/*
 * Builds the list of pet definitions from three tables, one each for combat numbers, sounds and
 * appearance. InitPetsData is the entry point: BuildPet creates a definition from a combat row,
 * then AddSounds and AddLooks fill in the same object from the other two tables. The pet's enum
 * value ties the rows together and is also its index in the list. The combat pass must come first
 * because the later passes write into objects that it created. A closing pass checks for gaps and
 * stamps each pet with its identity.
 */
#include "Data/GameData.h"

#include "Data/Defs/PetDef.h"
#include "Frame/Diagnostics.h"

namespace {

using Ability = ePetAbility;
using Attrib = eAttrib;
using Pet = ePet;
using Shadow = ePetShadow;
using Sound = eAudio;
using Tag = eAnimTag;
using Unlock = ePetUnlock;

constexpr eRarity Common = eRarity::Common;
constexpr eRarity Rare = eRarity::Rare;
constexpr eRarity Epic = eRarity::Epic;
constexpr ePetAttackSoundMethod Random = ePetAttackSoundMethod::Random;
constexpr ePetAttackSoundMethod Linked = ePetAttackSoundMethod::Linked;
constexpr eDamageFlags None = eDamageFlags::None;
constexpr eDamageFlags Forced = eDamageFlags::Forced;

// Has no cap of its own; BuildPet supplies one when it turns ATK and INT into attributes.
struct Power {
    float Base;
    float PerLevel;
};

// The cap comes before the growth here, unlike in Bonus. Chicka's {120, 130, 1} means base 120,
// cap 130 and growth 1 per level.
struct Speed {
    float Base;
    float Cap;
    float PerLevel;
};

// The growth comes before the cap here, the reverse of Speed. Robot's {DEF, 0.05, 0.02, 0.5} means
// base 0.05, growth 0.02 and cap 0.5.
struct Bonus {
    eAttrib Type;
    float Base;
    float PerLevel;
    float Cap;
};

// The row that brings a pet into being. A pet listed in SoundRows or ShowRows must have one of
// these too, since those passes dereference the entry made from it.
struct FightRow {
    ePet Type;
    eRarity Rarity;
    ePetUnlock UnlockMethod;
    ePetAbility Ability;
    float AbilityCooldown;
    Power ATK;
    Power INT;
    float ATKSpeed;
    Speed MoveSpeed;
    std::vector<PetAttackInfo> Attacks; // variant, weight, range
    Bonus FighterBonus;
};

// The rows using Linked have as many attack sounds as the pet has attacks, two of each; keep the
// counts equal when editing them. Random rows vary freely: Dragon has one sound for two attacks,
// and Elf has two sounds for one attack.
struct SoundRow {
    ePet Type;
    ePetAttackSoundMethod Method;
    std::vector<eAudio> AttackSounds;
    std::vector<eAudio> AbilitySounds;
    eAudio RunningSound;
    eAudio EquipSound;
};

// Holds no vectors, so its table can be constexpr, unlike the other two. Prices are kept here
// along with the visual settings.
struct ShowRow {
    ePet Type;
    ePetShadow Shadow;
    float AbilityShadowOffset;
    eDamageFlags StandardAttackFlags;
    int PalleteRow;
    Vec2 FrameOffset;
    eAnimTag PreviewAnim;
    eAnimTag PreviewAnim2;
    float PreviewSpeed;
    int UnlockGemPrice;
    int UpgradeGemPrice;
};

// clang-format off
const std::vector<FightRow>& FightRows()
{
    // Created on the first call and shared by later ones. Rows are matched by Type, so their order
    // here has no effect on the order of the finished list.
    static const std::vector<FightRow> rows = {
        // Type, Rarity, UnlockMethod, Ability, AbilityCooldown, ATK, INT, ATKSpeed, MoveSpeed, Attacks, FighterBonus
        {Pet::Pup,      Rare,   Unlock::InCardPack,          Ability::DoggyJumpKick,     6,  {575, 850},  {525, 1550}, 1.9666, {140.666, 150.666, 0}, {{1, 1, 4}, {2, 1, 4}, {3, 1, 4}},            {Attrib::MaxHP, 0.05, 0.01, 0}},
        {Pet::Robot,    Rare,   Unlock::InCardPack,          Ability::RobotMagnet,       10, {475, 900},  {575, 450},  1.3,    {120.666, 130.666, 0}, {{1, 3, 4}, {2, 3, 4}, {3, 3, 4}, {4, 1, 8}}, {Attrib::DEF, 0.05, 0.02, 0.5}},
        {Pet::Chicka,   Common, Unlock::InCardPack,          Ability::ChickKickMadness,  6,  {300, 330},  {350, 350},  1.45,   {120, 130, 1},         {{1, 1, 4}, {2, 1, 4}, {3, 1, 4}},            {Attrib::CritChance, 0.01, 0.005, 0.15}},
        {Pet::Dragon,   Epic,   Unlock::InCardPack,          Ability::DragonGeyser,      10, {950, 1400}, {800, 1550}, 0.8,    {120.666, 130.666, 0}, {{1, 2, 4}, {2, 1, 85}},                      {Attrib::DodgeChance, 0.05, 0.01, 0.25}},
        {Pet::Skeleton, Epic,   Unlock::EventExclusive,      Ability::SkeletonHeadThrow, 8,  {675, 850},  {600, 1300}, 1,      {140.666, 150.666, 0}, {{1, 1, 4}},                                  {Attrib::CritPercent, 0.01, 0.0025, 0.1}},
        {Pet::Samurai,  Rare,   Unlock::EventExclusive,      Ability::SamuraiCharge,     8,  {600, 670},  {600, 1300}, 1.55,   {140.666, 150.666, 0}, {{1, 1, 4}, {2, 1, 4}},                       {Attrib::DEF, 0.05, 0.02, 0.5}},
        {Pet::Elf,      Common, Unlock::EventExclusive,      Ability::ElfRoll,           4,  {600, 650},  {250, 600},  1,      {110.666, 130.666, 0}, {{1, 1, 4}},                                  {Attrib::MaxHP, 0.07, 0.013, 0}},
        {Pet::Ginger,   Epic,   Unlock::EventExclusive,      Ability::GingerCaneThrow,   8,  {600, 500},  {600, 1300}, 1,      {140.666, 150.666, 0}, {{1, 1, 4}},                                  {Attrib::DodgeChance, 0.05, 0.01, 0.25}},
        {Pet::MechaMan, Rare,   Unlock::InCardPack,          Ability::BlazingSword,      7,  {610, 680},  {600, 1300}, 1.55,   {130, 145, 0},         {{1, 1, 4}, {2, 1, 4}},                       {Attrib::CritPercent, 0.01, 0.0025, 0}},
        {Pet::Brawler,  Common, Unlock::InCardPack,          Ability::NunchukFury,       8,  {310, 340},  {350, 350},  1.45,   {145, 160, 0},         {{1, 1, 4}, {2, 1, 4}},                       {Attrib::DodgeChance, 0.04, 0.002, 0}},
        {Pet::Vincent,  Epic,   Unlock::ExclusiveToCardPack, Ability::SuperSaian,        10, {700, 875},  {600, 1300}, 1.4,    {140, 150, 0},         {{2, 1, 4}, {1, 1, 4}},                       {Attrib::DEF, 0.05, 0.02, 0}},
        {Pet::Artemis,  Common, Unlock::InCardPack,          Ability::FireStorm,         10, {135, 150},  {450, 550},  1.8,    {135, 150, 0},         {{2, 1, 12}, {1, 1, 4}},                      {Attrib::CritPercent, 0.03, 0.002, 0.25}},
        {Pet::Morty,    Rare,   Unlock::PromoExclusive,      Ability::PlasmaBall,        8,  {290, 310},  {400, 450},  1.6,    {155, 180, 0},         {{2, 1, 4}, {1, 1, 4}},                       {Attrib::MaxHP, 0.04, 0.005, 0.2}},
        {Pet::IronDude, Epic,   Unlock::PromoExclusive,      Ability::Replusar,          10, {800, 1200}, {600, 1300}, 1.25,   {130, 145, 0},         {{2, 1, 4}, {1, 1, 4}},                       {Attrib::CritPercent, 0.02, 0.0025, 0.25}},
    };
    return rows;
}

const std::vector<SoundRow>& SoundRows()
{
    // An empty ability list, as in IronDude's row, is carried over as an empty list. Sound::None
    // fills the running or equip column for pets that have no such sound.
    static const std::vector<SoundRow> rows = {
        // Type, Method, AttackSounds, AbilitySounds, RunningSound, EquipSound
        {Pet::Pup,      Random, {Sound::SidekickPupAttack_2, Sound::SidekickPupAttack_4, Sound::SidekickPupAttack_5},       {Sound::SidekickPupAttack_3},         Sound::SidekickPupPant,     Sound::SidekickPupAttack_1},
        {Pet::Robot,    Random, {Sound::SidekickRobotServo_1, Sound::SidekickRobotServo_2, Sound::SidekickRobotServo_3},    {Sound::SidekickRobotAbilityStart},   Sound::None,                Sound::None},
        {Pet::Chicka,   Random, {Sound::SidekickZhuLiAttack_1, Sound::SidekickZhuLiAttack_3, Sound::SidekickZhuLiAttack_4}, {Sound::SidekickZhuLiAbilityCallout}, Sound::None,                Sound::None},
        {Pet::Dragon,   Random, {Sound::SidekickDragonAttack},                                                              {Sound::SidekickDragonAbilityStart},  Sound::None,                Sound::None},
        {Pet::Skeleton, Random, {Sound::SidekickSkeletonButt},                                                              {Sound::SidekickSkeletonAttack},      Sound::SidekickSkeletonRun, Sound::SidekickSkeletonRun},
        {Pet::Samurai,  Random, {Sound::SidekickSamuraiAttack_1, Sound::SidekickSamuraiAttack_2},                           {Sound::SidekickAbilityStart},        Sound::PlayerFootsteps,     Sound::SidekickSamuraiAttack_1},
        {Pet::Elf,      Random, {Sound::PlayerJump, Sound::SidekickElfBlizzardBallVoice},                                   {Sound::PlayerSwingMiss},             Sound::PlayerFootsteps,     Sound::PlayerSwingMiss},
        {Pet::Ginger,   Random, {Sound::SidekickGingerKick, Sound::SidekickGBNinjaBreadKickVoice},                          {Sound::SidekickGingerCaneThrow},     Sound::PlayerFootsteps,     Sound::SidekickGingerCaneThrow},
        {Pet::MechaMan, Linked, {Sound::SideKickGundamKick, Sound::SideKickGundamPunch},                                    {Sound::SideKickGundamLightSword},    Sound::PlayerFootsteps,     Sound::PlayerSwingMiss},
        {Pet::Brawler,  Linked, {Sound::SideKickBrawlerAttack_1, Sound::PlayerSwingMiss},                                   {Sound::SideKickBrawlerAttack_2},     Sound::PlayerFootsteps,     Sound::PlayerSwingMiss},
        {Pet::Vincent,  Linked, {Sound::BattleHit_1, Sound::SideKickTurtleSaiAttack},                                       {Sound::SideKickTurtleTwirl},         Sound::PlayerFootsteps,     Sound::PlayerSwingMiss},
        {Pet::Artemis,  Linked, {Sound::BattleHit_1, Sound::SideKickArtemisBasicArrow},                                     {Sound::SideKickArtemisTripleArrow},  Sound::PlayerFootsteps,     Sound::PlayerSwingMiss},
        {Pet::Morty,    Random, {Sound::BattleHit_2},                                                                       {Sound::SideKickMortyPlasma},         Sound::PlayerFootsteps,     Sound::PlayerSwingMiss},
        {Pet::IronDude, Random, {Sound::SideKickIronDudeAttack1},                                                           {},                                   Sound::PlayerFootsteps,     Sound::PlayerSwingMiss},
    };
    return rows;
}

// Columns are positional, and several neighbours are plain numbers, so a swapped pair would
// compile unnoticed. The last two columns are the unlock price followed by the upgrade price.
constexpr ShowRow ShowRows[] = {
    // Type, Shadow, AbilityShadowOffset, StandardAttackFlags, PalleteRow, FrameOffset, PreviewAnim, PreviewAnim2,
    // PreviewSpeed, UnlockGemPrice, UpgradeGemPrice
    {Pet::Pup,      Shadow::Bounds,        0,  None,   0,  {0, -14},  Tag::Attack_1, Tag::Ability,  1,    500,  250},
    {Pet::Robot,    Shadow::Bounds,        0,  None,   0,  {0, -20},  Tag::Attack_2, Tag::Attack_2, 0.5,  600,  300},
    {Pet::Chicka,   Shadow::Bounds,        0,  None,   10, {0, -18},  Tag::Attack_1, Tag::Ability,  0.9,  250,  100},
    {Pet::Dragon,   Shadow::Bounds,        0,  None,   16, {-8, -32}, Tag::Idle,     Tag::Ability,  0.65, 1000, 400},
    {Pet::Skeleton, Shadow::Static,        0,  None,   0,  {5, -14},  Tag::Attack_1, Tag::Nothing,  1,    1000, 500},
    {Pet::Samurai,  Shadow::Static,        0,  None,   0,  {0, -18},  Tag::Attack_1, Tag::Nothing,  1,    500,  250},
    {Pet::Elf,      Shadow::Static,        0,  None,   1,  {0, -14},  Tag::Attack_1, Tag::Attack_1, 1,    250,  125},
    {Pet::Ginger,   Shadow::AbilityOffset, 10, Forced, 0,  {1, -14},  Tag::Attack_1, Tag::Nothing,  1,    800,  400},
    {Pet::MechaMan, Shadow::Static,        0,  None,   1,  {3, -24},  Tag::Attack_1, Tag::Ability,  1,    800,  400},
    {Pet::Brawler,  Shadow::Static,        7,  None,   1,  {0, -20},  Tag::Attack_1, Tag::Attack_1, 1,    300,  150},
    {Pet::Vincent,  Shadow::Static,        0,  Forced, 1,  {0, -20},  Tag::Attack_1, Tag::Ability,  1,    1200, 600},
    {Pet::Artemis,  Shadow::Static,        0,  None,   1,  {3, -20},  Tag::Attack_1, Tag::Ability,  1,    400,  200},
    {Pet::Morty,    Shadow::Bounds,        0,  None,   1,  {-2, -25}, Tag::Attack_1, Tag::Ability,  1,    500,  250},
    {Pet::IronDude, Shadow::Static,        0,  None,   1,  {0, 10.3}, Tag::Idle,     Tag::Ability,  1,    900,  450},
};
// clang-format on

Ref<PetDef> BuildPet(const FightRow& row)
{
    const Ref<PetDef> ref = New<PetDef>();
    PetDef& pet = *ref;
    pet.Rarity = row.Rarity;
    pet.UnlockMethod = row.UnlockMethod;
    pet.Ability = row.Ability;
    pet.AbilityCooldown = row.AbilityCooldown;
    // One value serves both ATK and INT. Chicka is the only pet that gets -1, so code reading
    // these caps must treat -1 and 0 alike.
    const float cap = row.Type == ePet::Chicka ? -1 : 0; // both mean that there is no limit
    // Entries are ordered type, base, cap, growth, while Power holds only base and growth, so the
    // cap is slotted in between. Pup's ATK becomes 575, 0, 850 and Chicka's becomes 300, -1, 330.
    // ATKSpeed passes a base alone, so its cap and growth are left to the attribute type's
    // defaults.
    pet.Attribs = {
        {eAttrib::ATK, row.ATK.Base, cap, row.ATK.PerLevel},
        {eAttrib::INT, row.INT.Base, cap, row.INT.PerLevel},
        {eAttrib::ATKSpeed, row.ATKSpeed},
        {eAttrib::MoveSpeed, row.MoveSpeed.Base, row.MoveSpeed.Cap, row.MoveSpeed.PerLevel},
    };
    // Copies the attacks in row order, which is not always variant order: Vincent, Artemis, Morty
    // and IronDude list variant 2 before variant 1.
    pet.AttackInfos.assign(row.Attacks.begin(), row.Attacks.end());
    // The bonus is flattened into four separate fields. They are assigned by name, so the
    // different column orders of Bonus and Speed do no harm here.
    pet.AttribBonus = row.FighterBonus.Type;
    pet.AttribBonusBase = row.FighterBonus.Base;
    pet.AttribBonusGrowth = row.FighterBonus.PerLevel;
    pet.AttribBonusCap = row.FighterBonus.Cap;
    return ref;
}

// Completes a pet that BuildPet has already made. The lists are replaced, not extended, so a
// second row for the same pet would overwrite the first instead of adding to it.
void AddSounds(PetDef& pet, const SoundRow& row)
{
    pet.AttackSoundMethod = row.Method;
    pet.AttackSounds.assign(row.AttackSounds.begin(), row.AttackSounds.end());
    pet.AbilitySounds.assign(row.AbilitySounds.begin(), row.AbilitySounds.end());
    pet.RunningSound = row.RunningSound;
    pet.EquipSound = row.EquipSound;
}

// Completes the same pet object with its display settings and gem prices. It touches none of the
// fields that BuildPet or AddSounds write, so it could run before or after AddSounds.
void AddLooks(PetDef& pet, const ShowRow& row)
{
    pet.PetShadowType = row.Shadow;
    pet.AbilityShadowOffset = row.AbilityShadowOffset;
    pet.StandardAttackFlags = row.StandardAttackFlags;
    pet.PalleteRow = row.PalleteRow;
    pet.FrameOffset = row.FrameOffset;
    pet.PreviewAnim = row.PreviewAnim;
    pet.PreviewAnim2 = row.PreviewAnim2;
    pet.PreviewSpeed = row.PreviewSpeed;
    pet.UnlockGemPrice = row.UnlockGemPrice;
    pet.UpgradeGemPrice = row.UpgradeGemPrice;
}

}

void GameData::InitPetsData()
{
    // A new container is made on each call, so pets from an earlier call are not reused, and code
    // still holding the old ones will not see the new values.
    Pets = New<GamePetData>();
    List<Ref<PetDef>>& items = Pets->Items;
    // Sized up front so that the passes below can write by enum value. Entries without a pet stay
    // null until the closing loop looks at them.
    items.resize(size_t(ePet::Count));
    // Index 0 gets a bare, disabled definition, so the closing loop finds an object there and does
    // not report a missing pet.
    items[0] = New<PetDef>();
    items[0]->IsDisabled = true;
    // Must run before the other two table passes: it puts a whole new object into the entry, so
    // anything written to that entry earlier would be lost.
    for (const FightRow& row : FightRows())
        items[size_t(row.Type)] = BuildPet(row);
    // The entry is dereferenced without a check, so each Type in SoundRows needs a matching row in
    // FightRows. The same holds for ShowRows below.
    for (const SoundRow& row : SoundRows())
        AddSounds(*items[size_t(row.Type)], row);
    for (const ShowRow& row : ShowRows)
        AddLooks(*items[size_t(row.Type)], row);
    // Entries are keyed by sound, not by position in AttackSounds. Each sound named here also
    // appears in that pet's attack list, so if one is changed in SoundRows, change it here as
    // well. These lines need the objects from the combat pass but do not depend on AddSounds.
    items[size_t(ePet::Elf)]->AttackSoundsMinTimeLastPlay = {{Sound::SidekickElfBlizzardBallVoice, 15}};
    items[size_t(ePet::Ginger)]->AttackSoundsMinTimeLastPlay = {{Sound::SidekickGBNinjaBreadKickVoice, 10}};

    // Runs last so that it sees the final contents of the list, including the placeholder at index
    // 0.
    for (int i = 0; i < items.Count(); ++i) {
        if (!items[i]) {
            GameCode::fatal("Pet not set: " + EnumName(ePet(i)));
            // Should fatal return, this skips the empty entry; without it the lines below would
            // dereference null.
            continue;
        }
        // Type and Id both come from the index, so they always agree with the pet's position, and
        // the pet at index 3 has Id 3. BuildPet does not copy the row's Type for this reason.
        items[i]->Type = ePet(i);
        items[i]->Id = i;
    }
}
