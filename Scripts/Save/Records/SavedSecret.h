#pragma once
#include "Frame/ZintObject.h"

enum class eSecretState : int { NotSeen, Seen };

struct SavedSecret : ZintObject {
    eSecretState State = eSecretState::NotSeen;
};
