#pragma once
#include "Presentation/Juice/MoveJuice.h"

// Along a bend, and there in half its duration: flights are timed for that.
class BezierJuice : public MoveJuice {
public:
    Vec3 ControlPos; // in the space of the move

    void Tick(float dt) override;
};
