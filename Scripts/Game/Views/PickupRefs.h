#pragma once
#include "Presentation/Views/BaseRefs.h"

class CollisionBox;
class SpriteRenderer;

// A pickup in the street.
class PickupRefs : public BaseRefs {
public:
    Ref<SpriteRenderer> ShineR;
    MAY_BE_UNBOUND Ref<Transform> ShineT;
    Ref<SpriteRenderer> BodyR;
    Ref<Transform> BodyT;
    Ref<CollisionBox> C;
    List<Ref<SpriteRenderer>> R;

    // While the pickup lies there
    bool IsPicked = false;
    bool IsCarried = false; // the fighter sweeps the pickup along until his ability is over
    bool HasHealed = false; // a cucumber that cannot be thrown yet heals the fighter once
    int TypeId = 0;         // ePickup
    MAY_BE_UNBOUND Ref<Transform> ThrowTarget;
    bool CanTick = false; // the pickup hovers, and its shine turns
    float HoverOriginalY = 0;
    float CurrentAngle = 0;

    virtual void Initialize(int typeId, Ref<Sprite> icon, bool canTick);
};
