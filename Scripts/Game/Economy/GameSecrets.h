#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Save/Records/SavedSecret.h"

// What the player may stumble upon.
class GameSecrets : public ZintObject {
public:
    bool Tick(eSecret secret) { return false; } // true: it has just come out
    void SetSeen(eSecret secret, eSecretState value) { }
};
