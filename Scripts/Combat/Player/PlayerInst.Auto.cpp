#include "Combat/Player/PlayerInst.h"
#include "Combat/Abilities/AbilityBoomBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"

constexpr float ViewMargin = 24;
constexpr float ReachableHeight = 56;
constexpr float NoticeTime = 0.666f; // for the pose at the first enemy
constexpr float SuperReach = 40;
constexpr float BrokenOffShare = 0.25f; // share of the last pause, if the target has stepped out of reach
constexpr float BoomBoxPush = 0.9f;
constexpr float BoomBoxIdleDelay = 0.325f;

void PlayerInst::TickAutoPilot(float dt)
{
    GameInst& game = *GameCode::Game;
    const float boostedDt = GetModifiedSpeed(dt);
    Auto->IdleTimer = std::max(Auto->IdleTimer - boostedDt, 0.f);

    const Ref<EnemyInst> previousTarget = std::exchange(ClosestEnemy, FindTarget());
    const Vec2 place = RefsValue->BodyT->Position2();
    const float left = std::max(place.x - GameParams::PlayerMinNoticeDistance, game.Camera->Min.x + ViewMargin);
    const float right = std::min(place.x + GameParams::PlayerMinNoticeDistance, game.Camera->Max.x - ViewMargin);
    if (const Ref<AbilityBoomBox> boomBox = Cast<AbilityBoomBox>(GetActiveAbility(eAbility::BoomBox))) {
        SteerBoomBox(*boomBox, bool(previousTarget), left, right);
        return;
    }

    const bool isFree = Auto->IdleTimer <= 0 && (IsIdle() || IsMoving());
    const auto walkOn = [&](eFacing facing) {
        if (isFree)
            AutoMove(facing);
    };
    if (!ClosestEnemy) {
        walkOn(eFacing::Right);
        return;
    }
    if (!CanAttack || IsDoingAbility())
        return;
    const Vec2 target = ClosestEnemy->RefsValue->BodyT->Position2();
    const float distance = target.x - place.x;
    const eFacing side = distance < 0 ? eFacing::Left : eFacing::Right;
    if (target.x <= left) { // the enemy is far behind
        walkOn(eFacing::Right);
        return;
    }
    if (!NoticedFirstEnemy)
        NoticeFirstEnemy(distance);
    if (target.y - place.y >= ReachableHeight) {
        walkOn(eFacing::Right);
        return;
    }
    if (std::abs(distance) > GameParams::PlayerMinAttackDistance) {
        NoticeTimer -= boostedDt;
        if (NoticeTimer <= 0)
            walkOn(side);
        return;
    }
    if (isFree)
        BeginAutoAttack(side);
}

// Returns the living enemy on the screen that is nearest to the fighter.
Ref<EnemyInst> PlayerInst::FindTarget() const
{
    Ref<EnemyInst> nearest;
    for (const Ref<EnemyInst>& enemy : GameCode::Game->Battle->Enemies)
        if (enemy && enemy->RefsValue && !enemy->IsDead() && !enemy->IsOffScreen()
            && (!nearest || EnemyPlayerDistanceComparer::Instance(enemy, nearest)))
            nearest = enemy;
    return nearest;
}

void PlayerInst::SteerBoomBox(AbilityBoomBox& boomBox, bool hadTarget, float left, float right)
{
    if (!GameCode::CheckTime(BB_LastMoveValue, BB_LastMoveDelay))
        return;
    BB_LastMoveDelay = hadTarget ? ZintRandom::Inclusive(0.1f, 0.5f) : BoomBoxIdleDelay;
    if (Auto->IdleTimer > 0)
        return;
    const float targetX = ClosestEnemy ? ClosestEnemy->RefsValue->BodyT->Position2().x : right + 1;
    const bool isLeft = targetX > left && targetX <= right && targetX < RefsValue->BodyT->Position2().x;
    boomBox.Move(isLeft ? -BoomBoxPush : BoomBoxPush);
}

void PlayerInst::NoticeFirstEnemy(float distance)
{
    NoticedFirstEnemy = true;
    NoticeTimer = 0;
    if (ClosestEnemy->IsBOMB() || IsSuperActive())
        return;
    NoticeTimer = NoticeTime;
    SetIdle(distance < 0 ? eAnimTag::Idle_3 : eAnimTag::Idle_2);
    ShowAlert();
}

void PlayerInst::BeginAutoAttack(eFacing side)
{
    SetFacing(side);
    if (Auto->IsDoingSequence())
        return;
    Auto->SetIdle(0);
    if (const eAttackType pickup = GameCode::Game->GetPickupAttack(); pickup != eAttackType::None) {
        Attack(pickup);
        return;
    }
    Auto->CurrentSequence = GetAttackSequence(IsSuperActive() ? Auto->SuperSequences : Auto->NormalSequences);
    if (Auto->CurrentSequence.empty())
        return;
    Auto->NextAttackIndex = 1;
    Attack(Auto->CurrentSequence.front());
}

bool PlayerInst::CheckAutoAttackSeq()
{
    if (!Auto->IsDoingSequence())
        return false;
    const GameInst& game = *GameCode::Game;
    const int count = Auto->CurrentSequence.Count();
    const eAttackType next = Auto->CurrentSequence[size_t(Auto->NextAttackIndex)];
    if (!game.IsMastery && game.IsActorValid(ClosestEnemy)) {
        const float distance = std::abs(ClosestEnemy->RefsValue->BodyT->Position2().x - RefsValue->BodyT->Position2().x);
        if (distance > (IsSuperActive() ? SuperReach : GameParams::PlayerMinAttackDistance)) {
            Auto->TerminateSequence(); // the attack below is its last one
            Auto->IdleTimer = Auto->IdleWaitTime * BrokenOffShare;
        }
    }
    Attack(next);
    if (++Auto->NextAttackIndex >= count)
        Auto->TerminateSequence();
    return true;
}

void PlayerInst::AutoMove(eFacing facing)
{
    const GameLevel& level = *GameCode::Game->Level;
    if (level.ExitPoint) {
        if (level.HasReachedExit()) {
            SetIdle();
            return;
        }
        facing = level.ExitPoint->x < Position().x ? eFacing::Left : eFacing::Right;
    }
    SetMove(facing, GetRunOrWalk());
}

void PlayerInst::ShowAlert()
{
    const PlayerRefs& refs = *Refs();
    refs.AlertR->Owner().SetActive(true);
    refs.AlertR->SetColor(refs.AlertR->GetColor().WithAlpha(1));
    GameCode::JuicePopIt(refs.AlertT, 0.25f, 0.1f);
    GameCode::RunDelayed(
        0.5f, [sign = refs.AlertR] { GameCode::JuiceFadeItOut(sign, 0.15f, eTime::Game, {}, eCallback::HideTarget); });
    GameCode::Game->Audio->Play(eAudio::PlayerAlert_1);
}
