#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Core/Routine.h"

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

    Ref<PickupRefs> Ball;
    Ref<Transform> Target;

private:
    static Routine ThrowBallCR(Ref<PickupRefs> ball, Ref<Transform> target);
};
