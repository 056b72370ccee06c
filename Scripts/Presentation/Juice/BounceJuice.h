#pragma once
#include "Game/World/Flight.h"
#include "Presentation/Juice/BaseJuice.h"

// Throws the target: it bounces on its own ground, rests, and then flies to FlyUITarget if that is set.
class BounceJuice : public BaseJuice {
public:
    ::Flight Flight;
    Ref<Transform> FlyUITarget;
    Vec2 FlyDurationRange;
    float StartScale = 1;
    std::function<void()> OnBounceCallback;
    bool HasBounced = false;
    Vec2 WaitTimeRange{0.1f, 0.666f};
    float FlyAfterTimer = 0; // if above 0, the target stops bouncing after this many seconds at the latest
    bool IsBouncingInUI = false;
    Vec2 CurveV1{-0.666f, 0.666f}; // range of the flight path's bend, as a share of its length
    Vec2 CurveV2{10.666f, 66.6f};  // range of the degrees by which the bend is turned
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
