#pragma once
#include "Presentation/Views/BaseRefs.h"

class PalleteRenderer;
class SpriteRenderer;

// A fan who cheers.
class SexyLadyRefs : public BaseRefs {
public:
    Ref<SpriteRenderer> BodyR;
    Ref<PalleteRenderer> BodyPR;
    Ref<SpriteRenderer> HairR;
};
