/*
 * Moves the target along a curve from StartPos to TargetPos, bent by ControlPos, and finishes when
 * the timer reaches 1.
 */
#include "Presentation/BezierJuice.h"
#include "Util/ZintMath.h"

void BezierJuice::Tick(float dt)
{
    StateTimer += Speed * dt;
    if (StateTimer < 1) {
        SetPosition(ZintMath::QuardBezierPoint(GetInterpolatedTime(), StartPos, ControlPos, TargetPos), RelativeTo);
        StateTimer += Speed * dt;
    }
    if (StateTimer >= 1)
        Finished();
}
