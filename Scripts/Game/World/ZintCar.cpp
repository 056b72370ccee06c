#include "Game/World/ZintCar.h"
#include "Core/Clock.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"

constexpr float CloseEnough = 2;

void ZintCar::Initialize()
{
    if (!R)
        R = Owner().Find<SpriteRenderer>();
    OriginalLocal = transform().LocalPosition();
    IsDriving = ZintRandom::RollChance(ShowChance);
    R->SetEnabled(IsDriving);
    if (!IsDriving)
        return;
    if (!Sprites.empty())
        R->SetSprite(ZintRandom::RandomValue(Sprites));
    TargetX = OriginalLocal.x - Distance;
}

void ZintCar::Shutdown()
{
    R->SetEnabled(false);
    transform().SetLocalPosition(OriginalLocal);
    IsDriving = false;
}

void ZintCar::TickActor(float dt)
{
    if (IsDriving && MoveTowards(TargetX, dt))
        Shutdown();
}

bool ZintCar::MoveTowards(float targetX, float dt)
{
    const Vec3 position = transform().LocalPosition();
    const float way = targetX - position.x;
    if (std::abs(way) < CloseEnough)
        return true;
    const float shake = Random::InsideUnitCircle().y * Clock::TimeScale(); // it rattles, unless time stands still
    transform().SetLocalPosition({position.x + std::copysign(Speed * dt, way), OriginalLocal.y + shake, position.z});
    return false;
}
