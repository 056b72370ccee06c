#pragma once
#include "Presentation/Views/BaseRefs.h"

class CollisionBox;
class PalleteRenderer;
class SpriteRenderer;

// Whoever or whatever fights in the street.
class ActorRefs : public BaseRefs {
public:
    Ref<Transform> BodyT;
    Ref<SpriteRenderer> BodyR;
    MAY_BE_UNBOUND Ref<PalleteRenderer> BodyPR;
    MAY_BE_UNBOUND Ref<ZintAnimScript> BodyAnimScript;
    MAY_BE_UNBOUND Ref<Transform> ShadowT;
    MAY_BE_UNBOUND Ref<SpriteRenderer> ShadowR;
    Ref<CollisionBox> HitBox;
    MAY_BE_UNBOUND Ref<CollisionBox> AttackBox;

    // Moves the parts, all but the shadow, until that point of the body (-1..1 from its centre) lies on the view's own place.
    void SetPivot(Vec2 value);
};
