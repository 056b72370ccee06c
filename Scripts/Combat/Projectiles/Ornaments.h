#pragma once
#include "Core/Vec.h"
#include "Frame/ZintObject.h"

class ActorInst;
class SpawnableInst;
class Transform;

// Effects that are only for show. Unlike others, they draw no random numbers when their clip ends, so the fight stays the same.
namespace Ornaments {

constexpr float OneRound = 0, UntilTakenAway = -1; // lifetimes
constexpr char FireLight[] = "Light_Fire", IceLight[] = "Light_Ice", PoisonLight[] = "Light_Poison", VoltLight[] = "Light_Volt";

// Shows a clip in front of the crowd and behind the fighter. It moves with its carrier, if it has one.
Ref<Transform> Show(
    const char* clip, Vec2 place, bool isFlipped, const Ref<Transform>& carrier = nullptr, float lifetime = OneRound);

// Shows a clip behind the crowd, which stands dark in front of it.
void ShowBehind(const char* clip, Vec2 place, bool isFlipped);

// For an effect in front of all actors: while it overlaps the fighter, it is drawn behind him.
void SpareFighter(const Ref<SpawnableInst>& effect);

// Shows a clip on the middle of the actor's body, wherever that moves; `steps` is its sorting order, relative to the body's.
void ShowOn(const ActorInst& actor, const char* clip, int steps, float speed = 1);

// Returns whether the clip is shown near x. Several of the same kind would be one blot on a crowd.
bool IsShownNear(const char* clip, float x, float reach = 32);

// Shows a pool of light on the pavement and the house fronts. A light that is carried lasts as long as its carrier.
void LightStreet(float x, const char* light, float size, float seconds);
void CarryLight(const Ref<Transform>& carrier, const char* light);

}
