#pragma once
#include "Core/Vec.h"

class SpriteRenderer;
class Transform;

// One of the copies of the body that pulse behind it during a super ability.
struct PlayerOutline {
    int Sign = 1; // 1 grows, -1 shrinks
    float Speed = 0;
    float Ticker = 0; // 0..1 from its rest size to its greatest
    Ref<SpriteRenderer> R;
    Ref<Transform> T;
    float ScaleFrom = 1;
    Vec2 InitialPosDt; // from the body's place
};
