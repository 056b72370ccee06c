#pragma once
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Data/eAbility.h"
#include "Frame/ZintObject.h"

class EnemyInst;
class MoveJuice;
class PlayerInst;
struct AbilityDef;

// An ability that the fighter is using. He ticks it until it is finished.
class AbilityInst : public ZintObject {
public:
    virtual void Initialize(eAbility type); // derived classes call this first
    virtual void Finished();
    virtual void Tick(float) { }
    virtual void OnEnemyHit(const Ref<EnemyInst>&) { } // called when the fighter's attack box hits an enemy
    // Returns true if the ability goes on when a scene or the next street ends the fighter's moves.
    virtual bool OutlivesMove() const { return false; }

    bool IsFinished() const { return State == 0; }
    Ref<AbilityDef> Data();

    eAbility Type = eAbility::None;
    Ref<PlayerInst> P;
    int State = -1; // 0: finished; others belong to the derived class
    float StateTimer = 0;
    float Facing_f = 1; // the fighter's direction when the ability started

protected:
    bool CountDown(float dt);                        // Returns true when the ability's time is over; the ability has then ended.
    void End();                                      // finishes the ability, and frees the fighter
    Vec2 Ahead(Vec2 offset) const;                   // Returns a place in front of the fighter, as he faced at the start.
    void StopMove(const Ref<MoveJuice>& move) const; // the fighter stays where the move has brought him

    // During a fast move, the camera follows the fighter more slowly.
    void PushFollow(float amount);
    void PopFollow();

private:
    bool IsPushed = false;
    Ref<AbilityDef> CachedData;
};
