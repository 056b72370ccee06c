#pragma once
#include "Presentation/Juice/BaseJuice.h"

// Makes the target bigger for a moment.
class PopJuice : public BaseJuice {
public:
    float PopAmount = 0;
    float OriginalScale = 1;
    Vec3 ScaleA;
    Vec3 ScaleB;

    eJuiceType Type() const override { return eJuiceType::Pop; }
    void Begin() override;
    void Tick(float dt) override;
    void Finished() override;
};
