#pragma once
#include "Core/Vec.h"

// The flight of a thrown thing: it falls, bounces on its ground, and lies still once its energy is spent.
struct Flight {
    float GroundY = 0;
    float EnergyLoss = 0; // share that each bounce takes
    Vec2 Velocity;
    float Speed = 1; // below 1, the whole flight is slower
    float Gravity = StreetGravity();
    float CurrentEnergy = std::abs(Velocity.y); // 0: the thing lies still

    void Throw(Vec2 force) // starts a new flight over the same ground
    {
        Velocity = force;
        CurrentEnergy = std::abs(force.y);
    }
    Vec2 Move(float dt); // Returns how far the thing moves.
    // If the thing has reached its ground: puts it there, takes speed and energy from it, and returns true.
    bool Bounce(float& height);

private:
    static float StreetGravity(); // not inline: GameParams.h changes often, and a change builds again all that includes it
};
