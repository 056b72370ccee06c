#include "Frame/Diagnostics.h"
#include "Game/GameInst.h"

void GameInst::DoMastery()
{
    GameCode::NotImplemented("DoMastery");
}

Routine GameInst::DoMasteryCR(int wavesCleared)
{
    GameCode::NotImplemented("DoMasteryCR");
    co_return;
}
