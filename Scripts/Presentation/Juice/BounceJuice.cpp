/*
 * Carries a thrown object through three states, with one method for each: it bounces, waits, and
 * flies along a curve to FlyUITarget. Tick passes the frame to the method of the current State,
 * and that method decides when the next state starts. StateTimer counts seconds down, first for
 * the wait and then for the flight. Without a FlyUITarget the effect finishes after the wait or,
 * if the target is lost on the way, during the flight.
 */
#include "Presentation/Juice/BounceJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"
#include "Scene/Transform.h"
#include "Util/ZintMath.h"
#include "Util/ZintRandom.h"
#include "Util/ZintVectorExtensions.h"

enum { Bouncing = 1, Resting, Flying }; // states

constexpr float ShrinksFrom = 0.9f; // share of the flight

void BounceJuice::Begin()
{
    BaseJuice::Begin();
    StartScale = TargetT()->LocalScale().x;
}

void BounceJuice::Tick(float dt)
{
    switch (State) {
    case Bouncing:
        Bounce(dt);
        return;
    case Resting:
        Rest(dt);
        return;
    case Flying:
        Fly(dt);
        return;
    }
}

void BounceJuice::Bounce(float dt)
{
    const Ref<Transform> transform = TargetT();
    transform->SetLocalPosition(transform->LocalPosition() + Vec3(Flight.Move(dt)));
    if (Vec2 place = transform->Position2(); Flight.Bounce(place.y)) {
        transform->SetPosition(place);
        HasBounced = true;
        // The callback is copied first, so that it stays alive if it clears or replaces
        // OnBounceCallback while it runs.
        if (const auto bounced = OnBounceCallback)
            bounced();
    }
    const bool hasWaited = FlyAfterTimer > 0 && (FlyAfterTimer -= dt) < 0;
    if (State == Bouncing && (Flight.CurrentEnergy == 0 || hasWaited)) {
        State = Resting;
        StateTimer = ZintRandom::RandomValue(WaitTimeRange);
    }
}

void BounceJuice::Rest(float dt)
{
    StateTimer -= dt;
    if (StateTimer > 0)
        return;
    if (!FlyUITarget) {
        Finished();
        return;
    }
    State = Flying;
    FlyFinalDuration = StateTimer = ZintRandom::RandomValue(FlyDurationRange);
    FlyFromPos = TargetT()->Position();
    // Starts where the picture is drawn, or the flight would miss its target by the picture's shift.
    if (SpriteRenderer* picture = TargetR()) {
        FlyFromPos = FlyFromPos + Vec3{picture->Shift().x, picture->Shift().y, 0};
        SetPosition(FlyFromPos, Space::World);
        // The shift is now part of the position; if it stayed, it would count twice.
        picture->SetShift({});
    }
    const float bend = ZintRandom::RandomValue(CurveV1), turn = ZintRandom::RandomValue(CurveV2);
    // The control point is fixed here, but Fly asks for the end point in each frame and so follows
    // a moving target.
    CurveControlPos = MidPointRandOffset(FlyFromPos.XY(), GetFlyPos(), bend, turn);
}

void BounceJuice::Fly(float dt)
{
    if (!FlyUITarget) {
        Finished();
        return;
    }
    const float progress = FlyFinalDuration > 0 ? std::clamp(1 - StateTimer / FlyFinalDuration, 0.f, 1.f) : 1;
    SetPosition(ZintMath::QuardBezierPoint(progress, FlyFromPos, CurveControlPos, GetFlyPos()), Space::World);
    if (progress >= ShrinksFrom) {
        // Falls from 1 to one half over the last tenth: progress 0.95 gives 1 - 0.05 / 0.1 / 2 =
        // 0.75.
        const float left = 1 - (progress - ShrinksFrom) / (1 - ShrinksFrom) / 2;
        SetScale(StartScale * left);
        SetAlpha(left);
    }
    StateTimer -= dt;
    if (StateTimer <= 0)
        Finished();
}

Vec2 BounceJuice::GetFlyPos() const
{
    const Vec3 target = FlyUITarget->Position();
    return IsBouncingInUI ? target.XY() : GameCode::GetWorldPoint(target);
}
