#pragma once
#include "Core/Vec.h"
#include "Util/Arg.h"

class ActorInst;
class EnemyInst;

// Who stands how far from whom. What is missing is never within range.
namespace GameCode {

float GetClosestDistanceX(const ActorInst& a, const ActorInst& b); // the gap between the hit boxes; 0 when they overlap
bool IsWithinRangeX(Arg<const ActorInst> a, Arg<const ActorInst> b, float radius);
bool IsWithinRangeX(Arg<const ActorInst> a, float pointX, float radius);      // between places, not boxes
bool HasCollidedInDirection(const ActorInst& a);                              // a living enemy ahead of it touches it
bool CheckDirection(const ActorInst& a, const ActorInst& b, float direction); // b at the same x counts as right of a
void CallForEnemiesIn(const Bounds& box, const std::function<void(const Ref<EnemyInst>&, const Bounds& hitBox)>& action);

// Calls the action with each living enemy whose hit box touches the box. The action may bring others down, too.
template <class Action> void ForEnemiesIn(const Bounds& box, Action action)
{
    CallForEnemiesIn(box, std::ref(action)); // a reference takes no memory from the heap, and this runs in every frame
}

}
