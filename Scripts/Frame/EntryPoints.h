#pragma once
#include "Frame/GameMessage.h"
#include "Core/Ref.h"

class IPlatform;

// What the entry component calls. Without a session they do nothing.
namespace GameCode {

void PFN_Initialize(Ref<IPlatform> platformServices);
void PFN_Update();
void PFN_OnApplicationPause(bool isPaused);
void PFN_OnApplicationQuit();
bool PFN_SendMessage(const GameMessage& message); // what it answers differs by kind; only failures matter

void AssignGlobals(); // from the session, after its code was replaced

}
