/*
 * Stores the current frame's unscaled time as the last show time.
 */
#include "Online/Services/GameAds.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"

void GameAds::ResetShowTime()
{
    LastShowTime = GameCode::Game->FrameTimeUnscaled;
}
