#include "Game/Economy/GameAch.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AchDef.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"
#include "Game/GameInst.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Save/Records/SavedData.h"

bool GameAch::CanTick() const
{
    return !GameCode::Game->IsTutorial() && !GameCode::Game->IsInsideEvent();
}

bool GameAch::TryTickBySet(SavedAch& ach, eAchType achType)
{
    const GameInst& game = *GameCode::Game;
    if (achType == eAchType::ReachWave)
        ach.CurrentValue = Truncate<uint64_t>(game.SaveData->GetHighestWave());
    else if (achType == eAchType::ReachHitStreak)
        ach.CurrentValue = std::max(ach.CurrentValue, Truncate<uint64_t>(game.Player->HitStreak));
    else
        return false;
    ach.IsDirty = true;
    return true;
}

void GameAch::Tick(eAchType achType, uint64_t value)
{
    const Ref<SavedAch> ach = CanTick() ? GameCode::Game->SaveData->GetCurrentAch(achType) : nullptr;
    if (!ach || !ach->IsTicking())
        return;
    const AchDef& data = *ach->Data();
    if (!TryTickBySet(*ach, achType)) {
        ach->CurrentValue += std::min(value, data.TargetValue - std::min(ach->CurrentValue, data.TargetValue));
        ach->IsDirty = true;
    }
    if (ach->CurrentValue < data.TargetValue)
        return;
    ach->State = eAchState::Complete;
    ZintSOCIAL::UnlockAchievement(GameCode::Platform_IsGoogle() ? data.Id_Google : data.Id_IOS);
    GameCode::Game->Metrics->SubmitAchComplete(data);
}
