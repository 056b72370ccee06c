#pragma once
#include "Presentation/Views/BaseRefs.h"

class CollisionBox;
class PalleteRenderer;
class SpriteRenderer;

// A short effect.
class SpawnableRefs : public BaseRefs {
public:
    Ref<ZintAnimScript> A;
    Ref<SpriteRenderer> R;
    MAY_BE_UNBOUND Ref<PalleteRenderer> PR;
    MAY_BE_UNBOUND Ref<CollisionBox> C; // only in effects that do damage
};
