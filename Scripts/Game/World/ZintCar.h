#pragma once
#include "Game/World/ZintLevelActor.h"

class Sprite;
class SpriteRenderer;

// A car that may drive past, to the left.
class ZintCar : public ZintLevelActor {
public:
    float Distance = 1024;
    float Speed = 100; // units a second
    float ShowChance = 0.5f;
    List<Ref<Sprite>> Sprites; // one is drawn
    NOT_COPIED bool IsDriving = false;
    NOT_COPIED float TargetX = 0;
    NOT_COPIED Vec3 OriginalLocal;
    Ref<SpriteRenderer> R; // nothing: the one on the same object

    void Initialize() override;
    void Shutdown() override;
    void TickActor(float dt) override;

private:
    bool MoveTowards(float targetX, float dt); // true: there
};
