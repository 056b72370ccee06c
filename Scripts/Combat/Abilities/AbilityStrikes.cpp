#include "Combat/Abilities/AbilityStrikes.h"
#include "Combat/Player/PlayerInst.h"
#include "Frame/Scheduling.h"

void AbilityStrikes::Tick(float)
{
    if (IsDone)
        End();
}

void AbilityStrikes::BeginPoses(float interval)
{
    Interval = interval / P->GetModifiedSpeed(1);
    wasFlipped = P->IsFlipped();
    poses = P->BodyAnim.CurrentClip;
    P->BodyAnim.Pause();
}

bool AbilityStrikes::IsPosing() const
{
    return !IsFinished() && P->BodyAnim.CurrentClip == poses;
}

void AbilityStrikes::Pose(int frame) const
{
    if (IsPosing())
        P->BodyAnim.SetFrame(frame);
}

void AbilityStrikes::Turn() const
{
    if (IsPosing())
        P->SetFlipped(!P->IsFlipped());
}

void AbilityStrikes::Finished()
{
    if (IsPosing())
        P->SetFlipped(wasFlipped);
    AbilityInst::Finished();
}

std::function<void()> AbilityStrikes::ExpectFlash()
{
    hasFlashed = false;
    return [self = Ref<AbilityStrikes>(this)] {
        if (self)
            self->hasFlashed = true;
    };
}

Routine AbilityStrikes::WaitForNextStrikeCR(Ref<AbilityStrikes> ability)
{
    while (ability && !ability->hasFlashed)
        co_await NextFrame();
    if (ability)
        co_await GameCode::Wait(ability->Interval);
}
