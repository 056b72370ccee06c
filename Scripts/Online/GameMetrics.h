#pragma once
#include "Frame/ZintObject.h"

// What the studio counts, without names.
class GameMetrics : public ZintObject {
public:
    void Initialize() { }
    void Tick(float dt) { }
    void SubmitEventTok_BOMB(int amount) { }
};
