#pragma once
#include "Game/World/ZintLevelActor.h"

// Something that moves to and fro about its place.
class ZintCrane : public ZintLevelActor {
public:
    enum class eState : int { Stopped, ToRight, ToLeft };

    float Radius = 64;
    float Speed = 4; // units a second
    NOT_COPIED eState State = eState::Stopped;

    void Initialize() override;
    void Shutdown() override;
    void TickActor(float dt) override;

private:
    bool MoveTowards(float targetX, float dt); // true: there

    NOT_COPIED std::optional<Vec3> originalLocal;
};
