#include "StartScene.h"
#include "Frame/GameEngine.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/CrashlyticsInitializer.h"
#include "Scene/SceneObject.h"

void LoadStartScene()
{
    SceneObject::Create("CrashReports")->Add<CrashlyticsInitializer>();
    SceneObject::Create("AdManager")->Add<AdManager>(); // first: the game starts inside of the call below
    SceneObject::Create("GameEngine")->Add<GameEngine>();
}
