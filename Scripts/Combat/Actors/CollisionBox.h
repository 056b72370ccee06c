#pragma once
#include "Frame/ZintScript.h"

class SpriteRenderer;

// An axis-aligned box that goes along with its transform: where an actor can be hit, or where its attack strikes. Sprite
// animations switch, place and size it frame by frame.
class CollisionBox : public ZintScript {
public:
    Ref<Transform> T;
    Ref<SpriteRenderer> R; // whose picture it lies on when it snaps
    bool SnapToSprite = false;
    bool IsEnabled = true; // does not matter to the box itself: users ask before they test an attack
    Vec2 Offset;
    Vec2 Size;
    Vec2 Scale{1, 1}; // x is -1 while the picture is flipped
    ::Bounds Bounds;  // as last worked out

    // The box in the world, now. Without a transform it stays where it was.
    const ::Bounds& Update();
};
