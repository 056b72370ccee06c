#pragma once
#include "Presentation/Views/BaseRefs.h"

class SpriteRenderer;

// The chest that a boss leaves.
class BossChestRefs : public BaseRefs {
public:
    Ref<Transform> Center;
    Ref<Transform> BodyT;
    Ref<SpriteRenderer> BodyR;
    Ref<ZintAnimScript> BodyA;
    Ref<Transform> BeamT;
    Ref<SpriteRenderer> BeamR;
    Ref<ZintAnimScript> BeamA;
    Ref<Transform> PulseT;
    Ref<SpriteRenderer> PulseR;
    Ref<ZintAnimScript> PulseA;
    Ref<Transform> SparksT;
    Ref<SpriteRenderer> SparksR;
    Ref<ZintAnimScript> SparksA;
};
