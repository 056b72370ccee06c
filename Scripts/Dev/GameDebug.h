#pragma once
#include "Frame/ZintObject.h"

enum class eDebugToggle : int { Count }; // each is a bit

// The developers' switches. They are saved with the player's record.
class GameDebug : public ZintObject {
public:
    PROPERTY int Toggles() const;
    void SetToggles(int value);

    bool HasFlag(eDebugToggle flag) const;
    bool SetFlag(eDebugToggle flag, bool value); // returns the value
    bool ToggleFlag(eDebugToggle flag) { return SetFlag(flag, !HasFlag(flag)); }
};
