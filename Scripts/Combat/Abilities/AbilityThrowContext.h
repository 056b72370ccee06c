#pragma once
#include "Frame/ZintObject.h"

class PickupRefs;
class Transform;

// Hands something from the street over to the ability that throws it, by its number.
class AbilityThrowContext : public ZintObject {
public:
    Ref<PickupRefs> Pickup;
    Ref<Transform> Target;
};
