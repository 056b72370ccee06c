#include "Combat/Player/PlayerInst.h"
#include "Combat/Abilities/AbilityBoomBox.h"
#include "Combat/Abilities/AbilityCandyCane.h"
#include "Combat/Abilities/AbilityCandyShatter.h"
#include "Combat/Abilities/AbilityDashForward.h"
#include "Combat/Abilities/AbilityEarthShatter.h"
#include "Combat/Abilities/AbilityFireball.h"
#include "Combat/Abilities/AbilityIceStrike.h"
#include "Combat/Abilities/AbilityLightning.h"
#include "Combat/Abilities/AbilityPoisonBomb.h"
#include "Combat/Abilities/AbilityPowerSlide.h"
#include "Combat/Abilities/AbilityPresentBomb.h"
#include "Combat/Abilities/AbilityPumpkinBomb.h"
#include "Combat/Abilities/AbilityShadowKick.h"
#include "Combat/Abilities/AbilityShuriken.h"
#include "Combat/Abilities/AbilitySuper.h"
#include "Combat/Abilities/AbilityThrowBall.h"
#include "Combat/Abilities/AbilityThrowContext.h"
#include "Combat/Abilities/AbilityThrowCucumber.h"
#include "Combat/Abilities/AbilityTornadoKick.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Data/GameParams.h"
#include "Game/GameInst.h"
#include "Game/World/AudioDataAsset.h"
#include "Util/ZintRandom.h"

// Makes each ability with the damage of its hits. If it strikes with the fighter's body, that damage goes into DamageContext.

constexpr float BodyBlowCritMul = 2; // factor for the chance of a critical hit by power slide and shadow kick
constexpr float BoomBoxDamage = 666.666f;
constexpr float StarShare = 0.1f; // of the shurikens' damage, for each of the three

static float Draw(int from, int to)
{
    return float(ZintRandom::Inclusive(from, to));
}

static void AddStatus(DamageParams& dp, eStatusEffect effect, float share, float duration, float tickRate)
{
    dp.SetStatusEffect(effect, dp.DamageAmount * share, duration, tickRate, 0, eDamageFlags::None, 0);
}

static DamageParams KnockOut(float damage, Vec2 force)
{
    DamageParams dp(damage);
    dp.KOChance = 1;
    dp.KOForce = force;
    return dp;
}

static DamageParams Repeating(float damage, eDamageFlags flags)
{
    DamageParams dp(damage);
    dp.Version = -1;
    dp.Flags = flags;
    return dp;
}

// Thrown and planted things

static Ref<AbilityInst> MakeFireball(float damage, float facing)
{
    DamageParams dp = KnockOut(damage, {facing * Draw(135, 165), Draw(140, 180)});
    AddStatus(dp, eStatusEffect::Burn, 0.15f, 4, 0.75f);
    return New<AbilityFireball>(eProjectile::Fireball, dp);
}

static Ref<AbilityInst> MakeIceball(float damage)
{
    DamageParams dp(damage);
    AddStatus(dp, eStatusEffect::Freeze, 0, 4.666f, 0);
    return New<AbilityFireball>(eProjectile::Iceball, dp);
}

static Ref<AbilityInst> MakeSpiderball(float damage, float facing)
{
    DamageParams dp = KnockOut(damage, {-facing * Draw(40, 80), Draw(300, 600)});
    dp.Bounce |= eBounceFlags::BounceY;
    dp.HitSFX = eAudio::AbilitySpiderBallImpact;
    AddStatus(dp, eStatusEffect::SpiderBite, 0.05f, 32, 1);
    return New<AbilityFireball>(eProjectile::Spiderball, dp);
}

static Ref<AbilityInst> MakeShurikens(float damage)
{
    DamageParams dp = Repeating(damage * StarShare, eDamageFlags::IgnoreKO | eDamageFlags::AlignKOForce);
    dp.HitSFX = eAudio::BattleHit_5;
    dp.HitFX = eSpawnable::HitSpark_4;
    dp.DamageRate = 0.4f;
    dp.PushBackAmount = 10;
    dp.Shake = eCameraShake::Slight;
    return New<AbilityShuriken>(dp);
}

static Ref<AbilityInst> MakeCandyCane(float damage)
{
    DamageParams dp = Repeating(damage, eDamageFlags::IgnoreKO);
    dp.HitSFX = eAudio::BattleHit_5;
    dp.HitFX = eSpawnable::HitSpark_4;
    dp.KOChance = 0.2f;
    dp.KOForce = {120, 300};
    dp.KOVariance = {0.85f, 0.9f};
    dp.Bounce |= eBounceFlags::BounceX;
    dp.PushBackAmount = -3;
    AddStatus(dp, eStatusEffect::Freeze, 0.025f, 3.2f, 0.85f);
    return New<AbilityCandyCane>(dp);
}

static Ref<AbilityInst> MakePoisonBomb(float damage)
{
    DamageParams dp = KnockOut(damage, {});
    dp.Flags = eDamageFlags::IgnoreHitStreak;
    AddStatus(dp, eStatusEffect::Poison, 0.015f, 3, 0.75f);
    return New<AbilityPoisonBomb>(dp);
}

template <class Bomb> static Ref<AbilityInst> MakePlantedBomb(float damage, eStatusEffect effect)
{
    DamageParams dp = KnockOut(damage, {50, 325});
    dp.KOVariance = {0.9f, 0.9f};
    dp.Shake = eCameraShake::Powerful;
    dp.Flags = eDamageFlags::IgnoreHitStreak | eDamageFlags::AlignKOForce;
    AddStatus(dp, effect, 0.03f, 4, 0.75f);
    return New<Bomb>(dp);
}

// Strikes

static Ref<AbilityInst> MakeLightning(float damage)
{
    DamageParams dp = Repeating(damage, eDamageFlags::IgnoreKO);
    AddStatus(dp, eStatusEffect::Electric, 0.025f, 3.2f, 0.25f);
    return New<AbilityLightning>(dp);
}

static Ref<AbilityInst> MakeIceStrike(float damage)
{
    DamageParams dp = Repeating(damage, eDamageFlags::None);
    AddStatus(dp, eStatusEffect::Freeze, 0.1f, 5.8f, 1.2f);
    return New<AbilityIceStrike>(dp);
}

static Ref<AbilityInst> MakeEarthShatter(PlayerInst& player, float damage, float facing)
{
    return New<AbilityEarthShatter>(player.SetDamageContext(KnockOut(damage, {facing * Draw(35, 45), Draw(245, 285)})));
}

static Ref<AbilityInst> MakeCandyShatter(PlayerInst& player, float damage)
{
    DamageParams dp = KnockOut(damage, {Draw(35, 45), Draw(245, 285)});
    dp.Flags = eDamageFlags::AlignKOForce;
    player.SetDamageContext(dp);
    player.DamageContext.AttackerFacing = 0;
    const int count = ZintRandom::Inclusive(10, 12);
    return New<AbilityCandyShatter>(2 * damage / float(count), count);
}

// Blows with the fighter's body

static const DamageParams& SetBodyBlow(PlayerInst& player, float damage, Vec2 force, eSpawnable hitFX, eCameraShake shake)
{
    eDamageFlags flags = eDamageFlags::None;
    player.TryCritDamage(damage, flags, BodyBlowCritMul);
    DamageParams dp = KnockOut(damage, force);
    dp.Flags = flags;
    dp.HitSFX = PlayerInst::RandomSFX(eAudioFlags::Punch);
    dp.HitFX = hitFX;
    dp.Shake = shake;
    return player.SetDamageContext(dp);
}

static Ref<AbilityInst> MakePowerSlide(PlayerInst& player, float damage, float facing)
{
    const Vec2 force{facing * -10, Draw(275, 300)};
    return New<AbilityPowerSlide>(SetBodyBlow(player, damage, force, eSpawnable::HitSpark_1, eCameraShake::Powerful));
}

static Ref<AbilityInst> MakeShadowKick(PlayerInst& player, float damage, float facing)
{
    SetBodyBlow(player, damage, {facing * Draw(100, 150), Draw(150, 200)}, eSpawnable::HitSpark_6, eCameraShake::SuperPowerful);
    return New<AbilityShadowKick>();
}

static Ref<AbilityInst> MakeTornadoKick(PlayerInst& player, float damage)
{
    DamageParams dp = KnockOut(damage, GameCode::Game->KOForceDefault);
    dp.Flags = eDamageFlags::AlignKOForce;
    dp.Shake = eCameraShake::Powerful;
    return New<AbilityTornadoKick>(player.SetDamageContext(dp));
}

static Ref<AbilityInst> MakeBoomBox(PlayerInst& player)
{
    DamageParams dp = KnockOut(BoomBoxDamage, {});
    dp.HitSFX = PlayerInst::RandomSFX(eAudioFlags::SonicHit);
    dp.HitFX = eSpawnable::HitSpark_6;
    dp.Shake = eCameraShake::Standard;
    dp.Bounce = eBounceFlags::BounceXY | eBounceFlags::DeathOnKO;
    player.SetDamageContext(dp);
    return New<AbilityBoomBox>();
}

Ref<AbilityInst> PlayerInst::MakeAbility(const AbilityContext& context)
{
    const float damage = GetAbilityDamage(context.Type);
    const float facing = float(Facing());
    const Ref<AbilityThrowContext> thrown = FindInstance<AbilityThrowContext>(context.TargetId);
    // clang-format off
    switch (context.Type) {
    case eAbility::Fireball:      return MakeFireball(damage, facing);
    case eAbility::Iceball:       return MakeIceball(damage);
    case eAbility::Spiderball:    return MakeSpiderball(damage, facing);
    case eAbility::Shurikens:     return MakeShurikens(damage);
    case eAbility::CandyCane:     return MakeCandyCane(damage);
    case eAbility::PoisonBomb:    return MakePoisonBomb(damage);
    case eAbility::PumpkinBomb:   return MakePlantedBomb<AbilityPumpkinBomb>(damage, eStatusEffect::Burn);
    case eAbility::PresentBomb:   return MakePlantedBomb<AbilityPresentBomb>(damage, eStatusEffect::Freeze);
    case eAbility::Lightning:     return MakeLightning(damage);
    case eAbility::IceStrike:     return MakeIceStrike(damage);
    case eAbility::EarthShatter:  return MakeEarthShatter(*this, damage, facing);
    case eAbility::CandyShatter:  return MakeCandyShatter(*this, damage);
    case eAbility::PowerSlide:    return MakePowerSlide(*this, damage, facing);
    case eAbility::ShadowKick:    return MakeShadowKick(*this, damage, facing);
    case eAbility::TornadoKick:   return MakeTornadoKick(*this, damage);
    case eAbility::BoomBox:       return MakeBoomBox(*this);
    case eAbility::DashForward:   return New<AbilityDashForward>(FindInstance<EnemyInst>(context.TargetId), context.Direction, dashTime);
    case eAbility::ThrowBall:     return thrown ? New<AbilityThrowBall>(thrown->Pickup, thrown->Target) : nullptr;
    case eAbility::ThrowCucumber: return thrown ? New<AbilityThrowCucumber>(thrown->Pickup) : nullptr;
    case eAbility::PathOfTheTiger:
    case eAbility::PathOfTheDragon:
    case eAbility::PathOfTheSnake:
    case eAbility::PathOfTheBat:
    case eAbility::PathOfChristmas:
    case eAbility::Mastery:       return AbilitySuper::Make(context.Type, damage);
    case eAbility::None:
    case eAbility::Count:         break;
    }
    // clang-format on
    return nullptr;
}
