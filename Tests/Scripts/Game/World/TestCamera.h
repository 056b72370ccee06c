#pragma once
#include "Game/Views/CameraRefs.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Screens/ZintTransition.h"
#include "Render/Camera.h"
#include "Render/Window.h"

// Makes the game's camera with the objects that it needs, but without the pictures of its wipes.
inline Ref<GameCamera> MakeCamera()
{
    Window::Resize(1280, 720);
    const Ref<SceneObject> rig = SceneObject::Create("Camera");
    const Ref<SceneObject> main = SceneObject::Create("MainCamera", &rig->GetTransform());
    const Ref<SceneObject> wipe = SceneObject::Create("TransitionCamera", &rig->GetTransform());
    const Ref<CameraRefs> refs = rig->Add<CameraRefs>();
    refs->T = &rig->GetTransform();
    refs->MainCamera = main->Add<Camera>();
    refs->MainCameraT = &main->GetTransform();
    refs->TransitionCamera = wipe->Add<Camera>();
    refs->TransitionCameraT = &wipe->GetTransform();
    refs->Transition = wipe->Add<ZintTransition>();
    const Ref<GameCamera> camera = New<GameCamera>();
    camera->Initialize(refs);
    return camera;
}
