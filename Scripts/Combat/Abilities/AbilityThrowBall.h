#pragma once
#include "Combat/Abilities/AbilityInst.h"
#include "Core/Color.h"
#include "Core/Routine.h"

class BaseJuice;
class PickupRefs;
class Transform;

// The fighter throws the street's basketball in a high arc into the hoop. The ball flies on when he is free again.
class AbilityThrowBall : public AbilityInst {
public:
    AbilityThrowBall() = default;
    AbilityThrowBall(Ref<PickupRefs> ball, Ref<Transform> target);

    void Initialize(eAbility type) override;
    void Finished() override;
    void Tick(float dt) override;
    bool OutlivesMove() const override { return true; }

    // The coins of a basket are only for show: the player gets no gold.
    static Routine ThrowBallCR(Ref<PickupRefs> ball, Ref<Transform> target, bool abobo);
    static Routine AboboDunkCR(Ref<PickupRefs> ball, Ref<BaseJuice> flight, float hoopX);
    static Routine AboboSexyLadyCR(float x, Ref<Transform> parent, Color hairColor, float delay);

    Ref<PickupRefs> Ball;
    Ref<Transform> Target;
};
