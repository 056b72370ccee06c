// This file and all of Scripts/ make the library that vqr-dev loads.
#include "GameLibrary.h"
#include "Dev/Drawing/ZintAdsTest.h"
#include "Dev/Link/ZNetClient_Vorqa.h"
#include "Dev/Reload/GamePatcher.h"
#include "Dev/Reload/Reload.h"
#include "Frame/EntryPoints.h"
#include "Frame/GameEngine.h"
#include "Frame/RegisterTypes.h"
#include "Frame/ZintBuildSettings.h"
#include "Online/Services/AdManager.h"
#include "Scene/SceneObject.h"
#include "StartScene.h"

static void AddLink(const DevOptions& options)
{
    const Ref<SceneObject> link = SceneObject::Create("ZNetClient");
    // The link stays inactive until its addresses are set, so that it cannot start with the
    // default ones.
    link->SetActive(false);
    const Ref<ZNetClient> client = link->Add<ZNetClient_Vorqa>();
    client->RemoteIP = options.ConsoleIP;
    client->RemotePort = options.ConsolePort;
    if (options.ConsoleIP == DevOptions().ConsoleIP)
        client->LocalIP = options.ConsoleIP; // opens a socket that the network can reach only if --console asks for it
    link->SetActive(true);
}

// The link is added in both cases. The advertisement test returns early, so the game's start scene
// and its settings are never loaded with it.
static void LoadDevScene(const DevOptions& options)
{
    AddLink(options);
    if (options.IsAdsTest) {
        SceneObject::Create("AdManager")->Add<AdManager>();
        SceneObject::Create("AdsTest")->Add<ZintAdsTest>();
        return;
    }
    const Ref<ZintBuildSettings> settings = ZintBuildSettings::Load();
    settings->IsCheat = true;
    LoadStartSceneWith(settings);
}

// Runs in the old build, while its tables and code are still in use. Callbacks point into the old
// code and are dropped only when layouts differ, after the game has come to rest.
static void BeginReload(bool layoutsDiffer)
{
    GameCode::PFN_OnReload(GameEngine::Platform, eReloadState::ReloadBegan);
    if (const Ref<ZNetClient> link = ZNetClient::Instance())
        link->SetEnabled(false); // what the console inspects still refers to the old build's tables
    if (layoutsDiffer) {
        Reload::ComeToRest();
        GamePatcher::DropCallbacks();
    }
}

// Statics are handed over first, so that PatchAll finds the new build's variables filled. Its
// result is the number of objects that the host reports.
static int PatchObjects(const Types::Tables& earlier)
{
    GamePatcher::BeginLogging();
    GamePatcher::HandOverStatics(earlier);
    return GamePatcher::PatchAll();
}

// Runs in the new build and undoes BeginReload: the link, if there is one, is enabled again, and
// what was dropped for a change of layout is bound again. The logging begun in PatchObjects ends
// last, so it covers this too.
static void EndReload(bool layoutsDiffer)
{
    if (const Ref<ZNetClient> link = ZNetClient::Instance())
        link->SetEnabled(true);
    GameCode::PFN_OnReload(GameEngine::Platform, eReloadState::ReloadEnded);
    if (layoutsDiffer)
        Reload::BindAgain();
    GamePatcher::EndLogging();
}

extern "C" {

void RegisterLibraryTypes()
{
    RegisterGameTypes();
}

// The values are matched to the fields by position, so their order must follow the struct.
extern const GameLibrary TheGameLibrary{
    LoadDevScene, GamePatcher::FindObstacle, GamePatcher::LayoutsDiffer, Reload::WaitsFor, BeginReload, PatchObjects, EndReload};
}
