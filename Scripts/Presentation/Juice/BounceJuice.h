#pragma once
#include "Game/World/Flight.h"
#include "Presentation/Juice/BaseJuice.h"

// Thrown, it bounces on its own ground, rests, and flies to the screen's target if it has one.
class BounceJuice : public BaseJuice {
public:
    ::Flight Flight;
    Ref<Transform> FlyUITarget;
    Vec2 FlyDurationRange;
    float StartScale = 1;
    std::function<void()> OnBounceCallback;
    bool HasBounced = false;
    Vec2 WaitTimeRange{0.1f, 0.666f};
    float FlyAfterTimer = 0; // above 0: it flies after that time, bouncing or not
    bool IsBouncingInUI = false;
    Vec2 CurveV1{-0.666f, 0.666f}; // how far its way bends, in shares of it, and how much it is turned
    Vec2 CurveV2{10.666f, 66.6f};
    Vec3 CurveControlPos;
    Vec3 FlyFromPos;
    float FlyFinalDuration = 0;

    Vec2 GetFlyPos() const;

    eJuiceType Type() const override { return eJuiceType::Bounce; }
    void Begin() override;
    void Tick(float dt) override;

private:
    void Bounce(float dt);
    void Rest(float dt);
    void Fly(float dt);
};
