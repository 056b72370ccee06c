#include "Combat/Abilities/AbilityInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Game/World/GameCamera.h"
#include "Game/GameInst.h"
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
    if (StateTimer >= 0)
        return false;
    Finished();
    P->DoneAbility();
    return true;
}

Ref<AbilityDef> AbilityInst::Data()
{
    if (!cachedData)
        cachedData = GameCode::Datas->Abilities->GetByType(Type);
    return cachedData;
}

void AbilityInst::PushFollow(float amount)
{
    GameCamera& camera = *GameCode::Game->Camera;
    isPushed = camera.FollowPercent == GameCamera::OriginalFollowPercent;
    if (isPushed)
        camera.SetFollow(amount);
}

void AbilityInst::PopFollow()
{
    if (isPushed)
        GameCode::Game->Camera->ResetFollow();
}
