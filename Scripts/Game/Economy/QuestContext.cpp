/*
 * Starts a context with the place alone; the setters add the rest.
 */
#include "Game/Economy/QuestContext.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"

QuestContext QuestContext::Default()
{
    return {.Event = GameCode::Game->GetEventOrNone(), .Level = GameCode::Game->CurrentLevel()};
}
