#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/GameParams.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/GameAch.h"
#include "Game/Economy/Gold.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Juice/ColorJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/NumericModifierJuice.h"
#include "Presentation/Views/UICmpBarRefs.h"
#include "Render/SpriteRenderer.h"
#include "Util/GameMath.h"
#include "Util/ZintBoundsExtensions.h"

constexpr float HitVoiceVolume = 0.55f;
constexpr float HitVoicePause = 1.5f;
constexpr float DeathVoicePause = 1.75f;
constexpr float HitSoundVolume = 0.75f;
constexpr float HitSoundPause = 0.1f;
constexpr float ExplosionFXPause = 2;
constexpr int HitFXOrder = 4;
constexpr float PullDistance = 16; // an enemy that is pulled stops this far from the attacker
constexpr float DeathTime = 1.5f;
constexpr float SlowDeathTime = 2.5f;
constexpr float FrozenDamageMul = 1.2f;
constexpr float ShatterDamageMul = 4; // for abilities that break ice
constexpr float SpiderBurstRadius = 100;

struct CoinRange {
    int Min;
    int Max;
};
constexpr CoinRange BossCoins{24, 32};
constexpr CoinRange MinibossCoins{10, 18};
constexpr CoinRange EnemyCoins{1, 6};

static float SignOf(float value)
{
    return value >= 0 ? 1.f : -1.f;
}

bool EnemyInst::CanTakeDamage(const DamageParams& dp)
{
    if (dp.HasFlag(eDamageFlags::Forced))
        return true;
    const bool isNew = dp.Version > 0 ? std::ranges::count(ExpiredDPList, dp.Version) == 0
                                      : dp.Version == -1 && GameCode::CheckTime(LastDamageTime, dp.DamageRate);
    return isNew && !IsDead() && !GameCode::Game->IsCutscene() && !IsInvincible;
}

bool EnemyInst::TakeDamage(DamageParams dp)
{
    if (!CanTakeDamage(dp))
        return false;
    if (dp.Version > 0 && std::ranges::count(ExpiredDPList, dp.Version) == 0) // a forced hit may come again with the same version
        ExpiredDPList.push_back(dp.Version);
    GameInst& game = *GameCode::Game;
    if (dp.SEType != eStatusEffect::None) { // first, so that a freezing blow already hits a frozen enemy
        const bool isHalved = dp.SEType == eStatusEffect::Freeze && IsBOMB();
        game.AddStatusEffect(this, dp.SEType, dp.SEDamage, isHalved ? dp.SEDuration / 2 : dp.SEDuration, dp.SETickRate,
            dp.SEPushBack, dp.SEFlags, dp.SESourceId);
    }
    if (DamageJuice)
        DamageJuice->TargetColor = GetFlashColor();
    const float amount = GetMitigatedAmount(dp);
    if (dp.AttackerId == game.Player->InstanceId() && IsAirborne())
        game.Ach->Tick(eAchType::JuggleEnemy, 1);

    if (dp.HasFlag(eDamageFlags::OneHitKill))
        SetHealth(0);
    else
        ModHealth(-amount);
    if (Health != 0)
        ReactToHit(dp);
    else {
        Die(dp);
        if (!dp.HasFlag(eDamageFlags::IgnoreGoldDrop))
            DropGold();
    }

    if (!dp.HasFlag(eDamageFlags::IgnoreDamageFlash) && DamageJuice)
        GameCode::JuiceAddAndBegin(DamageJuice);
    if (!HasFlag(int(eEnemyFlags::HideHealthBar)) && HealthBarJuice && HealthBarUI) {
        GameCode::JuiceAddAndBegin(HealthBarJuice);
        HealthBarUI->HitTime = game.FrameTimeUnscaled;
    }
    SpawnHitFX(dp);
    game.Audio->PlayAtMostEvery(HitSoundPause, dp.HitSFX, HitSoundVolume);
    game.Audio->PlayAtMostEvery(HitVoicePause, Data->HitSFX, HitVoiceVolume);
    if (dp.Shake != eCameraShake::None)
        game.Camera->Shake(dp.Shake);
    return true;
}

Color EnemyInst::GetFlashColor() const
{
    if (IsFrozen())
        return Colors::Blue;
    if (IsBurning())
        return Colors::Orange;
    if (IsPoisoned())
        return Colors::Green;
    return IsElectric() ? Colors::Purple : Colors::Red;
}

float EnemyInst::GetMitigatedAmount(const DamageParams& dp)
{
    if (dp.HasFlag(eDamageFlags::PercentageBased))
        return dp.DamageAmount * Health;
    float damage = dp.DamageAmount;
    if (IsFrozen()) {
        const PlayerInst& player = *GameCode::Game->Player;
        const bool isShattering
            = IsNormal() && (player.IsAbilityActive(eAbility::PowerSlide) || player.IsAbilityActive(eAbility::ShadowKick));
        damage *= isShattering ? ShatterDamageMul : FrozenDamageMul;
    }
    if (const float defence = GetDefence(); defence > 0)
        damage = damage * damage / (damage + defence);
    return damage * GameCode::Game->PlayerATKMul;
}

// A hit that the enemy survives

void EnemyInst::ReactToHit(DamageParams& dp)
{
    if (CanGetKnocked(dp)) {
        AlignKOForce(dp);
        Knockdown(dp.KOForce, dp.HasFlag(eDamageFlags::SlowmoKO), dp.Bounce);
        return;
    }
    if (IsKnocked())
        return;
    if (dp.PushBackAmount != 0) {
        const float push = GetPushBack(dp);
        if (GameCode::CheckTime(LastPushTime, Data->PushBackDelay))
            ModX(push);
    }
    if (GameCode::CheckTime(LastHitTime, Data->HitAnimDelay) && !BodyAnim.IsPlayingTag(eAnimTag::Attack)) {
        GameCode::Game->Audio->PlayAtMostEvery(HitVoicePause, Data->HitSFX, HitVoiceVolume);
        PlayHitAnimation();
    }
}

float EnemyInst::GetPushBack(const DamageParams& dp) const
{
    float push = GameCode::GetVarriedForce(dp.PushBackAmount, dp.PushBackVariance);
    if (dp.HasFlag(eDamageFlags::AlignKOForce))
        push = std::abs(push) * dp.AttackerFacing;
    if (!dp.HasFlag(eDamageFlags::PullTowardsAttacker | eDamageFlags::PushAwayFromAttacker))
        return push;
    const float gap = dp.GetAttackerPosition().x - Position().x;
    if (dp.HasFlag(eDamageFlags::PullTowardsAttacker))
        push = std::abs(push) > std::abs(gap) - PullDistance ? 0 : std::abs(push) * SignOf(gap);
    return dp.HasFlag(eDamageFlags::PushAwayFromAttacker) ? std::abs(push) * SignOf(-gap) : push;
}

bool EnemyInst::CanGetKnocked(const DamageParams& dp)
{
    // CheckTime starts the pause between knock-outs again, even if the random chance below then fails.
    if (dp.HasFlag(eDamageFlags::IgnoreKO) || !Data->CanGetKnocked() || !GameCode::CheckTime(LastKOTime, dp.KORate))
        return false;
    if (dp.HasFlag(eDamageFlags::Critical))
        return true;
    if (dp.HasFlag(eDamageFlags::KnockOnlyIfAirborne))
        return IsAirborne();
    return ZintRandom::RollChance(dp.KOChance < 1 ? dp.KOChance * GameParams::KOChanceMul : dp.KOChance);
}

void EnemyInst::AlignKOForce(DamageParams& dp) const
{
    if (!dp.HasFlag(eDamageFlags::AlignKOForce))
        return;
    if (dp.AttackerFacing == 0)
        dp.AttackerFacing = -float(Facing());
    dp.KOForce.x = dp.AttackerFacing * std::abs(dp.KOForce.x);
}

void EnemyInst::PlayHitAnimation()
{
    if (HitAnim == eAnimTag::Nothing)
        HitAnim = BodyAnim.Storage && BodyAnim.Storage->HasClip(eAnimTag::Hit) ? eAnimTag::Hit : eAnimTag::Idle;
    const float stunned = ZintRandom::RandomValue(GameParams::EnemyIdleTime);
    const bool isSecondBlow = BodyAnim.IsPlayingTag(eAnimTag::Hit_1) && BodyAnim.Storage->HasClip(eAnimTag::Hit_2);
    SetIdle(isSecondBlow ? eAnimTag::Hit_2 : HitAnim,
        GameCode::Game->Player->IsAbilityActive(eAbility::PathOfTheTiger) ? stunned * 2 : stunned);
}

// Returns the clip of a hit's spark; empty: the effect's own. HitSpark_4 comes from stars and pets, many at once, so it is small.
static const char* ClipOf(eSpawnable spark, bool isIcy)
{
    if (spark == eSpawnable::HitSpark_4)
        return "Nick";
    return !isIcy ? "" : spark == eSpawnable::HitSpark_2 ? "IceSpark_2" : spark == eSpawnable::HitSpark_3 ? "IceSpark_3" : "";
}

void EnemyInst::SpawnHitFX(const DamageParams& dp)
{
    eSpawnable effect = dp.GetHitFX();
    if (int(effect) <= 0)
        return;
    if (effect == eSpawnable::Explosion && !GameCode::CheckTime(GameCode::Game->LastKillHitFXTime, ExplosionFXPause))
        effect = eSpawnable::Smoke_1;
    const float direction = dp.AttackerFacing != 0 ? dp.AttackerFacing : -float(Facing()); // sparks fly away from the blow
    GameCode::Game->SpawnItem(effect, dp.DamagePoint,
        {.ClipName = ClipOf(effect, dp.SEType == eStatusEffect::Freeze),
            .AnimSpeed = 2,
            .Shift = Shift(),
            .Color = dp.HitFXColor,
            .SortOrder = BodySortOrder() + HitFXOrder,
            .IsFlipped = direction < 0});
}

// A hit that kills the enemy

void EnemyInst::Die(DamageParams& dp)
{
    GameInst& game = *GameCode::Game;
    eAudio voice = Data->DeathSFX;
    if (IsFrozen()) {
        StateTimer = 0;
        IceShatter();
    } else {
        if (Data->HasGibs() && ZintRandom::RollChance(dp.GibsChance)) {
            StateTimer = 0;
            GibsShatter(dp.GibsSlowmoRate >= 0 && GameCode::CheckTime2(game.LastKillSlowmoTime, dp.GibsSlowmoRate), 1, 1);
            SetBodyIsVisible(false);
            voice = eAudio::EnemyGib;
        } else {
            const bool isSlow = dp.HasFlag(eDamageFlags::SlowmoKO);
            StateTimer = isSlow ? SlowDeathTime : DeathTime;
            FlickerTimer = StateTimer / 2;
            AlignKOForce(dp);
            SetKOForce(dp.KOForce, isSlow, dp.Bounce, dp.HasFlag(eDamageFlags::FactorEnemyDirection), dp.AttackerFacing);
        }
        game.Camera->Shake(1, 0.15f, eTime::Real);
    }
    if (IsSpiderBite())
        BurstSpiders();
    game.Audio->PlayAtMostEvery(DeathVoicePause, voice, HitVoiceVolume);
    game.Battle->OnEnemyDied(this, dp);
}

void EnemyInst::BurstSpiders()
{
    GameInst& game = *GameCode::Game;
    DamageParams burst(game.Player->GetAbilityDamage(eAbility::Spiderball) * 0.1f);
    burst.Flags = eDamageFlags::IgnoreHitStreak | eDamageFlags::AlignKOForce;
    burst.PushBackAmount = float(ZintRandom::Inclusive(15, 20));
    game.Battle->DamageEnemiesInRadius(Position(), SpiderBurstRadius, burst);
}

void EnemyInst::DropGold()
{
    GameInst& game = *GameCode::Game;
    const float share = game.Player->GetAttribValue(eAttrib::GoldRateOnline);
    const uint64_t gold = Round<uint64_t>(double(GameCode::GetEnemyGoldDrop(Level, game.IsInsideEvent())) * share);
    game.IncreaseCurrency(eCurrency::Gold, gold, eRewardSource::GoldDrop, {.UpdateUI = false, .UseCap = true});
    game.Ach->Tick(eAchType::CollectGold, gold);

    const CoinRange range = IsBoss() ? BossCoins : IsMiniboss() ? MinibossCoins : EnemyCoins;
    const int coins = int(std::min<uint64_t>(uint64_t(ZintRandom::Inclusive(range.Min, range.Max)), gold));
    game.Audio->PlayAtMostEvery(0.01f, eAudio::UISpendGold_1);
    GameCode::JuiceCoinDrop(coins, TopCenter(BodyBounds()).XY() + Shift());
}
