#include "Presentation/Juice.h"
#include "Scene/Transform.h"

namespace GameCode {

void JuiceTick(float dtScaled, float dtUnscaled) { }
void JuiceFinishAll() { }
Ref<ShakeJuice> JuiceShakeIt(const Ref<Transform>& it, Vec2 amount, float duration, bool ignoreTS) { return nullptr; }

}
