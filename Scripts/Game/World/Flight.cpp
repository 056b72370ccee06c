#include "Game/World/Flight.h"
#include "Data/GameParams.h"

constexpr float LeastEnergy = 0.05f;

float Flight::StreetGravity()
{
    return GameParams::Gravity;
}

Vec2 Flight::Move(float dt)
{
    Velocity.y += Speed * Gravity * dt;
    return Velocity * (Speed * dt);
}

bool Flight::Bounce(float& height)
{
    if (height > GroundY)
        return false;
    height = GroundY;
    Velocity = Velocity * (1 - EnergyLoss) * Vec2{1, -1};
    CurrentEnergy -= Speed * EnergyLoss * CurrentEnergy;
    if (CurrentEnergy <= LeastEnergy)
        CurrentEnergy = 0;
    return true;
}
