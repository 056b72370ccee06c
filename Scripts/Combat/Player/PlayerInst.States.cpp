#include "Combat/Player/PlayerInst.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Data/Defs/AttackDef.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/GameQuests.h"
#include "Game/GameInst.h"
#include "Online/Server/GameSessionStats.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintMath.h"
#include "Util/ZintRandom.h"

constexpr float WalkMultiplier = 1.25f;
constexpr float RunMultiplier = 2;
constexpr float ComboWindow = 0.2f; // seconds after a clip in which the next attack follows without an idle pose
constexpr float RunFXPause = 0.25f;
constexpr float RunFXTime = 0.1f;

const std::array<const char*, 4> PlayerInst::VictoryPoses{"Idle_MorvoPose", "Idle_Peace", "Idle_Power", "Idle_ThumbsUp"};

// What every change of state has in common. Call it after the change.
void PlayerInst::EnterState(ePlayerState newState)
{
    CurrentState = newState;
    CanAttack = newState == ePlayerState::Idle || newState == ePlayerState::Moving;
    if (newState != ePlayerState::Attacking) {
        Auto->TerminateSequence();
        RefsValue->AttackBox->IsEnabled = false;
        LastAttack = nullptr;
    }
    CheckSyncAnimation();
}

bool PlayerInst::SetIdle(eAnimTag idleAnim, float idleTime, bool force)
{
    if (IsIdle() && !force)
        return false;
    CurrentState = ePlayerState::Idle;
    StateTimer = idleTime;
    PlayAnimation(idleAnim != eAnimTag::Nothing ? idleAnim : eAnimTag::Idle_1, {.ResetPosition = true});
    EnterState(ePlayerState::Idle);
    return true;
}

bool PlayerInst::SetMove()
{
    return SetMove(Facing(), eAnimTag::Run);
}

bool PlayerInst::SetMove(eFacing facing, eAnimTag moveAnim)
{
    if (moveAnim == eAnimTag::Nothing)
        moveAnim = eAnimTag::Run;
    if (IsMoving() && Facing() == facing && BodyAnim.IsPlayingTag(moveAnim))
        return false;
    CurrentState = ePlayerState::Moving;
    SetFacing(facing);
    MoveMultiplier = moveAnim == eAnimTag::Run ? RunMultiplier : WalkMultiplier;
    PlayAnimation(moveAnim);
    EnterState(ePlayerState::Moving);
    return true;
}

bool PlayerInst::Attack(eAttackType attackType, const AttackAim& aim)
{
    if (!CanAttack && !aim.Force)
        return false;
    StartAttack(*AttackDef::Get(attackType), aim.Direction, aim.Snap);
    EnterState(ePlayerState::Attacking);
    return true;
}

bool PlayerInst::UseAbilityByType(eAbility type, int targetId, float direction)
{
    if (!UseAbility_Internal({type, targetId, direction}))
        return false;
    StateTimer = -1;
    if (type != eAbility::Mastery && type != eAbility::DashForward) {
        GameInst& game = *GameCode::Game;
        game.SaveData->ModStat(eStat::AbilitiesUsed, 1);
        game.SessionStats->AbilitiesUsed += 1;
        game.Quests->Tick(eQuest::UseAbility, 1, QuestContext::Default().SetAbility(type));
    }
    EnterState(ePlayerState::DoingAbility);
    return true;
}

void PlayerInst::ResumeAbility()
{
    StateTimer = -1;
    EnterState(ePlayerState::DoingAbility);
}

bool PlayerInst::SetState(ePlayerState newState, const StateContext& context)
{
    const auto tag = [](float value) { return eAnimTag(int64_t(value)); };
    switch (newState) {
    case ePlayerState::Idle:
        return SetIdle(tag(context.Value1), context.Value2, context.Force);
    case ePlayerState::Moving:
        return SetMove(context.Value1 < 0 ? eFacing::Left : eFacing::Right, tag(context.Value2));
    case ePlayerState::Attacking:
        return Attack(eAttackType(Truncate(context.Value1)),
            {.Direction = eDirection(Truncate(context.Value2)), .Snap = context.Value3, .Force = context.Force});
    case ePlayerState::DoingAbility:
        return UseAbilityByType(eAbility(Truncate(context.Value1)), Truncate(context.Value2), context.Value3);
    }
    return false;
}

// Ticking the states

void PlayerInst::TickState(float dt)
{
    if (IsPendingIdle && !IsAttackingOrDoingAbility() && (IsIdle() || SetIdle()))
        IsPendingIdle = false;

    switch (CurrentState) {
    case ePlayerState::Idle:
        if (StateTimer <= 0)
            return;
        StateTimer -= dt;
        if (StateTimer < 0) {
            StateTimer = 0;
            SetMove();
        }
        return;
    case ePlayerState::Moving:
        ModX(GetMoveSpeed() * float(Facing()) * dt);
        return;
    case ePlayerState::Attacking:
        TickAttackState(dt);
        return;
    case ePlayerState::DoingAbility:
        if (StateTimer == -1)
            return;
        StateTimer -= dt;
        if (StateTimer <= 0)
            DoneAbility();
        return;
    }
}

void PlayerInst::TickAttackState(float dt)
{
    StateTimer -= dt;
    if (StateTimer > 0)
        return;
    CanAttack = true;
    if (!CheckAutoAttackSeq() && StateTimer < -ComboWindow / GetModifiedSpeed(1))
        SetIdle();
}

// Walking and running

void PlayerInst::MoveFaster()
{
    if (MoveMultiplier == MAX_MOVE_MULTIPLIER)
        return;
    if (BodyAnim.IsPlayingTag(eAnimTag::Walk)) {
        PlayAnimation(eAnimTag::Run);
        MoveMultiplier = RunMultiplier;
    } else
        MoveMultiplier = std::min(MoveMultiplier + 1, MAX_MOVE_MULTIPLIER);
    BodyAnim.Speed = ZintMath::Remap(MoveMultiplier, RunMultiplier, MAX_MOVE_MULTIPLIER, 1, MAX_MOVE_ANIMATION);
    CheckSyncAnimation();
}

float PlayerInst::GetMoveSpeed() const
{
    return GetAttribValue(eAttrib::MoveSpeed) * MoveMultiplier;
}

eAnimTag PlayerInst::GetRunOrWalk() const
{
    return GameCode::Game->IsMastery ? eAnimTag::Run : GetCasualRunOrWalk();
}

eAnimTag PlayerInst::GetCasualRunOrWalk() const
{
    return IsSuperActive() ? eAnimTag::Run : eAnimTag::Walk;
}

void PlayerInst::CheckRunFX()
{
    if (GameCode::CheckTime(LastRunDashTime, RunFXPause))
        DashFX(eDashType::PlayerRun, RunFXTime);
}

// Clips

float PlayerInst::PlayAnimation(eAnimTag tag, const AnimPlay& play)
{
    AnimPlay boosted = play;
    ModifySpeed(boosted.Speed);
    return ActorInst::PlayAnimation(tag, boosted);
}

void PlayerInst::ModifySpeed(float& speed) const
{
    if (SpeedBoost > 0 && !GameCode::Game->IsCutscene())
        speed += speed * SpeedBoost;
}

float PlayerInst::GetAnimationTime(eAnimTag tag) const
{
    return BodyAnim.Storage ? BodyAnim.Storage->GetClipLength(tag) : 0;
}

void PlayerInst::PlayVPose(int index)
{
    PlayAnimation(
        eAnimTag::Nothing, {.ClipName = index == -1 ? ZintRandom::RandomValue(VictoryPoses) : At(VictoryPoses, size_t(index))});
}
