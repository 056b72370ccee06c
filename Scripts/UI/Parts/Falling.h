#pragma once
#include "Frame/ZintScript.h"

// Lets a tiled picture of confetti fall without end, on real time. The picture must be one tile higher than the area that it
// covers.
class Falling : public ZintScript {
public:
    float Speed = 20; // layout units a second
    float TileHeight = 90;

protected:
    void Tick() override;
};
