#pragma once
#include "Core/Ref.h"

#include <array>

class ActorRefs;
class SpriteRenderer;
class Transform;

// A line around a pet while it strikes, in the colour of the fighter's own, so that its blows are seen in a crowd.
class PetRim {
public:
    void Tick(const ActorRefs& pet, bool isStriking, float dt); // call it once the pet's body is in place

private:
    void Make(const ActorRefs& pet);

    Ref<Transform> place;
    std::array<Ref<SpriteRenderer>, 4> sides; // flat copies of the body, each a pixel aside, behind it
    float opacity = 0;
};
