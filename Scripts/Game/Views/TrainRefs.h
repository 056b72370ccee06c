#pragma once
#include "Presentation/Views/BaseRefs.h"

class SpriteRenderer;

// The subway train.
class TrainRefs : public BaseRefs {
public:
    List<Ref<Transform>> CarsT;
    List<Ref<SpriteRenderer>> CarsR;
    List<Ref<Transform>> DoorsT;
    List<Ref<SpriteRenderer>> DoorsR;
};
