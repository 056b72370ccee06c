/*
 * Creates the crash reporter, the ad manager and the engine object in that order, so that both
 * services exist before the game runs.
 */
#include "StartScene.h"
#include "Frame/GameEngine.h"
#include "Frame/ZintBuildSettings.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/CrashlyticsInitializer.h"
#include "Scene/SceneObject.h"
#include "WarmUp.h"

void LoadStartScene()
{
    LoadStartSceneWith(ZintBuildSettings::Load());
}

void LoadStartSceneAndWarmUp()
{
    LoadStartScene();
    WarmUp();
}

void LoadStartSceneWith(Ref<ZintBuildSettings> buildSettings)
{
    SceneObject::Create("CrashReports")->Add<CrashlyticsInitializer>();
    SceneObject::Create("AdManager")->Add<AdManager>();
    const Ref<SceneObject> engine = SceneObject::Create("GameEngine");
    // Inactive while the component is added, so that BuildSettings is in place before the engine
    // starts.
    engine->SetActive(false);
    engine->Add<GameEngine>()->BuildSettings = buildSettings;
    engine->SetActive(true); // last: the game starts inside of this call
}
