#include "Game/Views/ActorRefs.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintTransformExtensions.h"

void ActorRefs::SetPivot(Vec2 value)
{
    PivotToChild(T, BodyR->GetBounds(), value, {ShadowT});
}
