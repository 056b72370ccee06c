#pragma once
#include "Frame/ZintScript.h"

// Something in a piece of street that moves by itself. The level calls it while the piece is live.
class ZintLevelActor : public ZintScript {
public:
    virtual void Initialize() { }
    virtual void Shutdown() { }
    virtual void Tick(float) { }

protected:
    using ZintScript::Tick;
};
