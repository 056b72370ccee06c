#include "Game/World/ZintCrane.h"

constexpr float CloseEnough = 2;

void ZintCrane::Initialize()
{
    if (!originalLocal)
        originalLocal = transform().LocalPosition();
    State = eState::ToRight;
}

void ZintCrane::Shutdown()
{
    transform().SetLocalPosition(originalLocal.value());
    State = eState::Stopped;
}

void ZintCrane::TickActor(float dt)
{
    if (State == eState::ToRight && MoveTowards(originalLocal->x + Radius, dt))
        State = eState::ToLeft;
    else if (State == eState::ToLeft && MoveTowards(originalLocal->x - Radius, dt))
        State = eState::ToRight;
}

bool ZintCrane::MoveTowards(float targetX, float dt)
{
    Vec3 position = transform().LocalPosition();
    const float way = targetX - position.x;
    const bool isThere = std::abs(way) < CloseEnough;
    position.x = isThere ? targetX : position.x + std::copysign(Speed * dt, way);
    transform().SetLocalPosition(position);
    return isThere;
}
