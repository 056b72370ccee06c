#pragma once
#include "Frame/ZintObject.h"
#include "Presentation/eFadeState.h"

class Canvas;
class CanvasGroup;
class RayCaster;
class Transform;
class UIRootRefs;
class UIZintButton;
class UIZintImage;

// The dark layer under the highest screen that needs it. It catches the taps that would reach what lies below.
class UIClickShield : public ZintObject {
public:
    Ref<Transform> T;
    Ref<UIZintImage> Image;
    Ref<UIZintButton> Button;
    Ref<::Canvas> Canvas;
    Ref<CanvasGroup> Group;
    Ref<RayCaster> Caster;
    float Progress = 0; // of the fade, 0..1
    eFadeState State = eFadeState::Invisible;

    void Initialize(const UIRootRefs& root);
    bool IsActive() const { return State != eFadeState::Invisible; }
    void Tick(float dt);
    void FadeIn();
    void FadeOut();
    void ClickedShield();
    void SetEnabled(bool on);
};
