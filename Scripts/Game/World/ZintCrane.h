#pragma once
#include "Game/World/ZintLevelActor.h"

// Something that moves to and fro about its place.
class ZintCrane : public ZintLevelActor {
public:
    enum class eState : int { Stopped, ToA, ToB };

    float Radius = 64;
    float Speed = 4; // units a second
    NOT_COPIED eState State = eState::Stopped;
    NOT_COPIED Vec3 A; // the right end of its way
    NOT_COPIED Vec3 B;
    NOT_COPIED Vec3 OriginalLocal;
    NOT_COPIED Ref<Transform> T;

    void Initialize() override;
    void Shutdown() override;
    void Tick(float dt) override;

private:
    bool MoveTowards(float targetX, float dt); // Returns true once it is there.
};
