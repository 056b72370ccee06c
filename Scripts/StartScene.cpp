#include "StartScene.h"
#include "Frame/GameEngine.h"
#include "Scene/SceneObject.h"

void LoadStartScene()
{
    SceneObject::Create("GameEngine")->Add<GameEngine>();
}
