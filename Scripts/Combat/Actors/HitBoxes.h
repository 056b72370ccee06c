#pragma once
#include "Core/Vec.h"
#include "Util/Arg.h"

class ActorInst;
class EnemyInst;

// Distances between actors. A missing actor (null) is never within range.
namespace GameCode {

float GetClosestDistanceX(const ActorInst& a, const ActorInst& b); // the gap between the hit boxes; 0 when they overlap
bool IsWithinRangeX(Arg<const ActorInst> a, Arg<const ActorInst> b, float radius);
bool IsWithinRangeX(Arg<const ActorInst> a, float pointX, float radius); // compares positions, not hit boxes
bool HasCollidedInDirection(const ActorInst& a); // Returns whether a living enemy in front of the actor touches its hit box.
// Returns whether b is on this side of a (-1: left, 1: right). At the same x, b is on the right.
bool CheckDirection(const ActorInst& a, const ActorInst& b, float direction);
void CallForEnemiesIn(const Bounds& box, const std::function<void(const Ref<EnemyInst>&, const Bounds& hitBox)>& action);

// Calls the action with each living enemy whose hit box touches the box. The action may kill other enemies, too.
template <class Action> void ForEnemiesIn(const Bounds& box, Action action)
{
    CallForEnemiesIn(box, std::ref(action)); // a reference takes no memory from the heap, and this runs in every frame
}

}
