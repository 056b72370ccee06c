/*
 * Drives a car left along its street piece, if a roll of ShowChance lets it appear, and hides it
 * at the end. Initialize records the start, Tick moves the car, and Shutdown puts it back.
 */
#include "Game/World/ZintCar.h"
#include "Core/Clock.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"

constexpr float CloseEnough = 2;

void ZintCar::Initialize()
{
    if (!R)
        R = Owner().Find<SpriteRenderer>();
    T = &transform();
    OriginalLocal = T->LocalPosition();
    R->SetEnabled(ZintRandom::RollChance(ShowChance));
    if (!R->IsEnabled())
        return;
    State = eState::Driving;
    if (!Sprites.empty())
        R->SetSprite(ZintRandom::RandomValue(Sprites));
    TargetX = OriginalLocal.x - Distance;
}

void ZintCar::Shutdown()
{
    R->SetEnabled(false);
    // Initialize reads the start from the current position, so a reused car must be back there
    // first.
    T->SetLocalPosition(OriginalLocal);
    State = eState::Idle;
}

void ZintCar::Tick(float dt)
{
    if (State == eState::Driving && MoveTowards(TargetX, dt))
        Shutdown();
}

bool ZintCar::MoveTowards(float targetX, float dt)
{
    const Vec3 position = T->LocalPosition();
    const float way = targetX - position.x;
    if (std::abs(way) < CloseEnough)
        return true;
    // Added to the original height, not the current one, so the shaking never accumulates.
    const float shake = Random::InsideUnitCircle().y * Clock::TimeScale(); // the car rattles, unless time stands still
    T->SetLocalPosition({position.x + std::copysign(Speed * dt, way), OriginalLocal.y + shake, position.z});
    return false;
}
