#pragma once
#include "Core/Vec.h"

// A throw: it falls, bounces on its ground, and lies still once its energy is spent.
struct Flight {
    float GroundY = 0;
    float EnergyLoss = 0; // share that each bounce takes
    Vec2 Velocity;
    float Speed = 1; // slows the whole flight down
    float Gravity = StreetGravity();
    float CurrentEnergy = std::abs(Velocity.y); // 0: it lies

    void Throw(Vec2 force) // anew, over the same ground
    {
        Velocity = force;
        CurrentEnergy = std::abs(force.y);
    }
    Vec2 Move(float dt);        // how far it gets
    bool Bounce(float& height); // when it is on its ground, or below: it is put there, and loses speed and energy

private:
    static float StreetGravity(); // out of GameParams.h: whoever includes that is built again with each of its numbers
};
