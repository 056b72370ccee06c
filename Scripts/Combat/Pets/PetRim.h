#pragma once
#include "Core/Ref.h"

#include <array>

class ActorRefs;
class SpriteRenderer;
class Transform;

// A line in the colour of the fighter's own around a pet while it strikes, so that a crowd doesn't hide whose blow that is.
class PetRim {
public:
    void Tick(const ActorRefs& pet, bool isStriking, float dt); // once all that it follows is in place

private:
    void Make(const ActorRefs& pet);

    Ref<Transform> place;
    std::array<Ref<SpriteRenderer>, 4> sides; // flat copies of the body, each a pixel aside, behind it
    float opacity = 0;
};
