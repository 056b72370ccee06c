#pragma once
#include "Frame/ZintObject.h"

// Makes attacks, dashes and runs of the player's taps.
class GameInput : public ZintObject {
public:
    void Initialize() { }
    void Tick(float dt) { }
};
