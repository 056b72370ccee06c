#pragma once
#include "Core/Color.h"
#include "Core/Vec.h"
#include "Frame/ZintObject.h"

// The counter of successive hits, on the HUD.
class HitStreakText : public ZintObject {
public:
    void Begin(const std::string& text, Vec3 spawnPos, bool isStreak, Color c1, Color c2, int fontSize) { }
};
