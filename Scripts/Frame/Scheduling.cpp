#include "Frame/Scheduling.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Scene/Transform.h"

namespace GameCode {

constexpr float InterruptTestInterval = 0.01f;
constexpr float PauseAfterInterrupt = 0.5f;

RoutineHandle Run(Routine routine)
{
    return GameEngine::Run(std::move(routine));
}

void Stop(RoutineHandle handle)
{
    GameEngine::Stop(handle);
}

static Routine Delayed(float delay, Action code)
{
    co_await WaitReal(delay);
    code();
}

void RunDelayed(float delay, Action code)
{
    Run(Delayed(delay, std::move(code)));
}

static Routine InNextFrame(Action function)
{
    co_await NextFrame();
    function();
}

void RunNextFrame(Action function)
{
    Run(InNextFrame(std::move(function)));
}

static Routine When(Predicate condition, Action code)
{
    while (!condition())
        co_await NextFrame();
    code();
}

void RunWhen(Predicate condition, Action code)
{
    Run(When(std::move(condition), std::move(code)));
}

static Routine While(Predicate condition, Action code)
{
    while (condition()) {
        code();
        co_await NextFrame();
    }
}

void RunWhile(Predicate condition, Action code)
{
    Run(While(std::move(condition), std::move(code)));
}

static Routine MultipleTimes(int count, float delay, Action code)
{
    for (int i = 0; i < count; ++i) {
        co_await Wait(delay);
        code();
    }
}

void RunMultipleTimes(int count, float delay, Action code)
{
    Run(MultipleTimes(count, delay, std::move(code)));
}

static Routine SlowMotionCR(float value, float delay, float duration, Action onFinished)
{
    if (delay > 0)
        co_await WaitReal(delay);
    Game->SetGlobalTimeScale(value);
    co_await WaitReal(duration);
    Game->SetGlobalTimeScale(1);
    if (onFinished)
        onFinished();
}

void SlowMotion(float value, float delay, float duration, Action onFinished)
{
    Run(SlowMotionCR(value, delay, duration, std::move(onFinished)));
}

// Returns the share of the duration that this frame adds. A duration of 0 is over at once, even while time stands still.
static float Step(float duration, eTime time)
{
    return duration > 0 ? Game->GetDt(time) / duration : 1;
}

template <class T>
static Routine LerpValue(
    std::function<void(T)> setValue, T from, T to, float duration, eTime time, AnimationCurve curve, Action onFinished)
{
    float t = 0;
    do {
        setValue(from + (to - from) * std::clamp(curve.Evaluate(t), 0.f, 1.f));
        t += Step(duration, time);
        co_await NextFrame();
    } while (t < 1);
    setValue(to);
    if (onFinished)
        onFinished();
}

Routine LerpIt(std::function<void(float)> setValue, float from, float to, float duration, eTime time, AnimationCurve curve,
    Action onFinished)
{
    return LerpValue(std::move(setValue), from, to, duration, time, std::move(curve), std::move(onFinished));
}

Routine LerpIt(std::function<void(Color)> setValue, Color from, Color to, float duration, eTime time, AnimationCurve curve,
    Action onFinished)
{
    return LerpValue(std::move(setValue), from, to, duration, time, std::move(curve), std::move(onFinished));
}

Routine MoveItWorldBezier(
    Ref<Transform> it, Vec3 start, std::function<Vec3()> getEnd, Vec3 control, float duration, eTime time, Action onFinished)
{
    for (float t = 0; it && t < 1;) {
        t += Step(duration, time);
        const float u = std::clamp(t, 0.f, 1.f);
        const Vec3 end = getEnd();
        it->SetPosition(Lerp(Lerp(start, control, u), Lerp(control, end, u), u));
        co_await NextFrame();
    }
    if (it)
        it->SetPosition(getEnd());
    if (onFinished)
        onFinished();
}

bool CheckTime(float& lastTime, float interval)
{
    return Game->CheckLastTime(interval, lastTime, eTime::Real);
}

bool CheckTime2(float& lastTime, float interval)
{
    if (lastTime == -1)
        lastTime = Game->FrameTimeUnscaled;
    return CheckTime(lastTime, interval);
}

static Routine Interrupt(Action interruptCode)
{
    GameEngine::Instance->SetInterruptedByExternalApp(true);
    Guarded(interruptCode); // errors are caught here, or the flag would stay set and keep pauses from saving
    co_await NextFrame();
    GameEngine::Instance->SetInterruptedByExternalApp(false);
}

void RunInterrupt(Action interruptCode)
{
    Run(Interrupt(std::move(interruptCode)));
}

static bool IsInterrupted()
{
    return GameEngine::Instance->IsInterruptedByExternalApp();
}

Routine WaitForInterruptEnd()
{
    if (!IsInterrupted())
        co_return;
    while (IsInterrupted())
        co_await Wait(InterruptTestInterval);
    co_await Wait(PauseAfterInterrupt);
}

}
