#pragma once
#include "Core/Vec.h"
#include "Scene/Component.h"

// A box or a circle around its object that hits can be tested against. Pure data: nothing collides by itself.
class BoxCollider : public Component {
public:
    Vec2 Offset; // in the space of the object
    Vec2 Size{1, 1};
};

class CircleCollider : public Component {
public:
    Vec2 Offset;
    float Radius = 0.5f;
};
