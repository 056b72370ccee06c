#pragma once
#include "Presentation/Views/BaseRefs.h"

class SpriteRenderer;

// The chest that a miniboss leaves; it bursts into its gibs.
class MinibossChestRefs : public BaseRefs {
public:
    Ref<SpriteRenderer> R;
    Ref<SpriteRenderer> BodyR;
    Ref<Transform> BodyT;
    List<Ref<Transform>> GibsT;
    List<Ref<SpriteRenderer>> GibsR;
};
