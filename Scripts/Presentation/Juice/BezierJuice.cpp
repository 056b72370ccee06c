/*
 * Places its target on a Bezier curve from StartPos to TargetPos, bent by ControlPos.
 */
#include "Presentation/Juice/BezierJuice.h"
#include "Util/ZintMath.h"

void BezierJuice::Tick(float dt)
{
    if (!Advance(dt))
        SetPosition(ZintMath::QuardBezierPoint(GetInterpolatedTime(), StartPos, ControlPos, TargetPos), RelativeTo);
    if (StateTimer >= 1 || Advance(dt))
        Finished();
}
