#pragma once
#include "Presentation/Views/BaseRefs.h"

class CollisionBox;
class SpriteRenderer;

// The crate in which a boss or miniboss arrives.
class BossContainerRefs : public BaseRefs {
public:
    Ref<Transform> BodyT;
    Ref<SpriteRenderer> BodyR;
    Ref<ZintAnimScript> BodyA;
    Ref<CollisionBox> BodyC;
};
