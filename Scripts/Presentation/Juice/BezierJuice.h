#pragma once
#include "Presentation/Juice/MoveJuice.h"

// Moves the target along a curve. It arrives after half its duration: the flights are timed for that.
class BezierJuice : public MoveJuice {
public:
    Vec3 ControlPos; // in the world or relative to the parent, as RelativeTo says

    void Tick(float dt) override;
};
