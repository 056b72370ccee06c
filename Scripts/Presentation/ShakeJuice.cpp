#include "Presentation/ShakeJuice.h"
#include "Scene/Transform.h"
#include "Util/GameMath.h"

void ShakeJuice::Begin()
{
    BeginLeg();
    OriginalPos = TargetT()->LocalPosition();
}

void ShakeJuice::Tick(float dt)
{
    if (dt <= 0)
        return;
    TargetT()->SetLocalPosition(OriginalPos + Vec3(GameCode::GetRandomCircle(Amount.x, Amount.y)));
    StateTimer += Speed * dt;
    if (StateTimer >= 1)
        Finished();
}

void ShakeJuice::Finished()
{
    if (Transform* transform = TargetT())
        transform->SetLocalPosition(OriginalPos);
    BaseJuice::Finished();
}
