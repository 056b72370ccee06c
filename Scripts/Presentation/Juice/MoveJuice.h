#pragma once
#include "Presentation/Juice/BaseJuice.h"
#include "Presentation/Juice/Displacement.h"
#include "Util/Space.h"

// Moves the target to another place. CurveY gives the height a curve of its own, for an arc.
class MoveJuice : public BaseJuice {
public:
    Space RelativeTo = Space::World;
    Displacement Offset;
    Vec3 StartPos;
    Vec3 TargetPos;
    std::optional<AnimationCurve> CurveY;
    float OffsetY = 0;

    eJuiceType Type() const override { return eJuiceType::Move; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
