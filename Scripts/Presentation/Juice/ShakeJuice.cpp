/*
 * Puts the target at a random offset from its starting place, and back there at the end.
 */
#include "Presentation/Juice/ShakeJuice.h"
#include "Scene/Transform.h"
#include "Util/GameMath.h"

void ShakeJuice::Begin()
{
    BaseJuice::Begin();
    OriginalPos = TargetT()->LocalPosition();
}

void ShakeJuice::Tick(float dt)
{
    // While time stands still, the last offset stays.
    if (dt > 0)
        SetPosition(OriginalPos + Vec3(GameCode::GetRandomCircle(Amount.x, Amount.y)), Space::Self);
    if (Advance(dt))
        Finished();
}

void ShakeJuice::Finished()
{
    SetPosition(OriginalPos, Space::Self);
    BaseJuice::Finished();
}
