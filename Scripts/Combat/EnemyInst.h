#pragma once
#include "Combat/ActorInst.h"

// An enemy of the battle.
class EnemyInst : public ActorInst {
public:
    bool IsDead() const { return Health <= 0; }
    bool IsAttacking() const { return false; }
    void SetIdle(eAnimTag idleAnim, float idleTime) { }
};
