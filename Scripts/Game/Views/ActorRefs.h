#pragma once
#include "Presentation/Views/BaseRefs.h"

class CollisionBox;
class PalleteRenderer;
class SpriteRenderer;

// The view of a figure in the street: the fighter, an enemy, a pet, a civilian.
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

    // Moves all parts but the shadow so that the given point of the body (-1..1 from its centre) lies at the view's own position.
    void SetPivot(Vec2 value);
};
