#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Save/Records/SavedSecret.h"

struct SecretContext : ZintObject {
    std::function<void()> OnTickComplete; // at the tap that lets the secret out
};

// What the player may stumble upon.
class GameSecrets : public ZintObject {
public:
    bool Tick(eSecret secret, bool forceShow = false, const Ref<SecretContext>& context = nullptr); // true: the tap has counted
    bool IsSeen(eSecret secret) const;
    void SetSeen(eSecret secret, eSecretState value);
};
