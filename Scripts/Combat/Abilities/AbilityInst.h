#pragma once
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Data/eAbility.h"
#include "Frame/ZintObject.h"

class EnemyInst;
class PlayerInst;
struct AbilityDef;

// An ability under way. The fighter ticks it until it is finished.
class AbilityInst : public ZintObject {
public:
    virtual void Initialize(eAbility type); // derived ones call it first
    virtual void Finished();
    virtual void Tick(float) { }
    virtual void OnEnemyHit(const Ref<EnemyInst>&) { } // by the fighter's attack box

    bool IsFinished() const { return State == 0; }
    Ref<AbilityDef> Data();

    eAbility Type = eAbility::None;
    Ref<PlayerInst> P;
    int State = -1; // 0: finished; others belong to the derived class
    float StateTimer = 0;
    float Facing_f = 1; // the fighter's when it started

protected:
    bool CountDown(float dt);      // true: its time is over, and it has ended
    void End();                    // and the fighter is free again
    Vec2 Ahead(Vec2 offset) const; // of the fighter, the way he faced at the start

    // The camera lags behind a fast move.
    void PushFollow(float amount);
    void PopFollow();

private:
    bool IsPushed = false;
    Ref<AbilityDef> CachedData;
};
