#include "Frame/EntryPoints.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Online/GamePushNotifs.h"
#include "Phone/System.h"
#include "Scene/Loop.h"

namespace GameCode {

constexpr std::string_view NotificationPermission = "android.permission.POST_NOTIFICATIONS";

// Between a restart's request and the new start nobody may tick or save any more.
static bool HasSession()
{
    return Game && GameEngine::Game && !Loop::IsRestarting();
}

static void WelcomeNewPlayer()
{
    if (Platform_IsGoogle())
        Game->IsPendingCloudCheck = true; // until the sign-in has answered
    else
        Game->PerformCloudCheck();
    Game->RunCutscene(Game->IntroCR());
    if (!System::HasPermission(NotificationPermission))
        System::RequestPermission(NotificationPermission);
}

// What happened while the game was closed counts once a process, and not again after a restart.
static void WelcomeBack()
{
    const bool isFirstStart = GameEngine::ResetartCount == 0;
    Log::Info(fmt::format("[VQR] PFN_Initialize => GameEngine.ResetartCount:{} Simulate:{}", GameEngine::ResetartCount,
        isFirstStart ? "True" : "False"));
    Game->StartPlaying(isFirstStart);
}

void PFN_Initialize(Ref<IPlatform> platformServices)
{
    Platform = platformServices;
    Game = New<GameInst>();
    const bool isNewPlayer = Game->Initialize(UI, Datas, Server);
    if (isNewPlayer)
        WelcomeNewPlayer();
    else
        WelcomeBack();
    GameEngine::Game = Game;
}

void PFN_Update()
{
    if (HasSession())
        Game->TickGame();
}

void PFN_OnApplicationPause(bool isPaused)
{
    if (!HasSession())
        return;
    Game->OnPauseChanged(isPaused);
    Game->Notifs->Init();
    if (isPaused)
        Game->Notifs->ScheduleAll();
}

bool PFN_SendMessage(const GameMessage& message)
{
    switch (message.Type) {
    case eGameMessage::KillAllAndChill:
        Game->PushCutscene();
        return true;
    case eGameMessage::OnRestart:
        Game->Resources->UnloadAllBundles();
        return false;
    default:
        return false;
    }
}

void PFN_OnApplicationQuit()
{
    if (HasSession())
        Game->OnQuit();
}

}
