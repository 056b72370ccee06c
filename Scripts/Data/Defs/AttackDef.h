#pragma once
#include "Data/DamageParams.h"
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/eAnimTag.h"
#include "Util/eDirection.h"

// One attack of the fighter: combo blows, special attacks and the blows of street weapons.
struct AttackDef : BaseDef {
    static constexpr float DEFAULT_COMBAT_RANGE_X1 = 20;
    static constexpr float DEFAULT_COMBAT_RANGE_X2 = 56;
    static constexpr float DEFAULT_COMBAT_RANGE_X3 = 140;

    eAttackType Type = eAttackType::None;
    eAttackFlags DataFlags = eAttackFlags::None;
    float DamageMul = 0;   // the damage is ATK times this; or, if SEDamageMul is set, ATK plus INT times this
    float SEDamageMul = 0; // factor of INT, for each tick of the status effect
    eAnimTag AttackAnim = eAnimTag::Nothing;
    Vec2 AttackColSize{1, 1};
    eDirection Direction = eDirection::None;
    eAnimTag EffectAnim = eAnimTag::Nothing; // played in step with the attack
    eAudio AttackSFX = eAudio::None;
    int ReqPlayerLevel = 1;
    int PickupId = 0; // the ePickup whose charges it uses
    Vec2 Contact;     // where the fist or foot hits, from the fighter's feet: a star appears there; (0, 0): no star
    DamageParams dp;  // copied into every swing
    // Distances to the nearest enemy: the fighter hits up to x, dashes from y to z, and otherwise runs.
    Vec3 Range{DEFAULT_COMBAT_RANGE_X1, DEFAULT_COMBAT_RANGE_X2, DEFAULT_COMBAT_RANGE_X3};

    static Ref<AttackDef> Get(eAttackType attack);
    bool IsSpecial() const { return HasFlag(DataFlags, eAttackFlags::SpecialAttack); }
    bool IsLocked() const; // compares with the player's level or, within an event, with his level in the event

    Ref<Sprite> GetUncachedIcon() override;
    std::string GetUncachedDesc() override;
    std::string GetUncachedName() override;
    std::string ToString() const override;
};

struct GameAttackData : ZintObject {
    List<Ref<AttackDef>> Items; // by eAttackType
    List<Ref<AttackDef>> NormalAttacks;
    List<Ref<AttackDef>> SpecialAttacks;

    Ref<AttackDef> GetAtPlayerLevel(int playerLevel) const; // the first attack that is unlocked at exactly this level
};
