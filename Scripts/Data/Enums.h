/*
 * Defines the sets of values by which the definitions are typed, looked up and switched. Plain
 * enumerations count up from 0, while the flag enumerations use powers of two so that values can
 * be combined. Where an enumeration ends in Count, that entry is the number of values before it
 * and not a value to store. A new value goes right before Count, or at the end if there is none,
 * so that the existing numbers stay.
 */
#pragma once
#include "Core/Flags.h"

// The enumerations that content, saved games, texts and pictures share. Their numbers are ids, table indexes and endings of
// names: they never change. Enumerations that grow have headers of their own, so that a new enemy, for example, rebuilds only the
// files that use enemies.

// ---- Growth and rewards

enum class eAttrib : int {
    None,
    MaxHP,
    ATK,
    DEF,
    INT,
    ATKSpeed,
    MoveSpeed,
    XPGain,
    CritChance,
    CritPercent,
    AbilityCooldownMul,
    GoldRateOnline,
    DodgeChance,
    GoldRateOffline,
    MPRate,
    HPMul,
    ATKMul,
    CurrentHP,
    // This is 18 here, for None (0) to CurrentHP (17), and moves up by itself when a value is
    // added before it.
    Count,
};

// WaveRewardDef::GetVersion builds its saved number from these values, so another number for a
// reward would make it count as changed.
enum class eReward : int { Gems, Gold, Scrolls, MP, Gears, Chests, Pet, Level, Tokens, Ability, Costume, Count };
// The numbers differ from those of eReward: Gold is 0 here and 1 there, MP is 2 here and 3 there.
// A cast from one to the other gives the wrong kind.
enum class eCurrency : int { Gold, Gems, MP, Tokens, Count };
// StoreItemDef::CardRarityWeights follows this order, so a new rarity needs a weight there too.
enum class eRarity : int { Common, Rare, Epic, Count };

// ---- The street

enum class eSpecialEvent : int { None, Halloween, Christmas, Count };

// A level also travels as a plain number: in QuestDef::ConditionValue as an int, and in
// WaveRewardDef::RewardValue as a float, which holds whole numbers of this size exactly.
enum class eLevel : int {
    None,
    Tutorial,
    Mastery,
    Midtown,
    Subway,
    Mall,
    Park,
    Hospital,
    Arcade,
    Sewer,
    Outpost,
    Halloween_1,
    Halloween_2,
    Halloween_3,
    Halloween_4,
    Halloween_5,
    Christmas_1,
    Christmas_2,
    Christmas_3,
    Christmas_4,
    Count,
};

// Each flag has a bit of its own: NoPickupsAllowed with IgnoreParalax is 1 + 8 = 9. The next free
// bit is 16.
enum class eLevelFlags : int {
    None = 0,
    NoPickupsAllowed = 1,
    NoMapTransitionAllowed = 2,
    SpawnInOrder = 4, // every chunk of each layer is laid down in its authored order when the level loads
    IgnoreParalax = 8,
};
// A scoped enumeration has no bitwise operators of its own, so each flag enumeration is passed to
// FLAG_SET after its definition.
FLAG_SET(eLevelFlags)

enum class eWaveType : int { Normal, Boss, Miniboss, Subway, Mastery, Frenzy };
enum class eWaveFlags : int { None = 0, SpawnsNewPickups = 1 };
FLAG_SET(eWaveFlags)

enum class eEnemy : int; // Data/eEnemy.h

// These are plain numbers from 0 to 2, not bits, although PetDef::IgnoreLocations keeps a bit for
// each.
enum class eEnemyLocation : int { Low, Middle, High };

// The next free bit is 128.
enum class eEnemyFlags : int {
    None = 0,
    Boss = 1,
    Miniboss = 2,
    CanGetKnocked = 4,
    HideHealthBar = 8,
    HasGibs = 16,
    FlipColliderOnKO = 32, // when the enemy lies, his hit box is as wide as it was high
    StaticShadow = 64,
};
FLAG_SET(eEnemyFlags)

enum class eBossEntrance : int { Container, JumpDown, Walkin };

// ---- The fighter

enum class eAttackType : int {
    // Has to stay the lowest value, because PickupDef::GetAttack tests for a second attack with
    // "greater than None".
    None,
    LowKickRight,
    LowKickLeft,
    LowKickSweep,
    MidPunchLeft,
    MidPunchRight,
    MidKick,
    HighKickJump,
    HighKickHurricane,
    Uppercut_1,
    Uppercut_2,
    HighKickBack,
    Headbutt,
    PalmStrikes,
    TripleKick,
    SupermanPunch,
    BaseballBat,
    NuclearKnuckles,
    FireBreath,
    ElectrixKick_1,
    ElectrixKick_2,
    CandyCaneBat,
    Count,
};

enum class eAttackFlags : int { None = 0, SpecialAttack = 1, CausesThrust = 2 };
FLAG_SET(eAttackFlags)

enum class eDashType : int {
    PlayerDeath,
    FireballOutline,
    FireballTrail,
    Shuriken,
    SpecialAttack,
    PlayerDash,
    PlayerAbility,
    PoisonBomb,
    PlayerRun,
    PupJump,
    SamuraiDash,
    ElfRoll,
    GingerThrow,
    NunchukFury,
    BlazingSword,
    LightArrow,
    Count,
};

// The fixed underlying type lets other code hold and pass the enumeration after this declaration
// alone. Using its names takes the header with the definition, which must state int as well.
enum class ePickup : int; // Data/ePickup.h
enum class ePickupKind : int { None, AttackItem, SpecialItem };

enum class eAbility : int; // Data/eAbility.h

enum class eAbilityTier : int { Fist, Feet, Mind, Super, Count };
enum class eAbilityUnlock : int { NeverUnlock, AtPlayerLevel, AtBeltLevel, Purchased };

// There is no None, and 0 is Teleport, so "any scroll" needs a number outside the enumeration, as
// the -1 in QuestDef. A new scroll also needs a case in ScrollDef::GetUncachedDesc, or its
// description stays empty.
enum class eScroll : int { Teleport, Revive, Fury, Gold, AbCooldown, SpeedUp, RegenHP, Count };

// ---- Pets

enum class ePet : int; // Data/ePet.h

// Some names also occur in eDashType with other numbers: ElfRoll is 7 here and 11 there.
enum class ePetAbility : int {
    None,
    DoggyJumpKick,
    ChickKickMadness,
    RobotMagnet,
    DragonGeyser,
    SkeletonHeadThrow,
    SamuraiCharge,
    ElfRoll,
    GingerCaneThrow,
    BlazingSword,
    NunchukFury,
    SuperSaian,
    FireStorm,
    PlasmaBall,
    Replusar,
};

// PetDef::GetLockText adds 1 to the value, so these four use pet_lock_1 to pet_lock_4, and a fifth
// would need pet_lock_5.
enum class ePetUnlock : int { InCardPack, PromoExclusive, EventExclusive, ExclusiveToCardPack };
enum class ePetShadow : int { Bounds, Static, AbilityOffset };
enum class ePetAttackSoundMethod : int { Random, Linked };

// ---- Gear

enum class eGearType : int { Head, Shirt, Pants, Count };

enum class eGearSubtype : int; // Data/eGearSubtype.h

enum class eCostume : int; // Data/eCostume.h

enum class ePerkCondition : int { None };

// ---- Progress

enum class eMasteryReward : int { Chest, Scroll };
enum class eChestType : int { Mastery, Miniboss, Boss, AdNormal, AdSuper, Generic, Count };

// Normal is 0 here, while AdNormal is 3 in eChestType and ChestAdNormal is 2 in eActionItem, so a
// cast does not turn one into another.
enum class eAdChest : int { Normal, Super, Count };
enum class eActionItem : int { None, SpecialOffer, ChestAdNormal, ChestAdSuper, EventBundle, TieredBundle, Count };
enum class eSlotFlags : int { Nothing = 0, NoDuplicates = 1, Sticky = 2, Saved = 4 };
FLAG_SET(eSlotFlags)

enum class eAchType : int { ReachWave, KillBoss, ReachHitStreak, Master, CollectGold, UpgradeGear, JuggleEnemy, Count };

// The type decides how QuestDef::TargetSubValue is read. A new type whose text names its target
// needs a case in QuestDef::FillTarget, or the placeholder stays in the text.
enum class eQuest : int {
    KillEnemy,
    KillMiniboss,
    KillBoss,
    UseScroll,
    UsePickup,
    UseAbility,
    ClearWaves,
    UseSpecialAttack,
    UpgradeGear,
    Master,
    ReachHitStreak,
};
enum class eQuestDifficulty : int { Easy, Medium, Hard, Count };
// Chooses whether QuestDef::ConditionValue is an eLevel, an eEnemy or an eSpecialEvent.
enum class eQuestCondition : int { None, InLevel, OnEnemy, InEvent };

enum class eSecret : int { HeroFace, GuestA, GuestB, Count };
enum class eCharacter : int { Sensei, DrZ, Count };

enum class eStat : int {
    EnemiesKilled,
    MinibossesKilled,
    BossesKilled,
    WavesCleared,
    CombosDone,
    AbilitiesUsed,
    ScrollsUsed,
    GoldEarned,
    HighestStreak,
    TotalUpgrades,
    TotalDeaths,
    HighestWave,
    PlayTime,
    SessionCount,
    Count,
};

enum class eTip : int {
    GearUpgrades,
    Abilities,
    SpecialAttacks,
    Mastery_1,
    Mastery_2,
    Scrolls,
    DrZIntro,
    DrZBigBoss,
    DrZFrenzy,
    GearUpgradesReminder,
    GearPerks,
    BossBegin,
    Pickups,
    WaveRewards,
    SidekickPromo,
    Costumes,
    Count,
};
enum class eTipFlags : int { None = 0, Repeatable = 1 };
FLAG_SET(eTipFlags)

enum class eGiftType : int {
    // The numbering is separate from eReward and from the order there: Pet is 7 here and 6 there.
    Gold,
    Gems,
    MP,
    PlayerLevel,
    BeltLevel,
    Gear,
    Scroll,
    Pet,
    Ads,
    StoreItem,
    Costume,
    Tokens,
    Title,
    Message,
    Count,
};
enum class eGiftOperation : int { Add, Set };

// ---- Texts and colours

enum class eLanguage : int { English, French, Italian, German, Spanish, Russian, Chinese, Korean, Portuguese, Japanese, Count };
enum class eFontType : int { Default, Other, Sonic, Count };

enum class eColor : int {
    Black,
    White,
    Red,
    Green,
    Blue,
    // The three rarity colours stand in the order of eRarity, so Rarity_Common (5) plus Epic (2)
    // is Rarity_Epic (7).
    Rarity_Common,
    Rarity_Rare,
    Rarity_Epic,
    Box_Blue_Dark,
    Box_Blue_Light,
    Yellow,
    Orange,
    Cyan,
    Purple,
    Magenta,
    Count,
};
