#pragma once
#include "UI/Canvas.h"

// Makes the graphics of its canvas hittable. Without one, the pointer passes through.
class RayCaster : public Component { };

// Turns the pointer into presses, drags and clicks of the controls, once a frame before the components tick.
class PointerEvents : public Component {
public:
    static constexpr double DoubleTapSeconds = 0.4;

    // The controls of that group have come up just now: the second half of a double tap is not meant for them.
    static void Awaken(const CanvasGroup& group);

    // What lies under a screen point, front-most first: all live canvases with a live caster, without what a group lets pass.
    static void RayCast(Vec2 screen, List<Ref<SceneObject>>& hits);

    static void Update(); // by the loop
    // By whoever has walked the canvases for the picture: what has come to lie under a resting pointer lights up.
    static void Follow(const class CanvasWalk& walk);

private:
    static void Hover(class Selectable* control);
    static void Press(Vec2 screen, const SceneObject* object);
    static void Drag(Vec2 screen);
    static void Release(Vec2 screen, const class Selectable* over);
};
