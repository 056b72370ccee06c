#pragma once
#include "Core/Vec.h"
#include "Frame/ZintObject.h"

class ActorInst;
class Transform;

// Effects that are only seen. Their clips must loop: one that ends throws the fight's dice.
namespace Ornaments {

constexpr float OneRound = 0, UntilTakenAway = -1; // lifetimes
constexpr char FireLight[] = "Light_Fire", IceLight[] = "Light_Ice", PoisonLight[] = "Light_Poison";

// Before the crowd and behind the fighter. It moves with its carrier, if it has one.
Ref<Transform> Show(const char* clip, Vec2 place, bool isFlipped, const Ref<Transform>& carrier = nullptr, float lifetime = OneRound);

// On the middle of a body, wherever that flies; so many steps before it.
void ShowOn(const ActorInst& actor, const char* clip, int steps);

// A pool of light on the pavement and the fronts. One that is carried lasts as long as its carrier.
void LightStreet(float x, const char* light, float size, float seconds);
void CarryLight(const Ref<Transform>& carrier, const char* light);

}
