#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Save/Records/SavedSecret.h"

struct SecretContext : ZintObject {
    std::function<void()> OnTickComplete; // called at the tap that reveals the secret
};

// Secrets that the player finds by tapping something often enough.
class GameSecrets : public ZintObject {
public:
    // Returns whether the tap has counted.
    bool Tick(eSecret secret, bool forceShow = false, const Ref<SecretContext>& context = nullptr);
    bool IsSeen(eSecret secret) const;
    void SetSeen(eSecret secret, eSecretState value);
};
