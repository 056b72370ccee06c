#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Core/Color.h"
#include "Core/Routine.h"

class BaseJuice;
class PickupRefs;
class Transform;

// The basketball from the street, in a high arc into its hoop. It flies on when the fighter is done.
class AbilityThrowBall : public AbilityInst {
public:
    AbilityThrowBall() = default;
    AbilityThrowBall(Ref<PickupRefs> ball, Ref<Transform> target);

    void Initialize(eAbility type) override;
    void Finished() override;
    void Tick(float dt) override;
    bool OutlivesMove() const override { return true; }

    // A basket's coins are a show: it pays nothing.
    static Routine ThrowBallCR(Ref<PickupRefs> ball, Ref<Transform> target, bool abobo);
    static Routine AboboDunkCR(Ref<PickupRefs> ball, Ref<BaseJuice> flight, float hoopX);
    static Routine AboboSexyLadyCR(float x, Ref<Transform> parent, Color hairColor, float delay);

    Ref<PickupRefs> Ball;
    Ref<Transform> Target;
};
