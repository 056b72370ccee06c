#include "Frame/Diagnostics.h"
#include "Game/GameInst.h"
#include "Save/Records/SavedData.h"

bool GameInst::UseScroll(const Ref<SavedScroll>& scroll)
{
    if (scroll->Count <= 0)
        return false;
    --scroll->Count;
    return true;
}

bool GameInst::CanUseScroll(const Ref<SavedScroll>& scroll) const
{
    GameCode::NotImplemented("CanUseScroll");
    return false;
}

void GameInst::TickScrolls(float dt) { }

void GameInst::KillActiveScrolls() { }

void GameInst::PauseActiveScrolls() { }

void GameInst::ResumePausedScrolls() { }

void GameInst::SetActiveScrollsFX(bool value) { }
