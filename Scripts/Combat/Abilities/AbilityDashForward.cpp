/*
 * Carries the fighter to an enemy, or 80 units ahead when there is none, and strikes on arrival.
 * Initialize chooses the attack in advance and holds the slide clip for a short crouch; Tick then
 * starts the move once, waits for HasArrived and ends the ability. Finished takes back what the
 * dash changed: the move, the follow setting and the overrides that ChooseAttack left on the
 * fighter.
 */
#include "Combat/Abilities/AbilityDashForward.h"
#include "Combat/Actors/HitBoxes.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/CurvesAsset.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Util/GameMath.h"
#include "Util/ZintRandom.h"

constexpr float CrouchTime = 0.025f;
constexpr float FollowWhileDashing = 0.05f;
constexpr float ArrivedAt = 0.5f;    // share of the dash's time; the curve has reached the target by then
constexpr float RecoveryTime = 0.2f; // seconds after the blow
constexpr float UppercutChance = 0.35f;
constexpr Vec2 UppercutForce{100, 250}, UppercutVariance{0.75f, 0.85f};

void AbilityDashForward::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    Facing_f = direction;
    ChooseAttack();
    PushFollow(FollowWhileDashing);
    P->DashFX(eDashType::PlayerDash, DashTime);
    P->PlayAnimation(eAnimTag::Slide);
    P->BodyAnim.Pause();
    Timer = CrouchTime;
    State = 1;
    GameCode::Game->Audio->PlayAtMostEvery(1, eAudio::PlayerDashForward, 0.65f);
}

void AbilityDashForward::ChooseAttack()
{
    // DashAttack stays None without an enemy, and Tick then finishes without a blow.
    if (!Enemy)
        return;
    DashAttack = GameCode::Game->GetPickupAttack();
    if (DashAttack != eAttackType::None)
        return;
    if (ZintRandom::RollChance(UppercutChance)) {
        DashAttack = eAttackType::Uppercut_2;
        P->OverrideKOForce = GameCode::GetVarriedForce(UppercutForce, UppercutVariance);
        P->OverrideIgnoreDashFX = true;
        return;
    }
    // The uppercut has taken 35 percent by now, so the two kicks get 16.25 percent each and the
    // punch 32.5.
    const float draw = ZintRandom::Inclusive(0.f, 1.f);
    DashAttack = draw < 0.25f ? eAttackType::MidKick : draw < 0.5f ? eAttackType::LowKickSweep : eAttackType::MidPunchLeft;
}

void AbilityDashForward::Tick(float dt)
{
    if (State == 1) {
        Timer -= dt;
        if (Timer > 0)
            return;
        Timer = 0;
        State = 2;
        return;
    }
    // Juice also marks that the move has begun; without this test each tick would start another.
    if (!Juice)
        StartMove();
    if (!Juice || !HasArrived())
        return;
    if (DashAttack != eAttackType::None)
        Strike();
    Finished();
}

void AbilityDashForward::StartMove()
{
    const bool hasTarget = Enemy && Enemy->RefsValue;
    // An enemy at distance 0 still gets a move of 1 in the dash's direction. A modified speed of 2
    // turns a DashTime of 0.4 into 0.2 seconds.
    const float distance = hasTarget ? std::max(GameCode::GetClosestDistanceX(*P, *Enemy), 1.f) : DASH_TRAVEL_DIST;
    TravelOffset = Facing_f * distance;
    Juice = GameCode::JuiceMoveItLocal(P->RefsValue->T, GameCode::ToOffsetX(TravelOffset), DashTime / P->GetModifiedSpeed(1),
        eTime::Game, GameCode::Game->Curves->dashPunchCurve);
}

bool AbilityDashForward::HasArrived() const
{
    return Juice->IsFinished() || Juice->StateTimer >= ArrivedAt || GameCode::HasCollidedInDirection(*P);
}

// Starts the attack at its hit frame: the dash replaces the wind-up.
void AbilityDashForward::Strike()
{
    P->Attack(DashAttack, {.Force = true});
    const ZintAnimFrame* contact = P->BodyAnim.SetFrame(eFrameFlags::HitFrame);
    if (!contact) {
        GameCode::fatal("Should have found a hit frame in this dash attack. Make sure it's setup in Zint Animator. Attack: "
            + EnumName(DashAttack));
        return;
    }
    // Frame and time are set together, so that the clip plays on from the blow and not from its
    // beginning.
    P->BodyAnim.PlaybackTime = contact->StartTime;
    P->StateTimer = RecoveryTime;
}

void AbilityDashForward::Finished()
{
    AbilityInst::Finished();
    StopMove(Juice);
    P->OverrideKOForce.reset(); // these two are for the dash's own blow, which may never have come
    P->OverrideIgnoreDashFX = false;
    P->DoneAbility();
    PopFollow();
}
