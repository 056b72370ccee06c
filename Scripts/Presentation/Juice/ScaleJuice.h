#pragma once
#include "Presentation/Juice/BaseJuice.h"

// Scales the target to another size.
class ScaleJuice : public BaseJuice {
public:
    std::optional<Vec3> StartScale; // if empty, the target's scale when the effect begins
    Vec3 TargetScale;

    eJuiceType Type() const override { return eJuiceType::Scale; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
