#pragma once
#include "Frame/ZintObject.h"

class PickupRefs;
class Transform;

// Passes an object from the street to the ability that throws it. The ability finds this context by its instance number.
class AbilityThrowContext : public ZintObject {
public:
    Ref<PickupRefs> Pickup;
    Ref<Transform> Target;
};
