#pragma once
#include "Core/Vec.h"
#include "Frame/ZintObject.h"

class ActorInst;
class SpawnableInst;
class Transform;

// Effects that are only seen. Unlike others, they never throw the fight's dice at the end of a round of their clip.
namespace Ornaments {

constexpr float OneRound = 0, UntilTakenAway = -1; // lifetimes
constexpr char FireLight[] = "Light_Fire", IceLight[] = "Light_Ice", PoisonLight[] = "Light_Poison", VoltLight[] = "Light_Volt";

// Before the crowd and behind the fighter. It moves with its carrier, if it has one.
Ref<Transform> Show(
    const char* clip, Vec2 place, bool isFlipped, const Ref<Transform>& carrier = nullptr, float lifetime = OneRound);

// Behind the crowd, which stands dark before it.
void ShowBehind(const char* clip, Vec2 place, bool isFlipped);

// For what is spawned before everybody: while the fighter is in it, it is drawn behind him.
void SpareFighter(const Ref<SpawnableInst>& effect);

// On the middle of a body, wherever that flies; so many steps before it.
void ShowOn(const ActorInst& actor, const char* clip, int steps, float speed = 1);

// For those that would be one blot on a crowd.
bool IsShownNear(const char* clip, float x, float reach = 32);

// A pool of light on the pavement and the fronts. One that is carried lasts as long as its carrier.
void LightStreet(float x, const char* light, float size, float seconds);
void CarryLight(const Ref<Transform>& carrier, const char* light);

}
