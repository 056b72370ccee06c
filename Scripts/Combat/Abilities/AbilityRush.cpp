/*
 * Gives rushes a common start and end. A derived class calls TakeOff once, moves the fighter
 * through Juice, and calls Finished when he has arrived.
 */
#include "Combat/Abilities/AbilityRush.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Player/PlayerInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"

constexpr float TrailTime = 0.5f;
constexpr float VoicePause = 3;

void AbilityRush::Initialize(eAbility type)
{
    AbilityInst::Initialize(type);
    State = 1;
}

void AbilityRush::TakeOff(eAnimTag clip, eAudio voice, float follow)
{
    PushFollow(follow);
    P->DashFX(eDashType::PlayerAbility, TrailTime);
    P->PlayAnimation(clip, {.ResetPosition = true, .PositionMul = {Facing_f, 1}});
    // The clip stands still to hold one pose; a derived class changes the frame or resumes it.
    P->BodyAnim.Pause();
    GameAudio& audio = *GameCode::Game->Audio;
    audio.Play(eAudio::AbilityDashPunch);
    audio.PlayAtMostEvery(VoicePause, voice, 1.5f);
}

void AbilityRush::Finished()
{
    StopMove(Juice);
    P->RefsValue->AttackBox->IsEnabled = false;
    // Derived classes end through Finished and not through End, so the fighter must be freed here.
    P->DoneAbility();
    PopFollow();
    AbilityInst::Finished();
}
