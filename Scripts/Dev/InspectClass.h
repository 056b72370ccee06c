#pragma once
#include "Frame/ZintObject.h"

class GameDebug;
class Transform;
struct SavedData;

// The values that the remote inspector shows first. Those that the session lacks are empty, and setting them does nothing.
class InspectClass : public ZintObject {
public:
    CALLABLE PROPERTY float PlayerHealth() const;
    void SetPlayerHealth(float value);
    CALLABLE PROPERTY Ref<Transform> PlayerTransform() const;
    CALLABLE PROPERTY Ref<SavedData> SaveState() const;
    CALLABLE PROPERTY Ref<GameDebug> Debug() const;
};
