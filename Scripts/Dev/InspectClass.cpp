#include "Dev/InspectClass.h"
#include "Combat/Player/PlayerInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"

using GameCode::Game;

static PlayerInst* Player()
{
    return Game && Game->Player && Game->Player->RefsValue ? Game->Player.Get() : nullptr;
}

float InspectClass::PlayerHealth() const
{
    return Player() ? Player()->Health : 0;
}

void InspectClass::SetPlayerHealth(float value)
{
    if (Player())
        Player()->SetHealth(value);
}

Ref<Transform> InspectClass::PlayerTransform() const
{
    return Player() ? Player()->RefsValue->T : nullptr;
}

Ref<SavedData> InspectClass::SaveState() const
{
    return Game ? Game->SaveData : nullptr;
}

Ref<GameDebug> InspectClass::Debug() const
{
    return Game ? Game->DBG : nullptr;
}
