#pragma once
#include "Presentation/Juice/BaseJuice.h"

// Moves the target up and down until it is hidden or destroyed, or until ExitPredicate returns true.
class HoverJuice : public BaseJuice {
public:
    float Offset = 0; // how far the target moves up and down from OriginalY
    std::function<bool()> ExitPredicate;
    float OriginalY = 0;
    float PositionA = 0;
    float PositionB = 0;

    eJuiceType Type() const override { return eJuiceType::Hover; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
