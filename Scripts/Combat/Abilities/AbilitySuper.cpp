#include "Combat/Abilities/AbilitySuper.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/StatusEffectInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/SpriteRenderer.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintColorExtensions.h"
#include "Util/ZintRandom.h"

constexpr float FlashAfter = 1; // real seconds
constexpr float NegativeTime = 0.5f;
constexpr Color BeamInNegative{0.25f, 0.25f, 0.25f, 1}; // dark, so that the beam shines in the negative picture
constexpr int NegativeId = 11;
constexpr float SpeedBonus = 0.25f;
constexpr float BlowShare = 2.5f; // factor for the damage
constexpr float EntranceRadius = 120, EndRadius = 100;
constexpr float TickShare = 0.1f;
constexpr float HitSoundPause = 0.15f;
constexpr float HitGrowTime = 0.25f, HitFadeTime = 0.25f;
constexpr float FadedSpirit = 0.7f; // alpha
// The spirit fills the street, so all actors are drawn in front of it.
constexpr int SpiritOrder = GameParams::EnemySortRange.Value1 - 4;
constexpr float TintFadeTime = 1;

static const std::array Styles{
    SuperStyle{.Type = eAbility::PathOfTheTiger,
        .OutlineColorA = {1, 0.929f, 0, 1},
        .OutlineColorB = {1, 0.6f, 0, 1},
        .NegativeColor = Colors::Orange,
        .LevelTint = MulRGB(Colors::Orange, 0.5f),
        .HitFX = eSpawnable::SuperHit_Tiger,
        .ActivateSFX = eAudio::AbilitySuperTigerStyle,
        .VoiceSFX = eAudio::AbilityTigerStyleVoice,
        .BeamAnim_1 = "PathOfTheTiger_Enter",
        .BeamAnim_2 = "PathOfTheTiger_Exit"},
    SuperStyle{.Type = eAbility::PathOfTheDragon,
        .OutlineColorA = Colors::Red,
        .OutlineColorB = Colors::Orange,
        .NegativeColor = MulRGB(Colors::Purple, 0.75f),
        .LevelTint = {0.2f, 0, 1, 0.9f},
        .HitFX = eSpawnable::SuperHit_Dragon,
        .ActivateSFX = eAudio::AbilitySuperDragonStyle,
        .VoiceSFX = eAudio::AbilityDragonStyleVoice,
        .SEType = eStatusEffect::Burn,
        .SEDuration = 4,
        .SETickRate = 0.5f,
        .BeamAnim_1 = "PathOfTheDragon_Enter",
        .BeamAnim_2 = "PathOfTheDragon_Exit"},
    SuperStyle{.Type = eAbility::PathOfTheSnake,
        .OutlineColorA = {0, 1, 0.118f, 1},
        .OutlineColorB = {0.471f, 1, 0, 1},
        .NegativeColor = {0.125f, 0.784f, 0.251f, 1},
        .LevelTint = {0.094f, 0.588f, 0.314f, 1},
        .HitFX = eSpawnable::SuperHit_Snake,
        .ActivateSFX = eAudio::AbilitySnakeStyle,
        .VoiceSFX = eAudio::AbilitySnakeStyleVoice,
        .SEType = eStatusEffect::Poison,
        .SEDuration = 4,
        .SETickRate = 0.5f,
        .BeamAnim_1 = "PathOfTheSnake_Enter",
        .BeamAnim_2 = "PathOfTheSnake_Exit"},
    SuperStyle{.Type = eAbility::PathOfTheBat,
        .OutlineColorA = Colors::Purple,
        .OutlineColorB = Colors::Magenta,
        .NegativeColor = MulRGB(Colors::Magenta, 0.5f),
        .LevelTint = {0.5f, 0, 0.25f, 1},
        .HitFX = eSpawnable::SuperHit_Bat,
        .ActivateSFX = eAudio::AbilityBatStyle,
        .VoiceSFX = eAudio::AbilityBatStyleVoice,
        .SEType = eStatusEffect::Vampire,
        .SEDuration = 5,
        .SETickRate = 0.75f,
        .BeamAnim_1 = "PathOfTheBat_Enter",
        .BeamAnim_2 = "PathOfTheBat_Exit"},
    SuperStyle{.Type = eAbility::PathOfChristmas,
        .OutlineColorA = Colors::Blue,
        .OutlineColorB = Colors::White,
        .NegativeColor = MulRGB(Colors::White, 0.5f),
        .LevelTint = {0.4f, 0.4f, 1, 1},
        .HitFX = eSpawnable::SuperHit_Santa,
        .ActivateSFX = eAudio::AbilitySantaStyleActivate,
        .VoiceSFX = eAudio::AbilitySantaStyleVoice,
        .SuperHitSFX = eAudio::AbilitySantaStyleActivate,
        .SuperRequiredHitPlayCount = 20,
        .SEType = eStatusEffect::Freeze,
        .SEDuration = 5,
        .SETickRate = 0.75f,
        .BeamAnim_1 = "PathOfChristmas_Enter",
        .BeamAnim_2 = "PathOfChristmas_Exit"},
    SuperStyle{.Type = eAbility::Mastery,
        .OutlineColorA = Colors::Red,
        .OutlineColorB = Colors::Cyan,
        .NegativeColor = {0.380f, 0.443f, 0.749f, 1},
        .LevelTint = {0, 0, 0, 0},
        .ActivateSFX = eAudio::MasteryBlast,
        .BeamAnim_1 = "MasteryFX_Enter",
        .BeamAnim_2 = "MasteryFX_Exit",
        .AbilityDuration = GameParams::MasteryDuration,
        .IgnoreFlash = true},
};

static void TintBeam(Color color)
{
    for (const Ref<SpawnableInst>& item : GameCode::Game->SpawnList)
        if (item->Type == eSpawnable::SuperBeam && !item->IsDestroyed())
            item->Refs->R->SetColor(color);
}

// Shows the mark of the spirit on an enemy. The farther away he is, the slower it opens, so that the marks in a crowd differ.
static void Mark(const EnemyInst& enemy, eAbility type)
{
    constexpr int Before = 5;
    constexpr float Apart = 44, NearSpeed = 1.7f, HalfSpeedAt = 80;
    const float x = enemy.Position().x,
                speed = NearSpeed / (1 + std::abs(x - GameCode::Game->Player->Position().x) / HalfSpeedAt);
    constexpr std::pair<eAbility, const char*> marks[] = {{eAbility::PathOfTheTiger, "Mark_Tiger"},
        {eAbility::PathOfTheDragon, "Mark_Dragon"}, {eAbility::PathOfTheSnake, "Mark_Snake"},
        {eAbility::PathOfTheBat, "Mark_Bat"}, {eAbility::PathOfChristmas, "Mark_Frost"}};
    for (const auto& [ability, clip] : marks)
        if (ability == type && enemy.RefsValue && !Ornaments::IsShownNear(clip, x, Apart))
            Ornaments::ShowOn(enemy, clip, Before, speed);
}

static bool IsSame(Color a, Color b)
{
    const Color d{a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a};
    return d.r * d.r + d.g * d.g + d.b * d.b + d.a * d.a < 1e-10f;
}

Ref<AbilitySuper> AbilitySuper::Make(eAbility type, float damage)
{
    const auto style = std::ranges::find(Styles, type, &SuperStyle::Type);
    if (style == Styles.end())
        return nullptr;
    const Ref<AbilitySuper> super = New<AbilitySuper>();
    super->Style = *style;
    super->Damage = type == eAbility::Mastery ? 0 : damage;
    super->SEType = style->SEType;
    super->SEDamage = damage * TickShare;
    super->SEDuration = style->SEDuration;
    super->SETickRate = style->SETickRate;
    return super;
}

// The entrance

void AbilitySuper::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    State = 1;
    GameInst& game = *GameCode::Game;
    game.Audio->Play(Style.ActivateSFX, 1.5f);
    game.Audio->Play(Style.VoiceSFX);
    isEntering = true;
    game.HoldBattle();

    showsHealthBar = P->IsHealthBarVisible();
    if (Style.IgnoreFlash)
        P->SetRenderer(eActorRenderer::HealthBar, false);
    else
        game.ScreenFlashWhite([self = Ref<AbilitySuper>(this)] {
            if (self->isEntering)
                self->P->SetRenderer(eActorRenderer::HealthBar, false);
        });
    P->SetRenderer(eActorRenderer::Shadow, false); // the fighter stands in light
    StateTimer = P->PlayAnimation(eAnimTag::SuperAbility);
    game.SuperSpawnBeam(Style.BeamAnim_1);
    P->SetOutline(true, Style.OutlineColorA, Style.OutlineColorB);

    if (Damage > 0)
        StrengthEffect = game.AddStatusEffect(P, eAttrib::ATK, Damage, Style.AbilityDuration, eStatusOperator::Add, 0);
    AbilityEffect = game.AddStatusEffect(P, eAttrib::MoveSpeed, SpeedBonus, Style.AbilityDuration, eStatusOperator::Mul, 0);
    ShowStatusIcon(Type != eAbility::Mastery);
    GameCode::RunDelayed(FlashAfter, [self = Ref<AbilitySuper>(this)] {
        if (self->isEntering)
            self->Flash();
    });
}

void AbilitySuper::ShowStatusIcon(bool isShown)
{
    if (const Ref<GameUI> ui = GameCode::Game->UI; ui && ui->Hud && ui->Hud->Refs)
        ui->Hud->SetStatusIcon(UIHud::StatusIconIndex_Super, isShown, isShown ? Data()->GetIcon() : nullptr);
}

void AbilitySuper::Flash()
{
    GameInst& game = *GameCode::Game;
    if (showsHealthBar)
        P->SetRenderer(eActorRenderer::HealthBar, true, {.Fade = true});
    game.Audio->Play(eAudio::AbilitySuperFlash, 1.5f);
    TintBeam(BeamInNegative);
    game.NegativeFX(NegativeTime, NegativeId, Style.NegativeColor, [self = Ref<AbilitySuper>(this)] {
        TintBeam(Colors::White);
        if (self->isEntering)
            self->Burst();
    });
}

void AbilitySuper::Burst()
{
    GameInst& game = *GameCode::Game;
    SpawnSuperHit(P->Position() + Vec2{0, 20}, SpiritOrder, P->IsFlipped(), {Facing_f * 80, 0}, 1.5f, 0.5f);
    game.Camera->Shake(eCameraShake::SuperPowerful);
    EndEntrance();
    for (const Ref<EnemyInst>& enemy : game.Battle->Enemies)
        if (!enemy->IsDead() && std::abs(enemy->Position().x - P->Position().x) <= EntranceRadius)
            Mark(*enemy, Style.Type);
    game.ExplosiveDamageV1(P->Position(), Damage * BlowShare, EntranceRadius, eDamageFlags::None);
    if (!IsSame(Style.LevelTint, {0, 0, 0, 0}))
        game.SetGlobalColor(Style.LevelTint);
}

void AbilitySuper::EndEntrance()
{
    if (!std::exchange(isEntering, false))
        return;
    P->SetBodyColor(Colors::White);
    P->SetRenderer(eActorRenderer::Shadow, true);
    GameCode::Game->ReleaseBattle();
}

// While the super lasts

void AbilitySuper::Tick(float dt)
{
    GameInst& game = *GameCode::Game;
    if (isEntering)
        P->SetBodyColor(Colors::Black); // in each frame: the flash of a hit or a healing would show through
    if (State == 1) {
        StateTimer -= dt;
        if (StateTimer < 0) {
            State = 2;
            StateTimer = 0;
            P->DoneAbility();
            P->Auto->IdleTimer = 0; // the fighter goes on by himself at once
        }
    }
    if (AbilityEffect && AbilityEffect->IsActive()) {
        if (game.UI && game.UI->Hud)
            game.UI->Hud->FlickerStatusIcon(UIHud::StatusIconIndex_Super, AbilityEffect->Timer, iconFlicker, dt);
        return;
    }
    Finished();
    game.Camera->Shake(eCameraShake::SuperPowerful);
    if (Style.IgnoreFlash)
        EndBlow();
    else
        game.ScreenFlashWhite([self = Ref<AbilitySuper>(this)] { self->EndBlow(); });
}

void AbilitySuper::EndBlow()
{
    GameCode::Game->SuperEndBlow(Damage * BlowShare, EndRadius, Style.BeamAnim_2);
}

void AbilitySuper::Finished()
{
    if (isEntering && showsHealthBar)
        P->SetRenderer(eActorRenderer::HealthBar, true);
    EndEntrance();
    AbilityInst::Finished();
    GameInst& game = *GameCode::Game;
    if (!IsSame(Style.LevelTint, {0, 0, 0, 0}) && IsSame(game.RestingTint, Style.LevelTint))
        game.SmoothSetColor(Colors::White, TintFadeTime);
    for (const Ref<StatusEffectInst>& effect : {AbilityEffect, StrengthEffect})
        if (effect && effect->IsActive())
            effect->Finish();
    if (SEType != eStatusEffect::None)
        P->DamageContext.ClearStatusEffect();
    P->SetOutline(false);
    ShowStatusIcon(false);
}

void AbilitySuper::OnEnemyHit(const Ref<EnemyInst>& enemy)
{
    GameInst& game = *GameCode::Game;
    const Bounds box = P->RefsValue->AttackBox->Update();
    const bool isLeft = box.Center.x < game.Camera->Position().x;
    const float side = isLeft ? -1 : 1;
    const Vec2 travel{box.Extents.x * 5 * side + float(ZintRandom::Inclusive(-4, 8)), float(ZintRandom::Inclusive(-2, 2))};
    SpawnSuperHit({box.Center.x - box.Extents.x * side, box.Center.y}, SpiritOrder, isLeft, travel, 0.8f, 0.25f);
    if (enemy)
        Mark(*enemy, Style.Type);

    const bool isSpecial = SuperHitCount >= Style.SuperRequiredHitPlayCount;
    SuperHitCount = isSpecial ? 0 : SuperHitCount + 1;
    game.Audio->PlayAtMostEvery(HitSoundPause, isSpecial ? Style.SuperHitSFX : eAudio::AbilitySuperAttack, 0.75f);
    game.Camera->Shake(eCameraShake::Standard);
}

void AbilitySuper::SpawnSuperHit(Vec2 spawnPos, int sortOrder, bool flip, Vec2 travel, float travelDuration, float fadeDelay)
{
    if (Style.HitFX == eSpawnable::None)
        return;
    const float size = ZintRandom::Inclusive(0.8f, 1.f);
    if (spirit && spirit->GetColor().a > FadedSpirit)
        return; // several quick blows share one spirit: more would hide each other
    GameInst& game = *GameCode::Game;
    const Ref<SpawnableInst> burst = game.SpawnItem(
        Style.HitFX, spawnPos, {.Lifetime = -1, .Parent = P->RefsValue->T, .SortOrder = sortOrder, .IsFlipped = flip});
    if (!burst)
        return;
    const Ref<Transform> view = &burst->Refs->GetTransform();
    const Ref<SpriteRenderer> picture = spirit = burst->Refs->R;
    const CurvesAsset& curves = *game.Curves;
    GameCode::JuiceScaleIt(view, 0.01f, size, HitGrowTime, eTime::Game, curves.bulgeIn);
    GameCode::JuiceMoveItLocal(view, GameCode::ToOffset(travel), travelDuration, eTime::Game, curves.fastToSlow);
    picture->SetColor(picture->GetColor().WithAlpha(0.9f));
    GameCode::RunDelayed(fadeDelay, [picture] {
        GameCode::JuiceFadeItOut(picture, HitFadeTime, eTime::Game, GameCode::Game->Curves->transOut, eCallback::DestroyTarget);
    });
}

Color AbilitySuper::GetRandomOutlineColor() const
{
    return ZintRandom::CoinFlip() ? Style.OutlineColorA : Style.OutlineColorB;
}
