#pragma once
#include "Presentation/Views/BaseRefs.h"

class CollisionBox;
class SpriteRenderer;

// A thrown candy cane.
class CandyCaneRefs : public BaseRefs {
public:
    Ref<SpriteRenderer> BodyR;
    Ref<CollisionBox> C;
};
