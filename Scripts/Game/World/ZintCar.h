#pragma once
#include "Game/World/ZintLevelActor.h"

class Sprite;
class SpriteRenderer;

// A car that may drive past, to the left.
class ZintCar : public ZintLevelActor {
public:
    enum class eState : int { Idle, Driving };

    float Distance = 1024;
    float Speed = 100; // units a second
    float ShowChance = 0.5f;
    List<Ref<Sprite>> Sprites; // one is chosen at random
    NOT_COPIED eState State = eState::Idle;
    NOT_COPIED float TargetX = 0;
    NOT_COPIED Vec3 OriginalLocal;
    NOT_COPIED Ref<Transform> T;
    Ref<SpriteRenderer> R; // null: the one on the same object

    void Initialize() override;
    void Shutdown() override;
    void Tick(float dt) override;

private:
    bool MoveTowards(float targetX, float dt); // Returns true once the car is there.
};
