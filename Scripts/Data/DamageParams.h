#pragma once
#include "Core/Color.h"
#include "Core/Flags.h"
#include "Core/Vec.h"
#include "Data/eAudio.h"
#include "Data/eSpawnable.h"

enum class eDamageFlags : int {
    None = 0,
    Forced = 1,
    OneHitKill = 2,
    Critical = 4,
    SlowmoKO = 8,
    IgnoreHitStreak = 16,
    KnockOnlyIfAirborne = 32,
    IgnoreDamageText = 64,
    IgnoreGoldDrop = 128,
    IgnoreKO = 256,
    AlignKOForce = 512,
    IgnoreXP = 1024,
    PullTowardsAttacker = 2048,
    PercentageBased = 4096,
    StayWithinForceRange = 8192,
    IgnoreDamageFlash = 16384,
    FactorEnemyDirection = 32768,
    PushAwayFromAttacker = 65536,
};
FLAG_SET(eDamageFlags)

enum class eCameraShake : int { None, Slight, Standard, Powerful, SuperPowerful };

enum class eBounceFlags : int { None = 0, BounceX = 1, BounceY = 2, BounceXY = 3, DeathOnKO = 4, DeathOnBounce = 8 };
FLAG_SET(eBounceFlags)

enum class eStatusEffect : int {
    None = 0,
    Attribute = 0,
    Freeze = 1,
    Burn = 2,
    Poison = 4,
    Electric = 8,
    SpiderBite = 16,
    Vampire = 32
};
FLAG_SET(eStatusEffect)

// One hit, or one area blast.
struct DamageParams {
    float DamageAmount = 0; // before the receiver's mitigation
    Vec2 DamagePoint;
    float DamageRate = 0; // seconds between two hits of a repeating source
    eDamageFlags Flags = eDamageFlags::None;
    int AttackerId = 0; // 0 or less: no attacker
    float AttackerFacing = 0;
    int64_t Version = 0; // An enemy takes each version once. -1: a repeating source, which may hit him again after DamageRate.
    eAudio HitSFX = eAudio::None;
    eSpawnable HitFX = eSpawnable::None;
    eSpawnable HitFXEndRange = eSpawnable::None; // if set, the effect is drawn at random from HitFX up to this one
    Color HitFXColor;
    float KOChance = 0;
    Vec2 KOForce;
    Vec2 KOVariance;
    float KORate = 0; // seconds between two knock-outs
    eCameraShake Shake = eCameraShake::None;
    eBounceFlags Bounce = eBounceFlags::None;
    eStatusEffect SEType = eStatusEffect::None;
    float SEDamage = 0; // for each tick
    float SEDuration = 0;
    float SETickRate = 0;
    float SEPushBack = 0;
    eDamageFlags SEFlags = eDamageFlags::None;
    int SESourceId = 0;
    float PushBackAmount = 0;
    float PushBackVariance = 0;
    float GibsChance = 0;
    float GibsSlowmoRate = 0;

    DamageParams() = default; // all zero: no hit at all
    explicit DamageParams(float amount)
        : DamageAmount(amount)
        , DamageRate(0.1f)
        , HitFXColor(Color::White())
        , KOVariance{1, 1}
        , KORate(0.1f)
        , Bounce(eBounceFlags::DeathOnKO)
        , GibsSlowmoRate(4)
    {
        UpdateVersion();
    }

    void UpdateVersion() { Version = ++VersionCounter; } // after this, the same enemy can be hit again
    void SetFlag(eDamageFlags flag, bool value) { Flags = value ? Flags | flag : Flags & ~flag; }
    bool HasFlag(eDamageFlags flags) const { return HasAnyFlag(Flags, flags); } // Returns true if any of these flags is set.
    void SetStatusEffect(
        eStatusEffect type, float damage, float duration, float tickRate, float pushBack, eDamageFlags flags, int sourceId);
    void ClearStatusEffect() { SetStatusEffect(eStatusEffect::None, 0, 0, 0, 0, eDamageFlags::None, 0); }
    void SetPushDirection(int direction) { PushBackAmount = std::abs(PushBackAmount) * float(direction); }
    eSpawnable GetHitFX() const;
    Vec2 GetAttackerPosition() const; // Returns (0, 0) if there is no attacker, or he is gone.

    inline static int64_t VersionCounter = 0;
};
