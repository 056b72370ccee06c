#include "Combat/Player/PlayerInst.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/ColorJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ListPool.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintTransformExtensions.h"

constexpr float DefenceShare = 0.1f; // of the maximum health
constexpr float AutopilotMitigation = 0.65f;
constexpr float SuperMitigation = 0.6f;

constexpr float HurtVoicePause = 1.35f;
constexpr float HitShake = 0.5f, HitShakeTime = 0.2f;
constexpr int DodgeTexts = 2;
constexpr int DodgeTextSize = 7;
constexpr int DodgeTextRise = 4;
constexpr float HealFlashTime = 0.5f;
constexpr int HealFXOrder = 10;

constexpr float DownAfter = 0.8f;

// Defence

float PlayerInst::GetDefence()
{
    return DefenceShare * GetMaxHealth() * (1 + GetAttribValue(eAttrib::DEF));
}

float PlayerInst::GetMitigatedDamage(float damage)
{
    const float defence = GetDefence();
    if (defence > 0)
        damage *= damage / (defence + damage);
    if (Auto->IsActive())
        damage *= AutopilotMitigation;
    if (IsSuperActive())
        damage *= SuperMitigation;
    return GameCode::Game->IsTutorial() ? ReduceTutorialDamage(damage) : damage;
}

// The fighter must not die in the tutorial: the weaker he is, the softer the blows, and a deadly one does no damage.
float PlayerInst::ReduceTutorialDamage(float damage) const
{
    const float health = GetHealthPercent();
    damage *= 0.5f;
    if (health <= 0.5f)
        damage *= 0.25f;
    if (health <= 0.1f)
        damage *= 0.01f;
    return Health < damage ? 0 : damage;
}

// Being hit

bool PlayerInst::CanTakeDamage(const DamageParams& dp)
{
    return dp.HasFlag(eDamageFlags::Forced) || (!IsInvincible() && !IsDead() && !GameCode::Game->IsMastery);
}

bool PlayerInst::TryDodge(const DamageParams&) const
{
    return ZintRandom::RollChance(GetAttribValue(eAttrib::DodgeChance));
}

bool PlayerInst::TakeDamage(DamageParams dp)
{
    if (!CanTakeDamage(dp))
        return false;
    if (IsDead())
        return true; // a forced hit must not end the game a second time
    if (TryDodge(dp)) {
        SpawnDodgeText();
        return true;
    }
    GameInst& game = *GameCode::Game;
    game.Audio->Play(RandomSFX(eAudioFlags::BattleHit));
    game.Audio->PlayAtMostEvery(HurtVoicePause, RandomSFX(eAudioFlags::PlayerHurt), 0.75f);
    if (dp.HasFlag(eDamageFlags::OneHitKill))
        SetHealth(0);
    else
        ModHealth(-dp.DamageAmount);
    if (IsDead() && game.IsCutscene() && !dp.HasFlag(eDamageFlags::Forced))
        SetHealth(1); // the blow was already on its way when the scene began, and the scene needs the fighter alive

    if (IsDead()) {
        SetFlicker(0);
        game.OnPlayerDeath(FindInstance<EnemyInst>(dp.AttackerId));
        return true;
    }
    SetInvincible(GameParams::PlayerInvincibleTime);
    TryFlicker(GameParams::PlayerInvincibleTime);
    GameCode::JuiceAddAndBegin(DamageJuice);
    if (IsIdle()) {
        const bool isFromRight = dp.GetAttackerPosition().x >= Position().x;
        PlayAnimation(isFromRight == (Facing() == eFacing::Right) ? eAnimTag::Hit_1 : eAnimTag::Hit_2);
        game.Camera->Shake(HitShake, HitShakeTime, eTime::Game);
    }
    return true;
}

eAudio PlayerInst::RandomSFX(eAudioFlags flag)
{
    PooledList<const AudioDef*> sounds = ListPool::Get<const AudioDef*>();
    GameCode::Game->Audio->DataAsset->GetAllOfFlag(flag, sounds);
    return sounds.empty() ? eAudio::None : ZintRandom::RandomValue(sounds)->Type;
}

void PlayerInst::SpawnDodgeText()
{
    const Vec3 place = TopCenter(BodyBounds()) + Vec3(0, float(ZintRandom::Inclusive(0, DodgeTextRise)));
    GameCode::UI->SpawnText(nullptr, GameCode::TOKEN(fmt::format("hit_dodge_{}", ZintRandom::Inclusive(1, DodgeTexts))), place,
        {.Size = DodgeTextSize, .Pop = 0.4f});
}

// Invincibility, and the flicker that shows it

void PlayerInst::SetFlicker(float duration)
{
    FlickerTimer = duration;
    FlickerTicker = 0;
    if (duration <= 0)
        SetBodyIsVisible(true);
}

void PlayerInst::TryFlicker(float duration)
{
    SetFlicker(GameCode::Game->CheckLastTime(GameParams::FlickerTimeBig, FlickerLastTime, eTime::Game) ? duration : 0);
}

void PlayerInst::TickFlicker(float dt)
{
    if (FlickerTimer <= 0)
        return;
    FlickerTimer -= dt;
    FlickerTicker += dt;
    if (FlickerTimer <= 0)
        SetBodyIsVisible(true);
    else if (FlickerTicker >= GameParams::FlickerTimeSmall) {
        FlickerTicker = 0;
        SetBodyIsVisible(!BodyIsVisible());
    }
}

void PlayerInst::TickInvincible(float dt)
{
    if (!IsInvincible())
        return;
    InvincibleTimer -= dt;
    if (!IsInvincible())
        SetFlicker(0);
}

// Health

static bool IsNearDeath(const PlayerInst& fighter)
{
    constexpr float Share = 0.25f; // where the fill turns red
    return fighter.Health <= fighter.GetMaxHealth() * Share;
}

void PlayerInst::SetHealth(float value)
{
    Health = std::max(std::min(value, GetMaxHealth()), 0.f);
    GameUI::SetHealthBar(HP_BAR_MUL, *Refs()->HealthBarFill, nullptr, Health, GetMaxHealth());
    const PlayerRefs& refs = *Refs();
    refs.HealthBarBG->SetSprite(IsNearDeath(*this) ? refs.HealthFrameLow : refs.HealthFrame);
    UIHud::SetDirty(eHudPortion::PlayerHP);
}

void PlayerInst::HealUpAmount(float healthIncrease, const HealSigns& signs)
{
    HealUpInternal(std::min(healthIncrease, GetMaxHealth() - Health), signs);
}

void PlayerInst::HealUpPercent(float healthPercent, const HealSigns& signs)
{
    HealUpAmount(GetMaxHealth() * healthPercent, signs);
}

void PlayerInst::HealUpInternal(float amount, const HealSigns& signs)
{
    if (amount <= 0)
        return;
    ModHealth(amount);
    if (signs.FX)
        SpawnHealFX();
    if (signs.Text)
        GameCode::Game->ShowHealText(amount);
    if (signs.SFX)
        GameCode::Game->Audio->Play(eAudio::PlayerHeal);
}

void PlayerInst::SpawnHealFX()
{
    const PlayerRefs& refs = *Refs();
    GameCode::Game->SpawnItem(
        eSpawnable::HealFX, BottomCenter(BodyBounds()).XY(), {.Parent = refs.T, .SortOrder = BodySortOrder() + HealFXOrder});
    for (const Ref<SpriteRenderer>& layer : {refs.BodyR, refs.MidR, refs.LowR, refs.TopR})
        GameCode::JuiceColorIt(layer, Colors::White, Colors::Green, HealFlashTime, {.PingPong = true, .IgnoreAlpha = true});
}

bool PlayerInst::IsHealthBarVisible() const
{
    return Refs()->HealthBarFill->Owner().IsActive();
}

void PlayerInst::TickHealthBar()
{
    const PlayerRefs& refs = *Refs();
    const float top = TopCenter(BodyBounds()).y;
    const float over = top - (InitialHPBarLocalY + refs.HealthBarT->Parent()->Position2().y);
    SetLocalXY(refs.HealthBarT, refs.BodyT->LocalPosition2().x - HP_BAR_MUL / 2, InitialHPBarLocalY + std::max(over, 0.f));
    if (IsNearDeath(*this)) {
        constexpr float BeatTime = 0.5f, Squeezed = 0.3f; // seconds; share of them in which the heart is squeezed
        const bool isSqueezed = std::fmod(GameCode::Game->FrameTime, BeatTime) < BeatTime * Squeezed;
        refs.HealthBarBG->SetSprite(isSqueezed ? refs.HealthFrameBeat : refs.HealthFrameLow);
    }
}

void PlayerInst::SetPickupBar()
{
    const int uses = GameParams::PICKUPS_ENABLED ? GameCode::Game->SaveData->GetPickupTotalUses() : 0;
    const PlayerRefs& refs = *Refs();
    SetScaleX(refs.PickupBarFillT, float(uses) / GameParams::PICKUP_USES_MAX * HP_BAR_MUL);
    refs.PickupBarFill->Owner().SetActive(uses > 0);
}

// Knocked out

void PlayerInst::Knockdown(Vec2 force, bool slowmo, float energyLoss)
{
    const float speed = (slowmo ? 0.5f : 1) + ZintRandom::PlusMinus(0.1f);
    KO = {.GroundY = GameCode::Game->Level->GroundY,
        .EnergyLoss = energyLoss,
        .Velocity = {force.x + ZintRandom::PlusMinus(2), force.y + ZintRandom::PlusMinus(2)},
        .Speed = speed};
    PlayAnimation(eAnimTag::Death_1, {.Speed = KO.Speed});
    GameCode::RunDelayed(DownAfter, [self = Ref<PlayerInst>(this)] {
        if (self->IsDead())
            self->PlayAnimation(eAnimTag::Death_2);
        else
            self->PlayAnimation(eAnimTag::Nothing, {.ClipName = "Down"});
    });
}

void PlayerInst::TickKO(float dt)
{
    if (KO.CurrentEnergy <= 0)
        return;
    Vec2 position = Position() + KO.Move(dt);
    KO.Bounce(position.y);
    SetPosition(position);
}

Routine PlayerInst::GetUpFromBossKOCR(Vec2 force, std::function<void()> onFinished)
{
    GameInst& game = *GameCode::Game;
    SetKOForce(force);
    PlayAnimation(eAnimTag::Death_1);
    game.Audio->Play(eAudio::PlayerJump, 1.5f);
    co_await GameCode::Wait(0.5f);

    PlayAnimation(eAnimTag::EarthShatter);
    BodyAnim.SetFrame(5);
    BodyAnim.Pause();
    game.Camera->Shake(eCameraShake::Powerful);
    co_await GameCode::Wait(0.1f);
    if (onFinished)
        onFinished();
}
