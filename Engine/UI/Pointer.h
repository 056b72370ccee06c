#pragma once
#include "UI/Canvas.h"

// Lets the pointer hit the graphics of its canvas. Without this component, the pointer passes through them.
class RayCaster : public Component { };

// Turns the pointer into presses, drags and clicks of the controls, once a frame before the components tick.
class PointerEvents : public Component {
public:
    static constexpr double DoubleTapSeconds = 0.4;
    static constexpr float Glance = 0.7f;     // seconds: longer than between two taps of a player in a hurry
    static constexpr float LongGlance = 1.5f; // longer than between two taps of a slow one: where a tap may cost him something

    static void NoteChange(); // to be called when something begins to open or close
    static bool HasAsked();   // returns whether the player has asked for that, by a click in the same frame
    static bool IsAstray();   // returns whether it came so soon after a tap beside all controls that it may have gone astray

    // To be called when the controls of a group begin to take taps. They refuse the second half of a double tap. For some seconds
    // they also refuse a player who taps on without looking: until he pauses for a glance, or for another one where he has tapped
    // last.
    static void Awaken(CanvasGroup& group, float glance = 0, float glanceThere = 0);
    // The same for what the player has asked for by his last tap: he has waited for it since then.
    static void AwakenAsked(CanvasGroup& group, float glance);
    static bool WouldRefuse(const class Selectable& control); // returns whether a press at the pointer is one of those taps
    static bool HasRefused(const CanvasGroup& group); // returns whether the last press was refused, and the next would be, too

    // Finds the objects under a screen point, front-most first: on all live canvases with a live RayCaster, but not in groups
    // that let the pointer pass.
    static void RayCast(Vec2 screen, List<Ref<SceneObject>>& hits);

    static void Update(); // called by the loop
    static void Reset();  // forgets the taps so far
    // Called when the canvases are drawn: highlights a control that has moved under a resting pointer.
    static void Follow(const class CanvasWalk& walk);

private:
    static void Hover(class Selectable* control);
    static void Press(Vec2 screen, const SceneObject* object);
    static void Drag(Vec2 screen);
    static void Release(Vec2 screen, const class Selectable* over);
};
