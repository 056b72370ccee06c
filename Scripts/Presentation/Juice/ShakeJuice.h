#pragma once
#include "Presentation/Juice/BaseJuice.h"

// Shakes the target about its place; the slower time runs, the less it shakes.
class ShakeJuice : public BaseJuice {
public:
    Vec2 Amount; // radii
    Vec3 OriginalPos;

    eJuiceType Type() const override { return eJuiceType::Shake; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
