#pragma once
#include "Frame/ZintScript.h"

// Confetti: lets a tiled picture fall past its parent's middle without an end, on real time. It is a tile higher than
// what it covers.
class Falling : public ZintScript {
public:
    float Speed = 20; // layout units a second
    float TileHeight = 90;

protected:
    void Tick() override;
};
