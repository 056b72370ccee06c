#pragma once
#include "Core/Vec.h"
#include "Frame/ZintObject.h"

class ShakeJuice;
class Transform;

// Starts the small effects in time. Each is refused, with nothing, while its target already has one of the kind.
namespace GameCode {

void JuiceTick(float dtScaled, float dtUnscaled);
void JuiceFinishAll();
Ref<ShakeJuice> JuiceShakeIt(const Ref<Transform>& it, Vec2 amount, float duration, bool ignoreTS);

}
