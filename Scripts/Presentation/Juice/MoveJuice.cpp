/*
 * Slides the target from where it stands at Begin to the place that Offset derives from there.
 */
#include "Presentation/Juice/MoveJuice.h"
#include "Util/ZintTransformExtensions.h"

void MoveJuice::Begin()
{
    BaseJuice::Begin();
    StartPos = GetPosition(TargetT(), RelativeTo);
    TargetPos = Offset.GetValueFrom(StartPos);
}

void MoveJuice::Tick(float dt)
{
    Vec3 position = Lerp(StartPos, TargetPos, GetInterpolatedTime());
    // The curve replaces the lerp for y and holds z at its start; Finished then sets all of
    // TargetPos.
    if (CurveY)
        position = {position.x, StartPos.y + CurveY->Evaluate(StateTimer) * OffsetY, StartPos.z};
    SetPosition(position, RelativeTo);
    if (Advance(dt))
        Finished();
}

void MoveJuice::Finished()
{
    SetPosition(TargetPos, RelativeTo);
    BaseJuice::Finished();
}
