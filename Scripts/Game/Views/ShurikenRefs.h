#pragma once
#include "Presentation/Views/BaseRefs.h"

class CollisionBox;
class SpriteRenderer;

// A throwing star.
class ShurikenRefs : public BaseRefs {
public:
    Ref<SpriteRenderer> BodyR;
    Ref<CollisionBox> C;
};
