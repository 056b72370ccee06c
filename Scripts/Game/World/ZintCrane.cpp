#include "Game/World/ZintCrane.h"

constexpr float CloseEnough = 2;

void ZintCrane::Initialize()
{
    if (!T) {
        T = &transform();
        OriginalLocal = T->LocalPosition();
        A = OriginalLocal + Vec3{Radius, 0, 0};
        B = OriginalLocal - Vec3{Radius, 0, 0};
    }
    State = eState::ToA;
}

void ZintCrane::Shutdown()
{
    T->SetLocalPosition(OriginalLocal);
    State = eState::Stopped;
}

void ZintCrane::Tick(float dt)
{
    if (State == eState::ToA && MoveTowards(A.x, dt))
        State = eState::ToB;
    else if (State == eState::ToB && MoveTowards(B.x, dt))
        State = eState::ToA;
}

bool ZintCrane::MoveTowards(float targetX, float dt)
{
    Vec3 position = T->LocalPosition();
    const float way = targetX - position.x;
    const bool isThere = std::abs(way) < CloseEnough;
    position.x = isThere ? targetX : position.x + std::copysign(Speed * dt, way);
    T->SetLocalPosition(position);
    return isThere;
}
