#pragma once
#include "Presentation/Juice/BaseJuice.h"

// Trembles about its place, the less the slower time runs.
class ShakeJuice : public BaseJuice {
public:
    Vec2 Amount; // radii
    Vec3 OriginalPos;

    eJuiceType Type() const override { return eJuiceType::Shake; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
