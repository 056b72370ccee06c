#pragma once
#include "Presentation/Views/BaseRefs.h"

class Camera;
class ZintTransition;

// The rig that follows the fighter, and the two cameras on it.
class CameraRefs : public BaseRefs {
public:
    Ref<Camera> MainCamera; // shakes move it within the rig
    Ref<Transform> MainCameraT;
    Ref<Camera> TransitionCamera;
    Ref<Transform> TransitionCameraT;
    Ref<ZintTransition> Transition;
};
