#include "Combat/Pets/PetInst_Real.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/HitBoxes.h"
#include "Combat/Actors/StandAside.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintMath.h"
#include "Util/ZintTransformExtensions.h"

constexpr float PauseTime = 0.15f;
constexpr float StrollGap = 35.2f, SprintGap = 64; // distances to the fighter
constexpr float SprintShare = 1.35f;               // of the pet's speed
constexpr float KillZoneShare = 0.25f;             // of the view's width
constexpr float RunningVolume = 0.35f, RunningSoundPause = 6;
constexpr float AttackVolume = 0.45f;

void PetInst_Real::Initialize(
    ePet petType, const Ref<ActorRefs>& refs, const Ref<ZintAnimStorage>& petAnims, Vec2 pos, int sortOrder)
{
    Type = petType;
    Data = PetDef::Get(petType);
    AbilityCooldown = Data->AbilityCooldown;
    RebuildAttribsCache();
    RefsValue = refs;
    SetPosition(pos);
    SetSortOrder(sortOrder);
    refs->HitBox->IsEnabled = true;
    refs->AttackBox->IsEnabled = false;
    if (refs->BodyPR)
        refs->BodyPR->SetRow(Data->PalleteRow);
    SetShadowColor();
    shadowScale = refs->ShadowT->LocalScale();
    InitialBodyPos = refs->BodyT->LocalPosition2();
    BodyAnim = ZintAnimator(petAnims, refs->BodyT, refs->BodyR, refs->AttackBox, InitialBodyPos);
    OnReload();
}

void PetInst_Real::OnReload()
{
    Data = PetDef::Get(Type); // the tables have been built anew
    BodyAnim.OnFrameEnter = [this](ZintAnimClip& clip, const ZintAnimFrame& frame, int index) { OnPetFrame(clip, frame, index); };
}

void PetInst_Real::RebuildAttribsCache()
{
    const GameInst& game = *GameCode::Game;
    for (const AttribDef& attrib : Data->Attribs)
        SetAttribValue(
            attrib.Type, game.GetPetAttribValue(attrib, game.SaveData->GetEquippedPetLevel(), game.SaveData->GetPetPower()));
}

// Looks

void PetInst_Real::SetSortOrder(int value)
{
    RefsValue->BodyR->SetSorting(RefsValue->BodyR->SortingLayer(), value);
    RefsValue->ShadowR->SetSorting(RefsValue->ShadowR->SortingLayer(), value - 1);
}

// Also mirrors the body's offsets in the clips, so that the pet lunges the way it faces.
void PetInst_Real::SetFlipped(bool value)
{
    ActorInst::SetFlipped(value);
    BodyAnim.PositionOffsetMul.x = Forward();
}

float PetInst_Real::PlayAnimation(eAnimTag tag, const AnimPlay& play)
{
    AnimPlay facing = play;
    facing.ResetPosition = true;
    facing.PositionMul.x = Forward();
    return ActorInst::PlayAnimation(tag, facing);
}

void PetInst_Real::PlayIdle()
{
    PlayAnimation(ActorDef::GetRandomIdleVariant(Data->IdleVariants));
}

void PetInst_Real::OnPetFrame(ZintAnimClip& clip, const ZintAnimFrame& frame, int index)
{
    if (frame.IsHitFrame() && LastAttackInfo && State != ePetState::DoingAbility)
        ShootBasicAttack();
    if (State == ePetState::DoingAbility)
        ShowSignatureOf(index);
    if (const auto entered = GeneralFrameCallback)
        entered(clip, frame, index);
    if (Data->PetShadowType == ePetShadow::AbilityOffset && State == ePetState::DoingAbility)
        return; // the ability places the shadow
    ::SetX(RefsValue->ShadowT, Data->PetShadowType == ePetShadow::Bounds ? BodyBounds().Center.x : T().Position().x);
}

void PetInst_Real::Poof(bool in)
{
    DropAbility();
    SetActive(RefsValue, in);
    if (in) {
        SetPosition(GameCode::Game->GetPetSpawnPos());
        SetState(ePetState::Chill);
    }
    SpawnSmokes();
    IsActive = in;
}

void PetInst_Real::SpawnSmokes()
{
    GameCode::Game->SpawnItem(
        eSpawnable::Smoke_1, Position(), {.AnimSpeed = 2, .Shift = Shift(), .SortOrder = BodySortOrder() + 1});
}

// States

bool PetInst_Real::SetState(ePetState newState)
{
    switch (newState) {
    case ePetState::Pause:
    case ePetState::Chill:
        State = newState;
        StateTimer = PauseTime;
        PlayIdle();
        break;
    case ePetState::Chase:
        if (!Target || State == newState)
            return false;
        State = newState;
        LookAtTarget();
        PlayAnimation(eAnimTag::Walk);
        break;
    case ePetState::Attack:
        if (State == newState)
            return false;
        State = newState;
        StateTimer = 0;
        return true;
    case ePetState::DoingAbility:
        State = newState;
        break;
    }
    RefsValue->AttackBox->IsEnabled = false;
    return State == newState;
}

// Draws the pet in front of the enemies once one of them touches it, so that the player sees it. It stays behind the fighter.
static void StepIntoSight(PetInst_Real& pet)
{
    const GameInst& game = *GameCode::Game;
    // The pet's shadow, one order below the pet, is in front of the enemies, too.
    const int beforeEnemies = game.Player->BodySortOrder() + GameParams::EnemySortRange.Value2 + 2;
    const Bounds own = pet.BodyBounds();
    if (pet.BodySortOrder() < beforeEnemies && std::ranges::any_of(game.Battle->Enemies, [&](const Ref<EnemyInst>& enemy) {
            return enemy->RefsValue && ZintMath::IsOverlappingAABB(enemy->BodyBounds(), own);
        }))
        pet.SetSortOrder(beforeEnemies);
}

// Near the fighter, the pet is drawn a little aside, or parts of it would be seen between his legs. During an ability, it is
// drawn at its own place.
static void ShowBesideFighter(const PetInst_Real& pet)
{
    constexpr float Room = 27, Beside = 12;
    const bool isFree = pet.State == ePetState::DoingAbility;
    const float fighterX = GameCode::Game->Player->Position().x, way = pet.Position().x - fighterX;
    const bool followsTarget = !isFree && std::abs(way) < Beside && pet.HasValidTarget();
    const float side = std::copysign(1.f, followsTarget ? pet.Target->Position().x - fighterX : way);
    StandAside(pet, side, isFree ? 0 : Room, isFree ? 3 : 2); // in large steps, since it hurries past him
}

void PetInst_Real::TickMain(float dt)
{
    if (!IsActive)
        return;
    TickAnimations(dt);
    StepIntoSight(*this);
    ShowBesideFighter(*this);
    TickState(dt);
    TickCollision();
    rim.Tick(*RefsValue, State == ePetState::DoingAbility || (State == ePetState::Attack && IsAnimating()), dt);
}

void PetInst_Real::TickCutscene(float dt)
{
    if (!IsActive)
        return;
    DropAbility(); // nothing ticks the ability in a cutscene: the pet would roll or fly out of the view
    TickAnimations(dt);
    rim.Tick(*RefsValue, false, dt);
}

void PetInst_Real::TickState(float dt)
{
    if (State != ePetState::DoingAbility)
        AbilityCooldown -= dt;
    switch (State) {
    case ePetState::Pause:
        if ((StateTimer -= dt) < 0)
            SetState(ePetState::Chill);
        return;
    case ePetState::Chill:
        return TickChill(dt);
    case ePetState::Chase:
        return TickChase(dt);
    case ePetState::Attack:
        return TickAttack(dt);
    case ePetState::DoingAbility:
        return StateTimer != -1 && (StateTimer -= dt) < 0 ? EndAbility() : TickAbility(dt);
    }
}

void PetInst_Real::TickChill(float dt)
{
    if (HasValidTarget() || (!IsOffScreen() && TryFindNewTarget())) {
        SetState(ePetState::Chase);
        return;
    }
    const GameInst& game = *GameCode::Game;
    if (GameCode::IsWithinRangeX(this, game.Player, IDLE_RANGE)) {
        if (!BodyAnim.IsPlayingTag(eAnimTag::Idle))
            SetState(ePetState::Pause);
        return;
    }
    if (IsInKillZone())
        SetX(game.Camera->Min.x - BodyBounds().Extents.x / 2);
    const float gap = GameCode::GetClosestDistanceX(*this, *game.Player);
    const float pace = GetAttribValue(eAttrib::MoveSpeed);
    const float speed = ZintMath::Remap01(gap, StrollGap, SprintGap, gap, SprintShare * pace);
    BodyAnim.Speed = std::max(speed / pace, 1.f);
    TickMove(dt, speed);
    LookAtPlayer();
    if (!BodyAnim.IsPlayingTag(eAnimTag::Walk))
        PlayAnimation(eAnimTag::Walk);
}

void PetInst_Real::TickChase(float dt)
{
    if (!HasValidTarget()) {
        SetState(ePetState::Chill);
        return;
    }
    LookAtTarget();
    TickMove(dt, GetAttribValue(eAttrib::MoveSpeed));
    if (const PetAttackInfo* attack = GetAttackInfo()) {
        LastAttackInfo = attack;
        SetState(ePetState::Attack);
    }
}

void PetInst_Real::TickAttack(float dt)
{
    if ((StateTimer -= dt) >= 0) {
        LookAtTarget();
        if (!IsAnimating())
            PlayAnimation(eAnimTag::Idle);
        return;
    }
    if (!HasValidTarget()) {
        SetState(ePetState::Chill);
        return;
    }
    LookAtTarget();
    if (AbilityCooldown < 0 && DoAbility()) {
        AbilityCooldown = Data->AbilityCooldown;
        return;
    }
    if (const PetAttackInfo* attack = GetAttackInfo())
        LastAttackInfo = attack;
    if (LastAttackInfo && GameCode::IsWithinRangeX(this, Target, LastAttackInfo->Range))
        AttackDirect(LastAttackInfo->Variant);
    else
        SetState(ePetState::Pause);
}

// The pet's target

bool PetInst_Real::HasValidTarget() const
{
    return GameCode::Game->IsActorValid(Target) && !Target->IsDead() && !Target->IsOffScreen();
}

// Takes the enemy nearest to the fighter as the target. Returns false if he is out of range.
bool PetInst_Real::TryFindNewTarget()
{
    Ref<EnemyInst> nearest;
    for (const Ref<EnemyInst>& enemy : GameCode::Game->Battle->Enemies)
        if (!enemy->IsDead() && !enemy->IsOffScreen() && !(int(enemy->Data->Location) & Data->IgnoreLocations)
            && (!nearest || EnemyPlayerDistanceComparer::Instance(enemy, nearest)))
            nearest = enemy;
    if (!GameCode::IsWithinRangeX(this, nearest, CHASE_RANGE))
        return false;
    Target = nearest;
    return true;
}

void PetInst_Real::LookAtTarget()
{
    if (GameCode::Game->IsActorValid(Target))
        LookAt(Target->Position().x);
}

void PetInst_Real::LookAtPlayer()
{
    LookAt(GameCode::Game->Player->Position().x);
}

bool PetInst_Real::IsInKillZone() const
{
    const GameCamera& camera = *GameCode::Game->Camera;
    return Position().x < camera.Min.x - KillZoneShare * camera.Size.x;
}

void PetInst_Real::TickMove(float dt, float speed)
{
    GameInst& game = *GameCode::Game;
    ModXSetY(Forward() * speed * dt, game.Level->GroundY);
    game.Audio->PlayAtMostEvery(RunningSoundPause, Data->RunningSound, RunningVolume);
}

// The pet's blows

const PetAttackInfo* PetInst_Real::GetAttackInfo() const
{
    const PetAttackInfo& attack = Data->AttackInfos[size_t(ZintRandom::GetWeightedChoice(Data->AttackInfos))];
    return GameCode::IsWithinRangeX(this, Target, attack.Range) ? &attack : nullptr;
}

void PetInst_Real::AttackDirect(int attackVariant)
{
    DamageContext = DamageParams(GetDamage());
    DamageContext.Flags = Data->StandardAttackFlags;
    DamageContext.AttackerFacing = Forward();
    DamageContext.KOChance = 0.25f;
    DamageContext.KOForce = GameCode::Game->KOForceDefault * Vec2{Forward(), 1};
    DamageContext.KOVariance = {0.85f, 0.85f};
    DamageContext.HitSFX = eAudio::BattleHit_1;
    DamageContext.PushBackAmount = GameParams::AttackPushback;

    const float length = PlayAnimation(ActorDef::GetAnimVariant(eAnimTag::Attack, attackVariant));
    StateTimer = std::max(1 / GetAttribValue(eAttrib::ATKSpeed), length);
    const eAudio sound = Data->GetAttackSound(attackVariant);
    GameCode::Game->Audio->PlayAtMostEvery(Data->GetAttackSoundPause(sound), sound, AttackVolume);
}

void PetInst_Real::TickCollision()
{
    GameInst& game = *GameCode::Game;
    if (!RefsValue->AttackBox->IsEnabled || !game.CanCheckCollisions())
        return;
    DamageParams dp = DamageContext;
    const Bounds box = RefsValue->AttackBox->Update();
    Ref<EnemyInst> victim; // the first one
    Vec2 textPos;
    GameCode::ForEnemiesIn(box, [&](const Ref<EnemyInst>& enemy, const Bounds& target) {
        dp.DamagePoint = ClampedPositionInBounds(box, target.Center.XY());
        if (!enemy->TakeDamage(dp) || victim)
            return;
        victim = enemy;
        textPos = TopCenter(target).XY();
    });
    HitThisFrame = bool(victim);
    if (victim && !dp.HasFlag(eDamageFlags::IgnoreDamageText))
        game.ShowDamageText(this, dp, textPos, victim);
}
