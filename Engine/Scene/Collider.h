#pragma once
#include "Core/Vec.h"
#include "Scene/Component.h"

// A box or a circle around its object that hits can be tested against. Pure data: nothing collides by itself.
class Collider : public Component {
public:
    Vec2 Offset; // in the space of the object

    virtual bool Holds(Vec2 point) const = 0; // a point in the space of the object
};

class BoxCollider : public Collider {
public:
    Vec2 Size{1, 1};

    bool Holds(Vec2 point) const override
    {
        return std::abs(point.x - Offset.x) <= Size.x / 2 && std::abs(point.y - Offset.y) <= Size.y / 2;
    }
};

class CircleCollider : public Collider {
public:
    float Radius = 0.5f;

    bool Holds(Vec2 point) const override { return Distance(point, Offset) <= Radius; }
};
