#pragma once
#include "Frame/ZintObject.h"

// Fights on while the player does nothing.
class PlayerAutoInst : public ZintObject {
public:
    void Reset() { }
};
