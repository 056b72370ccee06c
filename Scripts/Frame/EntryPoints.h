#pragma once
#include "Core/Ref.h"
#include "Frame/GameMessage.h"

class IPlatform;
struct ZNetObject;
struct ZNetVar;

enum class eReloadState : int { ReloadBegan, ReloadEnded };

// The functions that GameEngine calls. Without a session they do nothing.
namespace GameCode {

void PFN_Initialize(Ref<IPlatform> platformServices);
void PFN_Update();
void PFN_OnApplicationPause(bool isPaused);
void PFN_OnApplicationQuit();
bool PFN_SendMessage(const GameMessage& message); // what the result means differs by message; callers ignore it
inline void PFN_OnDestroy() { }
inline void PFN_Dummy() { }

// For the developers' tools.
inline void PFN_GetStatsOutput(std::string&) { } // the game adds nothing to the console's figures
void PFN_OnDrawGizmos();
void PFN_OnZNetVarChanged(const ZNetObject& target, const ZNetVar& var);
void PFN_OnReload(Ref<IPlatform> platformServices, eReloadState state); // Dev/Reload/Reload.cpp
void AssignGlobals(); // sets the globals from the session, after its code was replaced

}
