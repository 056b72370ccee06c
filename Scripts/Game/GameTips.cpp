#include "Game/GameTips.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Save/SavedData.h"

void GameTips::Check(eTip tipType, bool force, Ref<Object> context)
{
    GameCode::Run(CheckCR(tipType, force, context));
}

Routine GameTips::CheckCR(eTip tipType, bool force, Ref<Object> context)
{
    co_return;
}

bool GameTips::IsSeen(eTip tip) const
{
    const List<eTipState>& tips = GameCode::Game->SaveData->Tips;
    return size_t(tip) < tips.size() && tips[size_t(tip)] == eTipState::Seen;
}

void GameTips::SetSeen(eTip tip)
{
    List<eTipState>& tips = GameCode::Game->SaveData->Tips;
    if (size_t(tip) < tips.size())
        tips[size_t(tip)] = eTipState::Seen;
}
