#pragma once
#include "Frame/ZintObject.h"

class GameDebug;
class Transform;
struct SavedData;

// What the remote inspector shows first. What the session lacks has no value, and setting it does nothing.
class InspectClass : public ZintObject {
public:
    CALLABLE PROPERTY float PlayerHealth() const;
    void SetPlayerHealth(float value);
    CALLABLE PROPERTY Ref<Transform> PlayerTransform() const;
    CALLABLE PROPERTY Ref<SavedData> SaveState() const;
    CALLABLE PROPERTY Ref<GameDebug> Debug() const;
};
