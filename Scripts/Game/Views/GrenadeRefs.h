#pragma once
#include "Presentation/BaseRefs.h"

class SpriteRenderer;

// A thrown bomb.
class GrenadeRefs : public BaseRefs {
public:
    Ref<SpriteRenderer> BodyR;
};
