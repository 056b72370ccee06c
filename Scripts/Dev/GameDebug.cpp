#include "Dev/GameDebug.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Save/Records/SavedData.h"

using GameCode::Game;

static int BitOf(eDebugToggle flag)
{
    return int(1u << (unsigned(flag) % 32));
}

int GameDebug::Toggles() const
{
    return Game && Game->SaveData ? Game->SaveData->DebugToggles : 0;
}

void GameDebug::SetToggles(int value)
{
    if (Game && Game->SaveData)
        Game->SaveData->DebugToggles = value;
}

bool GameDebug::HasFlag(eDebugToggle flag) const
{
    return Toggles() & BitOf(flag);
}

bool GameDebug::SetFlag(eDebugToggle flag, bool value)
{
    SetToggles(value ? Toggles() | BitOf(flag) : Toggles() & ~BitOf(flag));
    return value;
}
