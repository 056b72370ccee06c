/*
 * Holds what abilities have in common: the fighter, the direction he faced at the start, a state
 * number and a timer. A derived class sets State and StateTimer, and CountDown then runs the timer
 * down and calls End, which finishes the ability before it frees the fighter.
 */
#include "Combat/Abilities/AbilityInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Juice/MoveJuice.h"
#include "UI/Run/UIHud.h"

void AbilityInst::Initialize(eAbility type)
{
    P = GameCode::Game->Player;
    Facing_f = float(P->Facing());
    Type = type;
}

void AbilityInst::Finished()
{
    State = 0;
    StateTimer = 0;
    UIHud::SetDirty(eHudPortion::Abilities);
}

bool AbilityInst::CountDown(float dt)
{
    StateTimer -= dt;
    // A timer at exactly 0 still runs; the ability ends on the first tick that takes it below 0.
    if (StateTimer >= 0)
        return false;
    End();
    return true;
}

void AbilityInst::End()
{
    Finished();
    P->DoneAbility();
}

Vec2 AbilityInst::Ahead(Vec2 offset) const
{
    // With Facing_f at -1, {26, 0} becomes {-26, 0}; y is not mirrored.
    return P->Position() + offset * Vec2{Facing_f, 1};
}

void AbilityInst::StopMove(const Ref<MoveJuice>& move) const
{
    if (!move || !move->IsRunning())
        return;
    move->TargetPos = P->T().LocalPosition();
    move->Finished();
}

Ref<AbilityDef> AbilityInst::Data()
{
    if (!CachedData)
        CachedData = GameCode::Datas->Abilities->GetByType(Type);
    return CachedData;
}

void AbilityInst::PushFollow(float amount)
{
    GameCamera& camera = *GameCode::Game->Camera;
    // Only a camera at its original follow is slowed, so PopFollow resets nothing that this
    // ability hasn't changed.
    IsPushed = camera.FollowPercent == GameCamera::OriginalFollowPercent;
    if (IsPushed)
        camera.SetFollow(amount);
}

void AbilityInst::PopFollow()
{
    if (std::exchange(IsPushed, false))
        GameCode::Game->Camera->ResetFollow();
}
