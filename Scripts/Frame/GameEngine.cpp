#include "Frame/GameEngine.h"
#include "Assets/Bundle.h"
#include "Frame/EntryPoints.h"
#include "Frame/FileLog.h"
#include "Frame/GamePlatform_Google.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintBuildSettings.h"
#include "Game/Economy/TimeAway.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Scene/Loop.h"
#include "Types/Json.h"
#include "Util/ZintStringExtensions.h"

void GameEngine::OnEnable()
{
    Initialize();
    GameCode::PFN_Initialize(Platform);
}

void GameEngine::Initialize()
{
    Instance = this;
    if (!BuildSettings)
        BuildSettings = ZintBuildSettings::Load();
    IsInitialized = true;
    Platform = New<GamePlatform_Google>();
    FileLog::Register();
}

void GameEngine::Tick()
{
    if (!Loop::IsHeld()) {
        GameCode::PFN_Update();
    } else if (Game && !Loop::IsRestarting()) {
        TimeAway::NoteFrame();                  // the player is still here
        Game->Audio->Tick(Clock::UnscaledDt()); // plays the sound of the click that opened the ad or the purchase
    }
}

void GameEngine::OnPause(bool isPaused)
{
    GameCode::PFN_OnApplicationPause(isPaused);
}

void GameEngine::OnQuit()
{
    GameCode::PFN_OnApplicationQuit();
}

void GameEngine::OnDestroy()
{
    GameCode::PFN_OnDestroy();
}

void GameEngine::OnDrawGizmos()
{
    GameCode::PFN_OnDrawGizmos();
}

void GameEngine::GetStatsOutput(std::string& builder)
{
    GameCode::PFN_GetStatsOutput(builder);
}

void GameEngine::OnZNetVarChanged(const ZNetObject& target, const ZNetVar& var)
{
    GameCode::PFN_OnZNetVarChanged(target, var);
}

RoutineHandle GameEngine::Run(Routine routine)
{
    return Instance->Component::Run(std::move(routine));
}

void GameEngine::Stop(RoutineHandle handle)
{
    Routines::Stop(handle);
}

void GameEngine::RunDelayed(float delay, std::function<void()> code)
{
    GameCode::RunDelayed(delay, std::move(code));
}

void GameEngine::SetInterruptedByExternalApp(bool value)
{
    IsInterruptedByExternalAppValue = value;
    echo(CFormat("[Log] Is Interrupted={0}", value));
}

bool GameEngine::SendGameMessage(const GameMessage& message)
{
    return GameCode::PFN_SendMessage(message);
}

bool GameEngine::ReadJson(std::string_view json, const TypeDesc& type, void* record)
{
    try {
        Json::ReadText(json, type, record);
        return true;
    } catch (const std::exception& error) {
        fatal(fmt::format("[DeserializeJson] {}", error.what()));
        return false;
    }
}

// The engine looks after scene objects, components, bundles and assets. All other objects of the session are retired here.
void GameEngine::RetireSession()
{
    Guarded([] { SendGameMessage({.Type = eGameMessage::OnRestart}); }); // unloads the bundles
    const int beforeSession = Instance.Id();
    Objects::ForEach([beforeSession](Object& object) {
        const bool isEngines
            = Cast<Asset>(&object) || Cast<Bundle>(&object) || Cast<SceneObject>(&object) || Cast<Component>(&object);
        if (object.Id() > beforeSession && !isEngines)
            Objects::Retire(object);
    });
}

void GameEngine::Restart()
{
    if (Instance)
        Instance->IsInitialized = false;
    // Not done at once: the button or the routine that asks for the restart is itself destroyed by it.
    Loop::Restart([] {
        RetireSession();
        ++ResetartCount;
        Instance = nullptr;
        Game = nullptr;
        Platform = nullptr;
    });
}
