#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Save/SavedSecret.h"

// What the player may stumble upon.
class GameSecrets : public ZintObject {
public:
    void SetSeen(eSecret secret, eSecretState value) { }
};
