#include "Frame/EntryPoints.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GearDef.h"
#include "Data/GameData.h"
#include "Frame/Diagnostics.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"
#include "Frame/ZintResources.h"
#include "Game/Economy/TimeAway.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/GamePushNotifs.h"
#include "Phone/System.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/Material.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintListExtensions.h"
#include "Util/ZintRandom.h"
#include "Util/ZintStringExtensions.h"

namespace GameCode {

constexpr std::string_view NotificationPermission = "android.permission.POST_NOTIFICATIONS";

// Returns false from the request of a restart until the new start: nothing may tick or save then.
static bool HasSession()
{
    return Game && GameEngine::Game && !Loop::IsRestarting();
}

static void LookForCloudCopy()
{
    if (Platform_IsGoogle())
        Game->IsPendingCloudCheck = true; // until the sign-in has answered
    else
        Game->PerformCloudCheck();
}

static void WelcomeNewPlayer()
{
    Game->PlayIntro();
    if (!System::HasPermission(NotificationPermission))
        System::RequestPermission(NotificationPermission);
}

// Starts the battle. Only at the first start of a process, the player is paid for the time in which the game was closed.
static void WelcomeBack()
{
    const bool isFirstStart = GameEngine::ResetartCount == 0;
    Log::Info(
        CFormat("[VQR] PFN_Initialize => GameEngine.ResetartCount:{0} Simulate:{1}", GameEngine::ResetartCount, isFirstStart));
    Game->StartPlaying(isFirstStart);
}

void PFN_Initialize(Ref<IPlatform> platformServices)
{
    Platform = platformServices;
    Game = New<GameInst>();
    const bool isNewPlayer = Game->Initialize(UI, Datas, Server);
    if (Game->IsCloudCheckOpen)
        LookForCloudCopy();
    if (isNewPlayer)
        WelcomeNewPlayer();
    else if (Game->CurrentLevel() == eLevel::Tutorial && Game->SaveData->GetStat(eStat::EnemiesKilled) == 0)
        Game->PlayIntro(); // the player left before his first blow, so he has not been told yet how to fight
    else
        WelcomeBack();
    UI->CheckHudButtons();
    GameEngine::Game = Game;
    TimeAway::NoteFrame(); // the player may minimise the window before the first frame, and be away for a night
}

void AssignGlobals()
{
    UI = Game->UI;
    Datas = Game->Datas;
    Server = Game->Server;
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

// For developers: replaces a worn piece of gear by a random one of the wanted kind, at level 1000.
static bool SetGear(const GameMessage& message)
{
    constexpr int level = 1000;
    if (message.IntValue1 <= 0)
        return false;
    const auto type = eGearType(message.IntValue1 - 1);
    const auto subtype = eGearSubtype(message.IntValue3);
    try {
        const Ref<GearDef> gear = ZintRandom::RandomValue(Filter(
            Datas->Gears->Items, [&](const Ref<GearDef>& item) { return item->Type == type && item->Subtype == subtype; }));
        if (!gear) {
            fatal("Couldn't find any gear of subtype: " + EnumName(subtype));
            return true;
        }
        Game->SaveData->GetGears()[size_t(type)] = Game->GenerateGear(gear->Id, level);
        Game->Player->ApplyGearVisuals(*gear, message.IntValue2);
        Game->Player->UpdateGearSprites();
        return true;
    } catch (const std::exception& error) {
        fatal(fmt::format("Error setting gear: {}", error.what()));
        return false;
    }
}

bool PFN_SendMessage(const GameMessage& message)
{
    if (!Game)
        return false; // animations can also be shown without a game
    switch (message.Type) {
    case eGameMessage::PlayAudio:
        Game->Audio->Play(eAudio(message.IntValue1));
        return true;
    case eGameMessage::ShakeCamera:
        Game->Camera->Shake(eCameraShake(message.IntValue1));
        return true;
    case eGameMessage::UploadCustomData:
        Game->Server->UploadCustomData(message.IntValue1, false);
        return true;
    case eGameMessage::DownloadCustomData:
        Game->Server->DownloadCustomData(message.IntValue1);
        return true;
    case eGameMessage::SetGear:
        return SetGear(message);
    case eGameMessage::KillAllAndChill: // the cutscene goes on until other code ends it
        Game->PushCutscene();
        Game->Battle->KillAllEnemies(false);
        return true;
    case eGameMessage::Tap:
        Game->Tap(message.StringValue);
        return false;
    case eGameMessage::OnRestart:
        Game->Resources->UnloadAllBundles();
        for (const auto& [name, material] : Game->LoadedMaterials)
            if (material)
                Objects::Retire(*material);
        return false;
    default:
        return false;
    }
}

void PFN_OnDrawGizmos()
{
    if (HasSession())
        Game->OnDrawGizmos();
}

void PFN_OnZNetVarChanged(const ZNetObject&, const ZNetVar&)
{
    UIHud::SetDirty();
}

void PFN_OnApplicationQuit()
{
    if (HasSession())
        Game->OnQuit();
}

}
