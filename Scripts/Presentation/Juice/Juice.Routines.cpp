#include "Presentation/Juice/Juice.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/IZintGraphic.h"
#include "Presentation/Juice/FadeJuice.h"
#include "Presentation/Juice/PopJuice.h"
#include "Presentation/Juice/ScaleJuice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Presentation/Screens/UIElement.h"
#include "Util/ZintTransformExtensions.h"

namespace GameCode {

// Waiting

Routine Wait(Ref<BaseJuice> juice)
{
    while (JuiceExists(juice))
        co_await NextFrame();
}

// Also ends when the effect is removed, because it will then never reach the progress.
Routine Wait(Ref<BaseJuice> juice, float progress)
{
    while (JuiceExists(juice) && juice->StateTimer < progress)
        co_await NextFrame();
}

Routine Wait(Ref<UIElement> element)
{
    if (!element)
        co_return; // a screen that is gone will never open
    while (element->IsClosed())
        co_await NextFrame();
    while (element && !element->IsClosed())
        co_await NextFrame();
}

// The following run while the target is shown. At the end they restore it, if it still exists.

static bool GoesOn(const Ref<Transform>& target, const Predicate& otherCondition = {})
{
    return IsActiveInHierarchy(target) && (!otherCondition || otherCondition());
}

// An effect that could not start is over at once: without this wait, a loop of them would never let a frame pass.
static Routine WaitAFrameAtLeast(Ref<BaseJuice> juice)
{
    do
        co_await NextFrame();
    while (JuiceExists(juice));
}

Routine AlphaTweenItWhileActive(
    Ref<IZintGraphic> target, float from, float to, float duration, eTime time, Predicate otherCondition)
{
    if (!target)
        co_return;
    const Ref<Object> graphic = Ref<Object>::FromId(target.Id());
    const Ref<Transform> place = &target->transform();
    const float alpha = target->alpha();
    while (GoesOn(place, otherCondition)) {
        co_await WaitAFrameAtLeast(JuiceFadeIt(graphic, from, to, duration / 2, time));
        if (!place)
            co_return;
        co_await Wait(JuiceFadeIt(graphic, to, from, duration / 2, time));
    }
    if (target)
        target->SetAlpha(alpha);
}

Routine ScaleTweenItWhileActive(
    Ref<Transform> target, float from, float to, float duration, eTime time, Predicate otherCondition, Action onFinished)
{
    if (!target)
        co_return;
    const Vec3 scale = target->LocalScale();
    while (GoesOn(target, otherCondition)) {
        co_await WaitAFrameAtLeast(JuiceScaleIt(target, from, to, duration / 2, time));
        if (!target)
            co_return;
        co_await Wait(JuiceScaleIt(target, to, from, duration / 2, time));
    }
    if (!target)
        co_return;
    target->SetLocalScale(scale);
    if (onFinished)
        onFinished();
}

Routine RotateItWhileActive(Ref<Transform> target, float speed, eTime time)
{
    if (!target)
        co_return;
    const float start = target->LocalEulerZ();
    for (float angle = start; GoesOn(target); co_await NextFrame()) {
        angle += speed * Game->GetDt(time);
        target->SetLocalEulerZ(angle);
    }
    if (target)
        target->SetLocalEulerZ(start);
}

// All targets with the same speed move in step, because they follow the game's clock.
Routine HoverItWhileActive(Ref<Transform> target, float from, float to, float speed)
{
    if (!target)
        co_return;
    const float y = target->LocalPosition().y;
    const float height = std::abs(from) / 2;
    const float below = std::abs(to) / 2;
    for (; GoesOn(target); co_await NextFrame()) {
        const float phase = height > 0 ? std::fmod(Game->FrameTime * speed, 2 * height) : 0;
        SetLocalY(target, y + height - std::abs(std::abs(phase) - height) - below);
    }
    if (target)
        SetLocalY(target, y);
}

Routine PopAndShakeItWhileActive(Ref<Transform> target, Predicate otherCondition)
{
    while (GoesOn(target, otherCondition)) {
        co_await Wait(1.f);
        co_await Wait(JuicePopIt(target));
        co_await Wait(1.f);
        co_await Wait(JuiceShakeIt(target, {1, 1}, 0.1f));
    }
}

}
