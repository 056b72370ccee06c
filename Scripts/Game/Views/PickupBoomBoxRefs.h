#pragma once
#include "Game/Views/PickupRefs.h"

// The boom box, which keeps its own picture.
class PickupBoomBoxRefs : public PickupRefs {
public:
    Ref<Transform> BoomBoxT;
    Ref<SpriteRenderer> BoomBoxR;

    void Initialize(int typeId, Ref<Sprite> icon, bool canTick) override;
};
