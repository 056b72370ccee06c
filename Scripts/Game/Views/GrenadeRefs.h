#pragma once
#include "Presentation/Views/BaseRefs.h"

class SpriteRenderer;

// A thrown bomb.
class GrenadeRefs : public BaseRefs {
public:
    Ref<SpriteRenderer> BodyR;
};
