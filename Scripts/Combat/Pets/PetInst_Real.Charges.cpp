#include "Combat/Pets/PetInst_Real.h"
#include "Combat/Actors/HitBoxes.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/PetDef.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/BezierJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"
#include "Util/GameMath.h"
#include "Util/ListPool.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintTransformExtensions.h"
#include "Util/ZintVectorExtensions.h"

constexpr float DogJumpDistance = 132;
constexpr float DogJumpHeight = 64;
constexpr float DogBlowRadius = 50;
constexpr float DogJumpSpeed = 1.25f; // of the clip
constexpr float DogLandsAt = 0.9f;    // of the jump
constexpr Vec2 DogCarriedPlace{2, -18};

constexpr float SamuraiDashTime = 0.4666f;
constexpr float SamuraiDashDist = 128;
constexpr float SamuraiArrivedAt = 0.4f; // share of the dash's time; the curve has reached the target by then

constexpr float ElfRollUpTime = 0.1f, ElfRollUpX = 10, ElfRollUpY = 15;
constexpr float ElfAttackXDistance = 400, ElfRollAttackTime = 1;
constexpr float ElfMaxChurnTime = 2, ElfKnocksAfter = 1.8f;
constexpr float ElfRecoveryTime = 1.2f;
constexpr float ElfChurnShare = 0.1f; // of the elf's speed, while it hits an enemy
constexpr float ElfLookAhead = 40;
constexpr float ElfSoundPause = 0.25f, ElfVolume = 0.7f;

constexpr float BrawlerDashDist = 40, BrawlerDashTime = 0.41f;
constexpr float BrawlerMaxSwingTime = 1.8f;

constexpr float TurtleOffsetDistance = 1000, TurtleFlyTime = 2.7f;
constexpr float TurtleRebound = 3;
constexpr float TakeOffTime = 0.1f; // of Brawler and Vincent: until then, the shadow is held ahead of them

// Turns the pet round if there are at least two more enemies behind it than ahead.
void PetInst_Real::TurnToCrowd()
{
    const GameBattle& battle = *GameCode::Game->Battle;
    const eFacing behind = IsFlipped() ? eFacing::Right : eFacing::Left;
    if (battle.GetEnemyCount(Position().x, behind) > battle.GetEnemyCount(Position().x, Facing()) + 1)
        SetFacing(behind);
}

// Pup: leaps towards the edge of the view, carries along the enemies that it kicks, and comes down on them

void PetInst_Real::StartJumpKick()
{
    DamageParams dp(Intelligence());
    dp.KOChance = 1;
    dp.KOForce = {75 * Forward(), 165};
    dp.PushBackAmount = 4 * Forward();
    dp.KORate = 0;
    SetDamageContext(dp);
    DogShadowWorldY = RefsValue->ShadowT->Position().y;
    StateTimer = PupJump();
    GameCode::Game->Audio->Play(eAudio::PlayerJump);
}

float PetInst_Real::PupJump()
{
    const GameInst& game = *GameCode::Game;
    const float edge = game.Camera->WorldBounds.Center.x + 0.9f * game.Camera->Extents.x * Forward();
    const Vec2 landing = Ahead({ZintRandom::Inclusive(0.85f, 1.f) * std::min(std::abs(Position().x - edge), DogJumpDistance), 0});
    LookAt(landing.x);
    const float length = PlayAnimation(eAnimTag::Ability, {.Speed = DogJumpSpeed});
    AbilityJuice = GameCode::JuiceMoveIt(RefsValue->T, GameCode::ToPosition(landing), length, Space::World, eTime::Game,
        game.Curves->doggyJumpCurveX, game.Curves->doggyJumpCurveY, DogJumpHeight * ZintRandom::Inclusive(0.75f, 1.f));
    DashFX(eDashType::PupJump, 0.95f * length);
    return length;
}

void PetInst_Real::TickJumpKick()
{
    if (!AbilityJuice)
        return;
    const GameInst& game = *GameCode::Game;
    const float height = std::clamp(game.Curves->doggyJumpCurveY.Evaluate(AbilityJuice->StateTimer), 0.f, 1.f);
    ::SetY(RefsValue->ShadowT, DogShadowWorldY);
    SetScaleXY(RefsValue->ShadowT, shadowScale.x * (1 + height), shadowScale.y * (1 + height / 4));
    if (AbilityState != 1)
        return;
    HoldEnemies(true, BottomCenter(BodyBounds()).XY() + DogCarriedPlace * Vec2{Forward(), 1});
    if (AbilityJuice->StateTimer <= DogLandsAt)
        return;
    DoggyLand({Position().x, game.Level->GroundY});
    AbilityState = 2;
}

void PetInst_Real::DoggyLand(Vec2 landPos)
{
    GameInst& game = *GameCode::Game;
    game.SpawnItem(eSpawnable::Smoke_2, landPos,
        {.AnimSpeed = 2, .Parent = game.Level->T, .ScaleTo = 0.5f, .SortOrder = BodySortOrder() - 1});
    Ornaments::ShowBehind("PawStamp", landPos, IsFlipped());
    game.Camera->Shake(eCameraShake::Powerful);
    DamageParams dp = DamageContext;
    dp.UpdateVersion();
    dp.DamageAmount *= 4;
    dp.DamageRate = 1;
    auto enemies = ListPool::Get<Ref<EnemyInst>>(4);
    if (!game.Battle->TryGetEnemiesWithinRadius(enemies, landPos.x, DogBlowRadius))
        return;
    for (const Ref<EnemyInst>& enemy : enemies) {
        dp.KOForce = GameCode::GetVarriedForce({5 * Forward(), enemy->IsKnocked() ? -400.f : 300.f}, {1, 0.9f});
        dp.GibsChance = enemy->IsKnocked() ? 0.15f : 0;
        enemy->TakeDamage(dp);
    }
    if (!dp.HasFlag(eDamageFlags::IgnoreDamageText))
        game.ShowDamageText(this, dp, landPos, enemies.front());
}

// Samurai: stands still, dashes through the crowd, and cuts

enum { Drawing = 1, Dashing, Striking };

void PetInst_Real::StartCharge()
{
    BeginStep(Drawing, std::min(PlayClip("Ability_1"), 1.f));
    ShowWindUp("BladeGlint");
    GameCode::Game->Audio->Play(eAudio::SidekickSamuraiVoice_1);
}

void PetInst_Real::TickCharge(float dt)
{
    AbilityTimer -= dt;
    if (AbilityState == Drawing && AbilityTimer < 0)
        BeginSamuraiDash();
    else if (AbilityState == Dashing && TickSamuraiDash())
        BeginSamuraiStrike();
    else if (AbilityState == Striking)
        EndStepsIf(AbilityTimer < 0);
}

void PetInst_Real::BeginSamuraiDash()
{
    BeginStep(Dashing, SamuraiDashTime);
    PlayClip("Ability_2");
    StopMoving();
    DashFX(eDashType::SamuraiDash, SamuraiDashTime);
    DamageParams dp(2 * Intelligence());
    dp.Flags = eDamageFlags::AlignKOForce | eDamageFlags::IgnoreKO;
    dp.Version = -1;
    dp.PushBackAmount = 10;
    dp.Shake = eCameraShake::Slight;
    dp.HitSFX = eAudio::BattleHit_5;
    dp.HitFX = eSpawnable::HitSpark_4;
    SetDamageContext(dp);
    GameCode::Game->Audio->Play(eAudio::SidekickSamuraiSlash);
}

bool PetInst_Real::TickSamuraiDash()
{
    const GameInst& game = *GameCode::Game;
    if (!AbilityJuice) {
        TurnToCrowd();
        const Ref<EnemyInst> last = game.Battle->GetFurthestEnemyOnScreenInDirection(Facing(), Position().x);
        const float distance = last ? std::max(GameCode::GetClosestDistanceX(*this, *last), 1.f) : SamuraiDashDist;
        AbilityJuice = GameCode::JuiceMoveItLocal(
            RefsValue->T, GameCode::ToOffsetX(distance * Forward()), SamuraiDashTime, eTime::Game, game.Curves->dashPunchCurve);
        ShowCut(distance);
    }
    return !AbilityJuice || AbilityJuice->StateTimer >= SamuraiArrivedAt || GameCode::HasCollidedInDirection(*this);
}

void PetInst_Real::BeginSamuraiStrike()
{
    DamageParams dp = GetHeavyDamage(4, eDamageFlags::None, 1, {150 * Forward(), 350}, eCameraShake::Powerful);
    dp.KOVariance = {0.9f, 0.85f};
    dp.Bounce |= eBounceFlags::BounceY;
    dp.GibsChance = 1;
    dp.GibsSlowmoRate = 16;
    dp.HitSFX = eAudio::BattleExplosionFinal;
    dp.HitFX = eSpawnable::HitSpark_3;
    SetDamageContext(dp);
    BeginStep(Striking, PlayClip("Ability_3"));
    GameCode::Game->Audio->Play(eAudio::SidekickSamuraiVoice_2);
}

// Elf: hops, rolls up, grinds through the enemies and springs back

enum { Hopping = 1, Rolling, Recovering };

void PetInst_Real::StartElfRoll()
{
    DamageParams dp = GetHeavyDamage(
        0.1f, eDamageFlags::Forced | eDamageFlags::IgnoreKO, 0.2f, {-120 * Forward(), 300}, eCameraShake::Slight);
    dp.PushBackAmount = 2 * Forward();
    SetDamageContext(dp);
    PlayClip("Ability_1");
    ElfStartingHeight = Position().y;
    GameCode::Game->Audio->PlayAtMostEvery(10, eAudio::SidekickElfReindeerRollVoice, 0.4f);
}

bool PetInst_Real::TickElfRoll(float dt)
{
    if (AbilityState == Hopping ? TickElfHop() : AbilityState == Rolling && TickElfChurn(dt)) {
        StopMoving();
        BeginStep(AbilityState + 1, 0);
        return false;
    }
    return AbilityState == Recovering && TickElfRecovery();
}

bool PetInst_Real::TickElfHop()
{
    if (!AbilityJuice) {
        SetSortOrder(GameCode::Game->Player->BodySortOrder() - 1);
        TurnToCrowd();
        AbilityJuice
            = GameCode::JuiceMoveItLocal(RefsValue->T, GameCode::ToOffset(ElfRollUpX * Forward(), ElfRollUpY), ElfRollUpTime);
        RefsValue->ShadowR->SetEnabled(false);
    }
    return !AbilityJuice || AbilityJuice->IsFinished();
}

bool PetInst_Real::TickElfChurn(float dt)
{
    GameInst& game = *GameCode::Game;
    if (!AbilityJuice) {
        AbilityJuice = GameCode::JuiceMoveItLocal(
            RefsValue->T, GameCode::ToOffset(ElfAttackXDistance * Forward(), -ElfRollUpY), ElfRollAttackTime);
        ElfRollSpeed = AbilityJuice->Speed;
        DashFX(eDashType::ElfRoll, 2.2f);
        WearSignature("SnowPlough");
    }
    AbilityCounter1 += dt;
    bool isOver = AbilityCounter1 > ElfMaxChurnTime || AbilityJuice->IsFinished();
    const bool isSlowed = AbilityJuice->Speed != ElfRollSpeed;
    if (HitThisFrame && !isSlowed) {
        AbilityJuice->Speed = ElfRollSpeed * ElfChurnShare;
        game.Audio->Play(eAudio::PlayerKick_1, ElfVolume);
    } else if (!HitThisFrame && isSlowed) {
        AbilityJuice->Speed = ElfRollSpeed;
        isOver |= game.Battle->GetEnemyCountInRange(Position().x, ElfLookAhead, Facing()) == 0;
    }
    if ((ElfRollSFXCounter += dt) >= ElfSoundPause) {
        ElfRollSFXCounter = 0;
        game.Audio->Play(eAudio::PlayerKick_1, ElfVolume);
    }
    if (std::abs(Position().x - game.Camera->Center.x) > game.Camera->Extents.x - BodyBounds().Extents.x) {
        game.Camera->Shake(eCameraShake::Powerful);
        isOver = true;
    }
    if (AbilityCounter1 > ElfKnocksAfter)
        DamageContext.SetFlag(eDamageFlags::IgnoreKO, false);
    if (isOver)
        AbilityCounter1 = 0;
    return isOver;
}

bool PetInst_Real::TickElfRecovery()
{
    if (!AbilityJuice) {
        KillDash();
        TakeOffSignature();
        Ornaments::Show("Avalanche", Position(), IsFlipped());
        const Vec2 landing{Position().x - (10 * Forward() + 20), ElfStartingHeight};
        const Vec2 top = AddY(MidPointRandOffset(Position(), landing, 0.666f, -90 * Forward()), 36);
        AbilityJuice = GameCode::JuiceBezierIt(RefsValue->T, GameCode::ToPosition(landing), Vec3(top), ElfRecoveryTime);
    }
    return !AbilityJuice || AbilityJuice->IsFinished();
}

// Brawler: a lunge, and the sticks whirl

void PetInst_Real::StartFury()
{
    const eDamageFlags flags = eDamageFlags::Forced | eDamageFlags::IgnoreKO | eDamageFlags::FactorEnemyDirection;
    DamageParams dp = GetHeavyDamage(0.1f, flags, 1.2f, {120, 300}, eCameraShake::Slight);
    dp.PushBackAmount = 1.5f;
    SetDamageContext(dp);
    PlayClip("Ability_1");
    DashFX(eDashType::NunchukFury, BrawlerMaxSwingTime);
    WearSignature("Claws");
    SetShadowAhead(true);
}

bool PetInst_Real::TickBrawlerSwing(float dt)
{
    if (!AbilityJuice)
        AbilityJuice
            = GameCode::JuiceMoveItLocal(RefsValue->T, GameCode::ToOffsetX(BrawlerDashDist * Forward()), BrawlerDashTime);
    return CountSwingTime(dt, BrawlerMaxSwingTime);
}

// Returns true when the time is over.
bool PetInst_Real::CountSwingTime(float dt, float seconds)
{
    AbilityCounter1 += dt;
    if (AbilityCounter1 < TakeOffTime)
        SetShadowAhead(true);
    if (AbilityCounter1 <= seconds)
        return false;
    AbilityCounter1 = 0;
    SetShadowAhead(false);
    return true;
}

// Vincent: flies to and fro between the edges of the view

void PetInst_Real::StartFlight()
{
    DamageParams dp = GetHeavyDamage(0.2f, eDamageFlags::Forced | eDamageFlags::IgnoreKO, 1.2f, {120, 300}, eCameraShake::Slight);
    dp.PushBackAmount = 3;
    SetDamageContext(dp);
    PlayClip("Ability_1");
    DashFX(eDashType::NunchukFury, 3.1f);
    WearSignature("Storm");
    SetShadowAhead(true);
    GameCode::Game->Audio->Play(eAudio::SideKickTurtleCowabunga);
}

bool PetInst_Real::TickTurtleFly(float dt)
{
    GameCamera& camera = *GameCode::Game->Camera;
    if (!AbilityJuice)
        AbilityJuice
            = GameCode::JuiceMoveItLocal(RefsValue->T, GameCode::ToOffsetX(TurtleOffsetDistance * Forward()), TurtleFlyTime);
    else if (const float off = Position().x - camera.WorldBounds.Center.x;
             std::abs(off) >= camera.WorldBounds.Extents.x && off * Forward() > 0) {
        SetFlipped(off > 0);
        AbilityJuice->StartPos = Vec3(Ahead({TurtleRebound, 0}));
        AbilityJuice->TargetPos = Vec3(Ahead({TurtleOffsetDistance, 0}));
        AbilityJuice->StateTimer = 0.001f;
        DamageContext.PushBackAmount = 3 * Forward();
        DamageContext.KOForce = {120, 300 * Forward()};
        camera.Shake(eCameraShake::Powerful);
    }
    if (!CountSwingTime(dt, TurtleFlyTime))
        return false;
    StopMoving();
    return true;
}
