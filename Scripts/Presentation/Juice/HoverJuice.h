#pragma once
#include "Presentation/Juice/BaseJuice.h"

// Up and down about its place, until its target goes or the predicate holds.
class HoverJuice : public BaseJuice {
public:
    float Offset = 0; // half the way
    std::function<bool()> ExitPredicate;
    float OriginalY = 0;
    float PositionA = 0;
    float PositionB = 0;

    eJuiceType Type() const override { return eJuiceType::Hover; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
