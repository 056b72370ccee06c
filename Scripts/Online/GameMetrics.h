#pragma once
#include "Frame/ZintObject.h"

enum class eMetricType : int { None, FTUESkip };

// What the studio counts, without names.
class GameMetrics : public ZintObject {
public:
    void Initialize() { }
    void Tick(float dt) { }
    void Submit(eMetricType type) { }
    void SubmitEventTok_BOMB(int amount) { }
};
