#pragma once
#include "Presentation/Views/BaseRefs.h"

class CollisionBox;
class SpriteRenderer;

// What lies in the street to be picked up.
class PickupRefs : public BaseRefs {
public:
    Ref<SpriteRenderer> ShineR;
    MAY_BE_UNBOUND Ref<Transform> ShineT;
    Ref<SpriteRenderer> BodyR;
    Ref<Transform> BodyT;
    Ref<CollisionBox> C;
    List<Ref<SpriteRenderer>> R;

    // While it lies there
    bool IsPicked = false;
    bool HasHealed = false; // a cucumber that cannot be thrown yet does so once
    int TypeId = 0;         // ePickup
    MAY_BE_UNBOUND Ref<Transform> ThrowTarget;
    bool CanTick = false; // hovers and turns its shine
    float HoverOriginalY = 0;
    float CurrentAngle = 0;

    virtual void Initialize(int typeId, Ref<Sprite> icon, bool canTick);
};
