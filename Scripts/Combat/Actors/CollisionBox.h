#pragma once
#include "Frame/ZintScript.h"

class SpriteRenderer;

// An axis-aligned box that goes along with its transform: where an actor can be hit, or where its attack strikes. Sprite
// animations switch, place and size it frame by frame.
class CollisionBox : public ZintScript {
public:
    Ref<Transform> T;
    Ref<SpriteRenderer> R; // the box lies on this picture if SnapToSprite is set
    bool SnapToSprite = false;
    bool IsEnabled = true; // the box itself ignores this; callers check it before they test an attack
    Vec2 Offset;
    Vec2 Size;
    Vec2 Scale{1, 1}; // x is -1 while the picture is flipped
    ::Bounds Bounds;  // as the last Update() found it

    // Returns the box as it now lies in the world. If its transform is gone, the box stays where it was.
    const ::Bounds& Update();
};
