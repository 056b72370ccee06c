/*
 * Throws a ball at a moment set by the clip's hit frames. Tick passes the ability's state to
 * GlobalTick, which shows the charge at the first hit frame and reports the second; SpawnFireball
 * then launches the ball. Both helpers are static and get what they need as arguments, so they
 * work without an AbilityFireball. Type selects the sounds and the palette row while ProjType
 * selects the ball, so the two must agree.
 */
#include "Combat/Abilities/AbilityFireball.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/CurvesAsset.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Juice/Juice.h"
#include "Util/ZintRandom.h"

constexpr Vec2 HandPlace{12, 2};
constexpr Vec2 ChargePlace{-14, 12};
constexpr float BlazeChance = 0.05f; // of a rare, stronger fireball
constexpr float BallAcceleration = 32;

void AbilityFireball::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    State = 1;
    StateTimer = P->PlayAnimation(eAnimTag::Fireball, {.ResetPosition = true});
    // A type that is neither fire nor ice gets the spider sounds.
    const bool isFire = type == eAbility::Fireball, isIce = type == eAbility::Iceball;
    GameAudio& audio = *GameCode::Game->Audio;
    audio.Play(isFire ? eAudio::AbilityFireBallVoice : isIce ? eAudio::AbilityIceBallVoice : eAudio::AbilitySpiderBallVoice);
    audio.Play(isFire ? eAudio::AbilityFireball : isIce ? eAudio::AbilityIceball : eAudio::AbilitySpiderBall);
}

void AbilityFireball::Tick(float dt)
{
    const char* const charge = ProjType == eProjectile::Spiderball ? "Charge_Web" : "Charge";
    if (!CountDown(dt) && GlobalTick(State, LastFrame, *P, Facing_f, PalleteRow(), charge))
        SpawnFireball(Damage, ProjType, Ahead(HandPlace), Facing_f, PalleteRow(), BlazeChance);
}

bool AbilityFireball::GlobalTick(
    int& state, int& lastFrame, const ActorInst& caster, float direction, int palleteRow, const char* charge)
{
    const int frame = caster.BodyAnim.FrameIndex;
    // A frame lasts for several ticks, and lastFrame makes it count once. It starts at -1, so that
    // frame 0 can count too.
    if (frame == lastFrame || !caster.BodyAnim.IsOnFrame(eFrameFlags::HitFrame))
        return false;
    lastFrame = frame;
    if (state == 1)
        GameCode::Game->SpawnItem(eSpawnable::HitSpark_7, caster.Position() + ChargePlace * Vec2{direction, 1},
            {.ClipName = charge, .SortOrder = caster.BodySortOrder() + 16, .PalleteRow = palleteRow});
    // The first hit frame moves state from 1 to 2, the second to 3 and returns true. From then on
    // the left test fails, so later hit frames throw nothing. A clip with a single hit frame
    // throws no ball.
    return state <= 2 && ++state == 3;
}

void AbilityFireball::SpawnFireball(
    DamageParams dp, eProjectile projType, Vec2 spawnPos, float direction, int palleteRow, float blazeChance)
{
    GameInst& game = *GameCode::Game;
    const bool isSpider = projType == eProjectile::Spiderball;
    const bool isBlaze = projType == eProjectile::Fireball && ZintRandom::RollChance(blazeChance);
    // One factor for both axes keeps the direction: {100, 200} times 1.25 is {125, 250}. The
    // parameter is a copy, so the ability's own Damage stays as it was.
    if (isBlaze)
        dp.KOForce *= ZintRandom::Inclusive(1.25f, 1.5f);
    const char* const prefab = isBlaze ? "Fireball_Blaze" : isSpider ? "Spiderball" : "Fireball";
    const Ref<ProjectileInst> ball
        = ProjectileInst::Launch(projType, prefab, spawnPos, game.Player->BodySortOrder() + 1, direction < 0);
    if (!ball)
        return;
    // Ice shares the Fireball prefab and needs its own clip in place of the prefab's.
    if (projType == eProjectile::Iceball)
        ball->PlayClip("Iceball");
    if (ball->PR)
        ball->PR->SetRow(palleteRow);
    ball->Velocity = {(isSpider ? GameParams::SpiderballSpeed : GameParams::FireballSpeed) * direction, 0};
    ball->Acceleration = {BallAcceleration, 0};
    ball->Lifetime = GameParams::FireballLifetime;
    ball->Damage = dp;
    if (!isSpider)
        Ornaments::CarryLight(ball->T, projType == eProjectile::Iceball ? Ornaments::IceLight : Ornaments::FireLight);

    GameCode::JuiceScaleIt(
        ball->T, 0.5f, isBlaze ? 0.8f : 1, 0.5f, eTime::Game, isBlaze ? AnimationCurve() : game.Curves->fastToSlow);
    game.Camera->Shake(isBlaze ? 5 : 2, 0.15f, eTime::Game);
    if (isSpider)
        game.SpawnItem(eSpawnable::Smoke_2, spawnPos + Vec2{0, 8},
            {.ScaleTo = 0.666f,
                .ScaleDuration = 0.25f,
                .Color = Color{0.75f, 0, 0.75f, 0.35f},
                .SortOrder = game.Player->BodySortOrder() + 4});
}
